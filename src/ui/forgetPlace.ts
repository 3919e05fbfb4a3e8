/**
 * For what takes the place of old content while new content is on its way, which is read from its start: Chromium would lead
 * back to where the old one was left, unless something has scrolled meanwhile.
 */
export function forgetPlace(inside: Element | null): void {
  for (let around = inside?.parentElement; around; around = around.parentElement) {
    const { scrollTop } = around
    around.scrollTop = scrollTop - 1
    around.scrollTop = scrollTop
  }
}
