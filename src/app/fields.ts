/*
 * What phones do to a page when a field is typed into.
 */

// iPhones zoom in on small texts, and never back. Only they still let people zoom by hand with this.
if (CSS.supports('-webkit-touch-callout', 'none'))
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'

// The keyboard takes half the page's height, and not every browser looks where the field has gone.
addEventListener('resize', () => {
  const field = document.activeElement
  if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
})
