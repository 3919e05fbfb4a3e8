import { defineComponent, h, shallowRef, type Component } from 'vue'
import LoadFailed from './LoadFailed.vue'
import { wanted, type Waiting } from './wanted'

/**
 * What fills a sheet that a tap has opened. Until its code comes a sign stands there; where it doesn't, the failure and its
 * retry do.
 */
export const awaited = <Part extends Component>(load: () => Promise<{ default: Part }>) =>
  defineComponent({
    inheritAttrs: false,
    setup(_, { attrs }) {
      const part = shallowRef<Part>()
      const failed = shallowRef(false)
      async function bring(by?: Waiting) {
        failed.value = false
        try {
          part.value = (await wanted(load(), by)).default
        } catch {
          failed.value = true
        }
      }
      void bring()
      return () => {
        if (part.value) return h(part.value as Component, { ...attrs })
        if (failed.value) return h(LoadFailed, { onRetry: () => bring('retry') })
        return h('i', { class: 'spinner in-page', role: 'status', 'aria-label': '正在打开' })
      }
    },
  }) as unknown as Part
