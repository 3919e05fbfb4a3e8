import { record, text } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'

/** Without a code the server chooses the campaign. */
export const getCampaign = (channel_code: string) =>
  myRequest({ url: 'jtk/promotion', method: 'POST', data: { channel_code }, as: record({ h5: text }), loading: false })

const converted = record({ data: record({ data: text }) })

/** The link to a campaign in the Meituan app that marks the user's orders. */
export const getMeituanLink = (actId: string) =>
  myRequest({
    url: 'meituan/promotion',
    method: 'POST',
    data: { actId, linkType: 2 },
    as: (answer) => converted(answer).data.data,
  })
