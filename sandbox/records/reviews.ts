import { hash } from '../draw/drawing'
import { picture, records, type World } from '../kit'
import { isLocal, type Goods } from './goods'
import { day } from './money'

/* What buyers have said about goods. */

export interface Review {
  id: number
  goods_id: number
  /** The author's id; 0 for the strangers that a world begins with. */
  person: number
  avatar: string
  nickname: string
  /** In Unix seconds. */
  time: number
  /** 1 to 5. */
  stars: number
  /** The item that was bought, in words. */
  spec: string
  comment: string
  image: string[]
  /** What the author added later. */
  followUp?: { time: number; comment: string; image: string[] }
}

const authors = '西湖边的猫 t***8 桂花糕 慢慢来 陈***生 一颗小橙子 木***子 周末去爬山 l***y 南山南 阿***姨'.split(' ')

const ofThings = [
  '第三次回购了，品质一直很稳定。包装严实，没有一点磕碰，隔天就到了。',
  '比门店便宜不少，还用了优惠券，很划算。',
  '给爸妈买的，他们说很好，让我再下一单。',
  '犹豫了很久才下单，前前后后比了好几家，最后还是选了这家，事实证明没有选错。下单第二天上午就送到了，快递小哥直接送上楼。外箱很结实，里面还垫了两层缓冲，打开一点问题都没有。实物和图片一致，分量也足，细节看得出是用了心的。中间问过客服一次，回复很快也很耐心。积分抵了几块钱，算下来比平时逛超市还要便宜。已经推荐给办公室的同事了，她们也都下了单。希望店家一直保持这个水准，以后就认准这家了。',
  '和描述一致，满意。',
  '东西不错，就是物流比预计晚了一天。',
  '朋友推荐的，果然没有失望，送人也拿得出手。',
]
const ofStays = [
  '环境特别安静，推开窗就是一片绿，管家很热情，提前一天就来确认了行程。',
  '单位疗休养来的，安排得很周到，吃得也好。',
  '带着老人孩子一起，全家都满意，下次还来。',
  '整体不错，周末人稍微有点多。',
]

/** Every seventh goods is too new for any. */
function firstReviews(world: World, item: Goods): Review[] {
  const count = item.id % 7 === 0 ? 0 : 3 + (hash(`${item.id}reviews`) % 23)
  const texts = isLocal(item) ? ofStays : ofThings
  const now = Math.floor(Date.now() / 1000)
  return Array.from({ length: count }, (_, n) => {
    const id = item.id * 100 + n
    const time = now - (n * 4 + 2) * day - (hash(String(id)) % day)
    const comment = texts[(item.id + n) % texts.length]!
    const photos = (length: number) =>
      Array.from({ length }, (_, at) => picture(world, `${item.thing}${extras[at]}`, id + at))
    return {
      id,
      goods_id: item.id,
      person: 0,
      avatar: picture(world, 'avatar', id),
      nickname: authors[(item.id + n * 3) % authors.length]!,
      time,
      stars: n === 12 ? 3 : /就是|稍微/.test(comment) ? 4 : 5,
      spec: '',
      comment,
      image: photos([3, 0, 1, 0, 4, 0][n % 6]!),
      followUp:
        n % 5 === 1
          ? { time: time + (n + 2) * day, comment: '过几天再来追评，依然满意。', image: photos(n % 2) }
          : undefined,
    }
  })
}
const extras = ['', '+package', '+wrapped-gift', '+basket']

const written = records(() => new Map<number, Review[]>())

/** Newest first: a new review goes in front. */
export function reviewsOf(world: World, item: Goods): Review[] {
  if (!written(world).has(item.id)) written(world).set(item.id, firstReviews(world, item))
  return written(world).get(item.id)!
}

/** The percent of reviews with four stars or more. */
export const praiseOf = (reviews: Review[]): number =>
  reviews.length ? Math.round((reviews.filter(({ stars }) => stars >= 4).length / reviews.length) * 100) : 100
