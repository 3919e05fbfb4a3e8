import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'
import { CodeGone } from '../base/importWhole'
import { wanted, type Waiting } from './wanted'

/** Asks for code until it is there. */
export async function patiently<Module>(load: () => Promise<Module>, by?: Waiting): Promise<Module> {
  try {
    return await wanted(load(), by)
  } catch (error) {
    if (error instanceof CodeGone) throw error
    await new Promise((next) => setTimeout(next, 1000))
    return patiently(load, by)
  }
}

/** A part of a page whose code comes when it is first drawn. Without a connection its place waits for it. */
export const lazily = <Part extends Component>(load: AsyncComponentLoader<Part>) =>
  defineAsyncComponent(() => patiently(load))
