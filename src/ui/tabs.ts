import type { TabPath } from '../engine/stack'
import cart from './icons/tab-cart.svg?raw'
import guide from './icons/tab-guide.svg?raw'
import home from './icons/tab-home.svg?raw'
import my from './icons/tab-my.svg?raw'

export const tabs: { text: string; path: TabPath; icon: string }[] = [
  { text: '首页', path: 'pages/index/index', icon: home },
  { text: '导购', path: 'pages/classfiy/index', icon: guide },
  { text: '购物车', path: 'pages/cart/index', icon: cart },
  { text: '我', path: 'pages/my/index', icon: my },
]
