import { onMounted, reactive, type Ref } from 'vue'
import { painted } from '../../ui/painted'

const onScreen = 8
const above = 8
const below = 20

/**
 * Which rows of a long menu are drawn: those near the screen, and one new one a frame. `blocks` holds one `.rows`
 * for each class, as high as all its rows together; `counts` are their numbers. `before` gets the first frames, for as
 * long as it answers true. Call `draw` when the page has scrolled.
 */
export function useNearRows(blocks: Readonly<Ref<HTMLElement | null>>, counts: number[], before: () => boolean) {
  const total = counts.reduce((sum, count) => sum + count, 0)
  const near = reactive({ from: 0, to: 0 })

  /** How many rows have left the screen at its top. */
  function passed(): number {
    const classes = [...blocks.value!.querySelectorAll('.rows')].map((rows, at) => {
      const { top, height } = rows.getBoundingClientRect()
      return height && Math.floor(Math.min(1, Math.max(0, -top / height)) * counts[at]!)
    })
    return classes.reduce((sum, count) => sum + count, 0)
  }

  /** The screen first, then what lies around it. False when nothing is missing. */
  function drawMore(): boolean {
    const first = passed()
    const [top, end] = [Math.max(0, first - above), Math.min(total, first + below)]
    const isFar = first > near.to || first + onScreen < near.from
    let [from, to] = isFar ? [first, first] : [Math.max(near.from, top), Math.min(near.to, end)]
    const screenIsFull = to >= Math.min(total, first + onScreen)
    if (from > (screenIsFull ? top : first)) from--
    else to = Math.min(end, to + 1)
    Object.assign(near, { from, to })
    return from > top || to < end
  }

  let drawing = false
  async function draw() {
    if (drawing) return
    drawing = true
    do await painted()
    while (blocks.value && (before() || drawMore()))
    drawing = false
  }

  onMounted(draw)
  return { near, draw }
}
