import createPurify from 'dompurify'

/*
 * Lets through what text, pictures and tables are made of, and nothing that runs, loads unseen or leaves its place.
 */

const tags =
  'a abbr b blockquote br center code dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li ol p pre ' +
  's section small span strike strong sub sup table tbody td tfoot th thead tr u ul'
const attributes =
  'align alt bgcolor border cellpadding cellspacing color colspan href rowspan size src style title width'
const styles =
  /^(color|background-color|border|font|letter-spacing|line-height|list-style|margin|padding|text-|vertical-align|white-space|(max-)?width|display|float|clear)/

const purify = createPurify(window)
purify.addHook('afterSanitizeAttributes', (element) => {
  const { style } = element as HTMLElement
  for (const name of Array.from(style)) {
    if (!styles.test(name) || /url\(/i.test(style.getPropertyValue(name))) style.removeProperty(name)
  }
  if (element.tagName !== 'IMG') return
  element.setAttribute('loading', 'lazy')
  // Without one, its address would be read out.
  if (!element.hasAttribute('alt')) element.setAttribute('alt', '')
})

export const sanitize = (html: string): string =>
  purify.sanitize(html, {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: attributes.split(' '),
    // The pattern for addresses would be tried on every other value, too.
    ADD_URI_SAFE_ATTR: attributes.split(' ').filter((name) => name !== 'href' && name !== 'src'),
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    ALLOWED_URI_REGEXP: /^((https?:)?\/\/|tel:)/i,
  })
