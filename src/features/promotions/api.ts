import { record, text } from '../../platform/clean'
import { myRequest } from '../../platform/request'

export const getIntroduce = () =>
  myRequest({ url: 'article/redEnvelopeArticle', as: record({ content: text }), loading: false })
