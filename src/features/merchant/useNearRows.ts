import { computed, onMounted, ref, type Ref } from 'vue'
import { painted } from '../../ui/painted'
import { useScroll } from '../../ui/useScroll'

/** No screen shows more rows; as many are drawn above it and below it. */
const screenful = 8

/**
 * The rows of a long menu that are drawn: those near the screen. `blocks` holds a `.rows` for each class, as high as all
 * its rows together.
 */
export function useNearRows<Row>(blocks: Readonly<Ref<HTMLElement | null>>, rows: Readonly<Ref<Row[]>>) {
  /** The row at the screen's top. */
  const first = ref(0)
  /** How many are drawn from there on. */
  const ahead = ref(0)

  /** Two rows a frame: a screenful at once would hold a slow phone up. */
  async function fill() {
    for (ahead.value = 0; ahead.value < 2 * screenful; ahead.value += 2) await painted()
  }
  onMounted(fill)

  useScroll(blocks, () => {
    const boxes = [...blocks.value!.querySelectorAll('.rows')].map((box) => box.getBoundingClientRect())
    const height = boxes.reduce((sum, box) => sum + box.height, 0)
    const passed = boxes.reduce((sum, box) => sum + Math.min(box.height, Math.max(0, -box.top)), 0)
    const before = first.value
    first.value = Math.floor((passed / height) * rows.value.length)
    if (Math.abs(first.value - before) > screenful) void fill()
  })

  return computed(() => {
    const behind = Math.max(0, ahead.value - screenful)
    return rows.value.slice(Math.max(0, first.value - behind), first.value + ahead.value)
  })
}
