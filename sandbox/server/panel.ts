/*
 * Draws the sandbox's control page as HTML on the server, from the actions that the areas offer.
 * An action becomes a form, and the inline script posts its fields to `do/` plus the action's
 * name, then writes the result into the form's output. Three things set a form going: its button,
 * a change in a form made of choices alone, and for live forms a timer that fires every two
 * seconds and passes over a hidden page. What a form shows as chosen or filled in is the world's
 * state when the page was drawn.
 */
import { html, raw } from 'hono/html'
import type { Action, Area, Choice, World } from '../kit'
import css from './panel.css?raw'

/**
 * An array in `chosen`, even an empty one, makes checkboxes; a single value makes radio buttons.
 * The inputs share one name, and the script joins what is checked with commas: with a and b ticked
 * the action receives "a,b", with nothing ticked an empty string.
 */
const choice = (name: string, { label, options, chosen }: Choice) =>
  html`<fieldset>
    <legend>${label}</legend>
    ${Object.entries(options).map(([value, text]) => {
      const type = Array.isArray(chosen) ? 'checkbox' : 'radio'
      const checked = Array.isArray(chosen) ? chosen.includes(value) : chosen === value
      return html`<label
        ><input type="${type}" name="${name}" value="${value}" ${checked ? 'checked' : ''} />${text}</label
      >`
    })}
  </fieldset>`

function form(world: World, name: string, { title, fields = {}, live, pictures }: Action) {
  const all = Object.entries(typeof fields === 'function' ? fields(world) : fields)
  // A plain string is a text field and its first value; anything else is taken for a choice. The
  // form puts the choices first, whatever order the action names its fields in.
  const texts = all.filter((field): field is [string, string] => typeof field[1] === 'string')
  const choices = all.filter((field): field is [string, Choice] => typeof field[1] !== 'string')
  // Without text to type, a click on an option says it all, so such a form gets neither heading
  // nor button and runs on change. An action without any fields is not of this kind: it has
  // nothing to change and needs its button.
  const atOnce = choices.length > 0 && texts.length === 0
  // The script finds its forms by these data attributes and takes the address from `data-action`,
  // so the name must stay the action's key.
  return html`<form data-action="${name}" ${live ? 'data-live' : ''} ${atOnce ? 'data-at-once' : ''}>
    ${atOnce ? '' : html`<h3>${title}</h3>`} ${atOnce || live ? '' : html`<button>执行</button>`}
    ${choices.map(([field, options]) => choice(field, options))}
    ${
      texts.length
        ? html`<div class="texts">
            ${texts.map(([field, value]) => html`<label>${field}<input name="${field}" value="${value}" /></label>`)}
          </div>`
        : ''
    }
    ${Object.entries(pictures?.(world) ?? {}).map(
      ([caption, src]) =>
        html`<details name="${name}">
          <summary>${caption}</summary>
          <img src="${src}" alt="" loading="lazy" />
        </details>`,
    )}
    <output></output>
  </form>`
}

/** Plays everybody else, and sets the phone. */
export const panel = (world: World, areas: (Area & { name: string })[]) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>Lumiq 沙盒</title>
        <link rel="icon" href="/favicon.svg" />
        <style>
          ${raw(css)}
        </style>
      </head>
      <body>
        <header>
          <h1>Lumiq 沙盒</h1>
          <p>扮演应用以外的人和事</p>
          <a href="/" target="lumiq">打开应用</a>
        </header>
        <main>
          ${areas
            .filter((area) => area.actions)
            .map(
              (area) =>
                html`<section id="${area.name}">
                  <h2>${area.title}</h2>
                  ${Object.entries(area.actions!).map(([name, action]) => form(world, name, action))}
                </section>`,
            )}
        </main>
        <script>
          async function run(form) {
            const fields = {}
            for (const { name } of form.elements) if (name) fields[name] = new FormData(form).getAll(name).join()
            const answer = await fetch('do/' + form.dataset.action, {
              method: 'POST',
              body: new URLSearchParams(fields),
            })
            const { result } = answer.ok ? await answer.json() : {}
            const output = form.querySelector('output')
            output.className = result ? 'value' : ''
            if (!answer.ok) output.textContent = '没有成功'
            else if (result === null) output.textContent = 'live' in form.dataset ? '还没有' : '好了'
            else output.textContent = typeof result === 'object' ? JSON.stringify(result, null, 2) : result
          }
          addEventListener('submit', (event) => {
            event.preventDefault()
            run(event.target)
          })
          for (const form of document.querySelectorAll('[data-at-once]')) form.onchange = () => run(form)
          const look = () => document.hidden || document.querySelectorAll('[data-live]').forEach(run)
          setInterval(look, 2000)
          look()
        </script>
      </body>
    </html>`
