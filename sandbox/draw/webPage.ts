import { escape } from './drawing'

/** A page of an outside site, as plain as its reader needs it. */
export const webPage = (title: string, body: string): Response =>
  new Response(
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width,viewport-fit=cover">
<title>${escape(title)}</title><style>
body{margin:0 auto;max-width:430px;color:#222;background:#fff;font:16px/1.75 -apple-system,"PingFang SC","HarmonyOS Sans SC","MiSans","Noto Sans CJK SC",sans-serif}
main{padding:20px 20px 40px}img{display:block;width:100%}h1{margin:0 0 12px;font-size:22px;line-height:1.4}h2{margin:24px 0 4px;font-size:17px}
p{margin:0 0 12px}small{color:#8c8c8c}button,.button{display:block;box-sizing:border-box;width:100%;margin-top:28px;padding:11px;border:0;border-radius:24px;background:#f6b149;color:#fff;font:inherit;font-weight:600;text-align:center;text-decoration:none}
</style>${body}</html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  )
