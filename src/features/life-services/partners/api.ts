import { post, readByPost } from '../../../platform/calls'
import { record, text } from '../../../platform/clean'

/** Without a code the server chooses the campaign. */
export const getCampaign = (channel_code: string) => readByPost('jtk/promotion', { channel_code }, record({ h5: text }))

const converted = record({ data: record({ data: text }) })

/** The link to a campaign in the Meituan app that marks the user's orders. */
export const getMeituanLink = (actId: string) =>
  post('meituan/promotion', { actId, linkType: 2 }, (answer) => converted(answer).data.data)
