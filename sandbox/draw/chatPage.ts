/*
 * Builds a complete chat page as one response, with its style and script inside. The server holds
 * the conversation: the script sends what the user types to `chat/lines`, gets the lines back and
 * adds those not yet on the page.
 */
import { escape } from './drawing'
import { webPage } from './webPage'

/**
 * The body is a column of full height in which `main` alone scrolls, so header and input stay in
 * view.
 */
const style = `
body{display:flex;flex-direction:column;height:100dvh;background:#f6f6f6;font-size:15px;line-height:1.5}
header,form{display:flex;align-items:center;gap:10px;padding:10px 14px;background:#fff}
header img{width:38px;border-radius:50%}header b{flex:1}
button{width:auto;margin:0;padding:7px 18px}header button{background:#f3f3f3;color:#666;font-size:13px;font-weight:400}
main{flex:1;overflow-y:auto;padding:14px}main small{display:block;margin-bottom:12px;text-align:center}
main p{width:fit-content;max-width:72%;padding:9px 13px;border-radius:4px 14px 14px;background:#fff;overflow-wrap:anywhere}
main .user{margin-left:auto;border-radius:14px 4px 14px 14px;background:#ffe3b3}
input{flex:1;min-width:0;padding:8px 14px;border:0;border-radius:20px;background:#f3f3f3;font:inherit;outline:0}`

/**
 * Each answer must hold the whole conversation in a fixed order, because the script skips as many
 * lines as it already shows: with 3 on the page and 5 received, it adds the last 2. The count is
 * taken after the answer arrives, so overlapping requests add no line twice. The timer calls
 * `talk` without text, which only asks for news. `from` becomes the CSS class, and `user` puts a
 * line on the right.
 */
const script = `
const lines = document.querySelector('#lines'), input = document.querySelector('input')
async function talk(say = '') {
  const said = await (await fetch('chat/lines' + location.search + '&' + new URLSearchParams({ say }))).json()
  for (const { from, text } of said.slice(lines.children.length)) {
    lines.append(Object.assign(document.createElement('p'), { className: from, textContent: text }))
    lines.parentElement.scrollTop = lines.offsetHeight
  }
}
document.querySelector('form').addEventListener('submit', (event) => {
  event.preventDefault()
  talk(input.value)
  input.value = ''
})
talk()
setInterval(talk, 3000)`

/** A chat of the service's own site; `topic` is the goods or the order that the user asks about. */
export const chatPage = ({ name, logo }: { name: string; logo: string }, topic?: string): Response =>
  webPage(
    name,
    `<style>${style}</style>
<header><img src="${logo}" alt=""><b>${escape(name)}</b><button onclick="parent.postMessage('back','*')">结束咨询</button></header>
<main>${topic ? `<small>正在咨询：${escape(topic)}</small>` : ''}<p>您好，请问有什么可以帮您？</p><div id="lines"></div></main>
<form><input placeholder="请输入您的问题" enterkeyhint="send"><button>发送</button></form>
<script>${script}</script>`,
  )
