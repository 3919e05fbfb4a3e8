/*
 * Reads the goods lines of an order that can be reviewed and the user's own reviews, and sends
 * first reviews and follow-ups. Both readers extend the shared `lineFields`, so a change there
 * reaches both shapes. Both writers start from `about`, which names the goods line and adds the
 * photos.
 */
import type { Id } from '../../base/types'
import { lineFields, soldByFields } from '../../domain/order/order'
import { read } from '../../platform/calls'
import { change } from '../../platform/change'
import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

/** `is_comment` of a goods line. */
export const Reviewed = { not: 0, open: 1, complete: 2 } as const

const reviewLine = record({ ...lineFields, is_comment: num })
export type ReviewLine = Clean<typeof reviewLine>

export const getOrderReview = (order_id: Id) =>
  read('goods_comment/getOrder_comment', { order_id }, record({ ...soldByFields, order_goods: list(reviewLine) }))

const ownReview = record({
  ...lineFields,
  is_comment: num,
  shop_id: id,
  shopname: text,
  shoptype: num,
  is_recuperate: flag,
  delivery_type: num,
  /** The stars. */
  goods_comment: num,
  comment: text,
  goods_comment_image_arr: list(text),
  create_time: num,
  reply_content: text,
  goods_comment_reply_image_arr: list(text),
  reply_time: num,
})
export type OwnReview = Clean<typeof ownReview>

export const getOwnReviews = (page: PageFields) =>
  read('goods_comment/getCommentOrder', page, record({ lists: list(ownReview), count: num }))

/**
 * Without photos the `image` field is left out, not sent as an empty list.
 */
const about = (order_goods_id: Id, image: string[]) => ({ order_goods_id, ...(image.length > 0 && { image }) })

export const addReview = (line: Id, goods_comment: number, comment: string, photos: string[]) =>
  change('goods_comment/addGoodsComment', { ...about(line, photos), goods_comment, comment })

/**
 * A follow-up has no stars, and its text goes out as `reply_content`, a field apart from the
 * `comment` of the first review.
 */
export const addFollowUp = (line: Id, reply_content: string, photos: string[]) =>
  change('goods_comment/replyGoodsComment', { ...about(line, photos), reply_content })
