/*
 * Builds the HTML page from which a person sets off the areas' actions by hand. Its inline script
 * stops the normal submit, posts the form's fields to "do/" plus the action's name, relative to
 * the page's address, and writes the reply into that form's output.
 */
import type { Area, World } from './kit'

/**
 * Turns a double quote into &#34;, so a text can't end its attribute. Single quotes stay as they
 * are, so attributes here must use double ones.
 */
const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Plays everybody else: each action of the areas is a form. */
export function panel(world: World, areas: Area[]): string {
  const forms = areas
    .filter((area) => area.actions)
    .map((area) => {
      const rows = Object.entries(area.actions!).map(([name, { title, fields = {} }]) => {
        const inputs = Object.entries(fields).map(
          ([field, value]) => `<input name="${escape(field)}" value="${escape(value)}" placeholder="${escape(field)}">`,
        )
        // The area isn't part of the address, so only the name tells actions apart.
        return `<form data-action="${escape(name)}"><button>${escape(title)}</button>${inputs.join('')}<output></output></form>`
      })
      return `<h2>${escape(area.title)}</h2>${rows.join('')}`
    })
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Lumiq 沙盒</title>
<style>body{font:15px/1.5 system-ui;max-width:720px;margin:24px auto;padding:0 16px}form{display:flex;gap:8px;margin:8px 0;align-items:center}
button{padding:6px 14px;border:0;border-radius:8px;background:#f6b149;color:#fff}input{padding:6px;border:1px solid #ddd;border-radius:8px;width:9em}</style>
<h1>沙盒 · ${escape(world.name)}</h1>${forms.join('')}
<script>addEventListener('submit',async e=>{e.preventDefault();const f=e.target;
const r=await fetch('do/'+f.dataset.action,{method:'POST',body:new URLSearchParams(new FormData(f))});f.querySelector('output').textContent=await r.text()})</script>`
}
