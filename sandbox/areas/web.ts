import { drawCode } from '../draw/codes'
import { defineArea, fail, ok, records } from '../kit'
import { escape } from '../draw/drawing'
import { poster } from '../draw/pictures'
import { shopLogo, shopOf } from '../records/shops'
import { webPage } from '../draw/webPage'

/** Pictures that people have sent, by their number. */
const uploads = records<File[]>(() => [])

/** Asks the app around the page to go back. */
const back = `<button onclick="parent.postMessage('back','*')">返回 Lumiq</button>`

/**
 * `text` is HTML and goes into the page as it stands. The poster shows the part of `title` before
 * the full-width comma, so a title should make sense when cut there.
 */
const stories: Record<string, { title: string; tone: 'tea' | 'sky'; things: string[]; text: string }> = {
  tea: {
    title: '狮峰山下，喝一杯明前龙井',
    tone: 'tea',
    things: ['teacup-without-handle', 'teapot'],
    text: `<p>每年三月下旬，龙井村的茶农天不亮就上山。一芽一叶，要在清明前采完，当天炒好。</p><h2>怎么喝</h2><p>玻璃杯，八十五度的水，先倒三分之一，等茶叶舒展开，再加满。</p><h2>去哪里</h2><p>周末从龙井寺走到九溪，一路都是茶园，约五公里，适合带孩子。</p>`,
  },
  ride: {
    title: '环西湖骑行，十五公里的春天',
    tone: 'sky',
    things: ['bicycle', 'tulip'],
    text: `<p>从花港出发，过苏堤六桥，经北山街、断桥，再沿南山路回到起点，慢慢骑两个小时。</p><h2>小提示</h2><p>节假日苏堤、白堤禁止骑行，请推车通过。早上七点前人最少。</p>`,
  },
}

export default defineArea({
  title: '网页与文件',

  signedInApi: {
    'file/formImage'({ world, files: [file] }) {
      // A request without a file fails here too, since `file` is then undefined.
      if (!file?.type.startsWith('image/')) return fail('请上传图片')
      // `push` returns the new length, so the first file gets `uploads/1`. Files must not be
      // removed from the list, or later addresses would point to the wrong picture.
      const uri = `${world.base}uploads/${uploads(world).push(file)}`
      return ok({ uri, base_uri: uri }, '上传成功')
    },
  },

  web: {
    'codes/qr': (_, query) => drawCode('qr', query.get('text') ?? ''),
    'codes/bar': (_, query) => drawCode('bar', query.get('text') ?? ''),
    'uploads/*'(world, _, path) {
      // `uploads/3` is the file at index 2. A part that is not a number gives NaN, finds nothing
      // and ends in the 404.
      const file = uploads(world)[Number(path.split('/')[1]) - 1]
      return file
        ? new Response(file, { headers: { 'content-type': file.type } })
        : new Response('Not found', { status: 404 })
    },

    /** An operator's story, which ads and the home page link to: "tea" or "ride". */
    'web/story'(world, query) {
      // A missing or unknown id shows the tea story.
      const { title, tone, things, text } = stories[query.get('id') ?? ''] ?? stories.tea!
      const image = poster(world, { size: [690, 400], tone, title: title.split('，')[0]!, things })
      return webPage(title, `<img src="${image}" alt=""><main><h1>${title}</h1>${text}${back}</main>`)
    },

    /** A merchant's service page; without a shop it is the platform's. */
    'web/service'(world, query) {
      // Without a shop, the name, hours and phone number below fall back to the platform's, and
      // the logo is left out.
      const shop = shopOf(world, query.get('shop'))
      const name = shop?.name ?? 'Lumiq 平台客服'
      const logo = shop ? `<img src="${shopLogo(world, shop)}" alt="" style="width:72px;border-radius:14px">` : ''
      const hours = shop ? `${shop.other.run_start_time}–${shop.other.run_end_time}` : '9:00–21:00'
      return webPage(
        name,
        `<main>${logo}<h1 style="margin-top:14px">${escape(name)}</h1><p><small>服务时间 ${hours}</small></p>
<h2>怎么使用团购券？</h2><p>到店后出示订单里的券码，由商家扫码核销即可。</p>
<h2>可以退款吗？</h2><p>未使用的券随时可退，过期自动退，款项原路返回。</p>
<h2>还有别的问题？</h2><p>请拨打电话联系我们。</p><a class="button" href="tel:${escape(shop?.mobile ?? '057188880000')}">电话咨询</a></main>`,
      )
    },
  },
})
