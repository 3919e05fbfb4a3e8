/*
 * Holds the promotion texts and draws them as posters: one table is looked up by channel code, the
 * other is a fixed list that `meituanColumns` turns into records with picture and link.
 */
import type { ToneName } from '../draw/drawing'
import { poster } from '../draw/pictures'
import type { World } from '../kit'

/* What promotion partners advertise. */

type Campaign = [title: string, subtitle: string, tone: ToneName, things: string]

/**
 * Only posters wider than 400 get the button text, so one 702 wide has it and one 341 wide
 * doesn't.
 */
export const campaignPoster = (world: World, [title, subtitle, tone, things]: Campaign, size: [number, number]) =>
  poster(world, { size, tone, title, subtitle, action: size[0] > 400 ? '立即领取' : '', things: things.split('+') })

/** By channel code; the one without a code is the partner's own choice. */
export const campaigns: Record<string, Campaign | undefined> = {
  '': ['天天领神券', '吃喝玩乐 样样省', 'red', 'red-envelope+wrapped-gift'],
  taxi: ['打车领券', '新人立减10元', 'sky', 'taxi+ticket'],
  fuel: ['加油优惠', '每升立减0.6元', 'mint', 'fuel-pump+automobile'],
  movie: ['特价电影票', '热映大片19.9元起', 'night', 'clapper-board+popcorn'],
  train: ['火车机票', '官方票价 不加价', 'lilac', 'high-speed-train+airplane'],
}

const meituan: Campaign[] = [
  ['外卖红包', '每天可领 最高66元', 'red', 'takeout-box+red-envelope'],
  ['商超生鲜', '满39减12 半小时送达', 'tea', 'shopping-cart+broccoli'],
  ['到店团购', '附近美食低至3折', 'cream', 'pot-of-food+bubble-tea'],
  ['酒店特惠', '周末出游', 'sky', 'hotel'],
  ['鲜花蛋糕', '满99减20', 'rose', 'bouquet'],
]

/**
 * The position sets everything but the texts. The fourth campaign, at 3, gets id 4, width 341,
 * `actId` 36 and `linkType` '1,6', so reordering the list changes these too.
 */
export const meituanColumns = (world: World) =>
  meituan.map((campaign, at) => ({
    id: at + 1,
    title: campaign[0],
    image: campaignPoster(world, campaign, [at < 3 ? 702 : 341, 280]),
    link: { parma: { actId: 33 + at, linkType: at % 2 ? '1,6' : '1,2,3,4' } },
  }))
