import { getCurrentInstance, onMounted, shallowRef } from 'vue'

/** The frame of the page that a component stands in, once it does. What is drawn there is clipped and moved by nothing else. */
export function useFrame() {
  const frame = shallowRef<Element | null>()
  const here = getCurrentInstance()!
  onMounted(() => (frame.value = (here.vnode.el as Node).parentElement!.closest('.page')))
  return frame
}
