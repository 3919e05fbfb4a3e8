/*
 * Reads the red-envelope article, keeping its `content` as text.
 */
import { read } from '../../platform/calls'
import { record, text } from '../../platform/clean'

export const getIntroduce = () => read('article/redEnvelopeArticle', {}, record({ content: text }))
