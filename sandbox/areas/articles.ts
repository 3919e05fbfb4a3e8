/*
 * Serves the help pages, the texts about the app, and a QR code that leads to a service page.
 * Lookups may come back empty: `found` turns that into a refusal.
 */
import { qrPicture } from '../draw/codes'
import { defineArea, fail, ok, pageOf, type Endpoint } from '../kit'
import { aboutIds, contents, helpArticles, helpCategories, type Article } from '../records/articles'

const found = (article?: Article) => (article ? ok(article) : fail('文章不存在'))
/**
 * One handler under two names, `index/aboutInfo` and `index/h5View`.
 */
const content: Endpoint = ({ data: { content_id = '' } }) => found(contents[content_id])

export default defineArea({
  title: '帮助与文章',

  api: {
    'help/category': () => ok(helpCategories),
    'help/lists'({ data }) {
      const own = helpArticles.filter(({ cid }) => cid === Number(data.cid))
      // The count covers the whole category, and the list just the page asked for, without the
      // article texts.
      return ok({ list: pageOf(own, data).map(({ id, title }) => ({ id, title })), count: own.length })
    },
    'help/detail': ({ data }) => found(helpArticles.find(({ id }) => id === Number(data.id))),

    'index/about': () => ok(aboutIds.map((id) => ({ title: contents[id]!.title, content: id }))),
    'index/aboutInfo': content,
    'index/h5View': content,

    // The `type` becomes the name of the query field: type `a` with id 5 leads to
    // `web/service?a=5`.
    shop_pic: ({ world, data: { type, shop_admin_id } }) =>
      shop_admin_id
        ? ok({ pic: qrPicture(world, `${world.base}web/service?${type}=${shop_admin_id}`) })
        : fail('参数错误'),
  },
})
