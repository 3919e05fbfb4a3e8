import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'

/** A part of a page whose code comes when it is first drawn. Without a connection its place waits for it. */
export const lazily = <Part extends Component>(loader: AsyncComponentLoader<Part>) =>
  defineAsyncComponent({ loader, onError: (_, retry) => setTimeout(retry, 1000) })
