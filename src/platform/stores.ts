import { createPinia, type Pinia } from 'pinia'

/** How to drop each store that has been made, whichever area made it. */
const drops: (() => void)[] = []

export function createStores(): Pinia {
  drops.length = 0
  return createPinia().use(({ pinia, store }) => {
    drops.push(() => {
      store.$dispose()
      delete pinia.state.value[store.$id]
    })
  })
}

/** Every store starts anew at its next use. Answers that are still on their way land in the old one, unseen. */
export function dropStores(): void {
  for (const drop of drops.splice(0)) drop()
}
