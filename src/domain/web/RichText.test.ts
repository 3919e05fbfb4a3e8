import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import RichText from './RichText.vue'
import { sanitize } from './sanitize'

test.each([
  ['<p style="color: red">红<b>字</b></p>', '<p style="color: red">红<b>字</b></p>'],
  ['<img src="https://a.cn/1.png" onerror="alert(1)">', '<img src="https://a.cn/1.png" loading="lazy" alt="">'],
  ['<img src="x" onerror=alert(1)><script>alert(1)</script>好', '<img loading="lazy" alt="">好'],
  ['<a href="javascript:alert(1)">点我</a>', '<a>点我</a>'],
  ['<a href="java\nscript:alert(1)">点我</a>', '<a>点我</a>'],
  ['<a href="alipays://x" target="_top">点我</a>', '<a>点我</a>'],
  ['<a href="//a.cn/x">点我</a>', '<a href="//a.cn/x">点我</a>'],
  ['<iframe src="https://a.cn"></iframe><form action="https://a.cn"><input></form>完', '完'],
  ['<style>body{display:none}</style><svg><script>1</script></svg>完', '完'],
  [
    '<div style="position:fixed;top:0;color:red" id="app" class="page">盖住</div>',
    '<div style="color: red;">盖住</div>',
  ],
  ['<p style="background-image:url(https://a.cn/spy)">看</p>', '<p style="">看</p>'],
])('cleans %s', (html, clean) => {
  expect(sanitize(html)).toBe(clean)
})

test('a link opens in the system browser, or is told to the page', async () => {
  const path = 'otherPages/pages/testUrl/webViewUrl'
  const browser = vi.fn<(url: string) => Promise<{ ok: true; value: undefined }>>(async () => ({
    ok: true,
    value: undefined,
  }))
  const onLink = vi.fn<(url: string) => void>()
  const Page = defineComponent(() => () => [
    h(RichText, { html: '<p>见<a href="https://a.cn/1">公告</a></p>' }),
    h(RichText, { html: '<p>见<a href="https://a.cn/2">规则</a></p>', onLink }),
  ])
  const app = await openApp({ at: path, pages: { [path]: Page }, device: { open: { browser } } })
  await app.tap('公告')
  expect(browser).toHaveBeenCalledWith('https://a.cn/1')
  await app.tap('规则')
  expect(onLink).toHaveBeenCalledWith('https://a.cn/2')
  expect(browser).toHaveBeenCalledTimes(1)
})

test('tables and old-style colours keep their attributes', () => {
  const html =
    '<table width="90%"><tbody><tr><td colspan="2" align="center"><font color="red">价</font></td></tr></tbody></table>'
  expect(sanitize(html)).toBe(html)
})
