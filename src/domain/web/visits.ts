import { onBeforeUnmount, type Ref } from 'vue'

/** Answers whether the user has been in the web page that a frame holds. Another site's page tells nothing of its taps. */
export function useVisits(frame: Readonly<Ref<HTMLIFrameElement | null>>): () => boolean {
  let visited: Element | null = null
  // A tap gives the frame the focus, which it loses again where the page leads on to another site.
  const noteFocus = () => document.activeElement === frame.value && (visited = frame.value)
  // Should a phone leave the focus where it is, the browser still tells of a tap for 5 s, be it on the page or the app itself.
  let tappedApp = performance.now()
  const noteTap = () => (tappedApp = performance.now())
  const wasTapped = () => performance.now() > tappedApp + 5000 && Boolean(navigator.userActivation?.isActive)

  addEventListener('blur', noteFocus)
  addEventListener('pointerup', noteTap)
  onBeforeUnmount(() => {
    removeEventListener('blur', noteFocus)
    removeEventListener('pointerup', noteTap)
  })
  return () => {
    noteFocus()
    return visited === frame.value || wasTapped()
  }
}
