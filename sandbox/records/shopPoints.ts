import { records, type World } from '../kit'

/** Points that pay at one merchant only. */
export const shopPoints = records(() => [
  { person: 10086, shop: 101, points: 260 },
  { person: 10086, shop: 102, points: 0 },
  { person: 10086, shop: 115, points: 85.5 },
])

/** Printed cards that bring such points. */
export const pointsCards = records(() => [
  { key: 'cG9pbnRzLWNhcmQtMDAwMQ==', card_no: '66200126000001', shop: 101, amount: 500, used: false },
  { key: 'cG9pbnRzLWNhcmQtMDAwMg==', card_no: '66200126000002', shop: 102, amount: 200, used: false },
])

export const pointsCardUrl = (world: World): string => `${world.base}exchangecard`

export const pointsCardCode = (world: World, key = pointsCards(world)[0]!.key): string =>
  `${pointsCardUrl(world)}?key=${key}`
