import { homePath, redirectTo, reLaunch } from '../../engine/stack'

/** "返回首页" of the result pages: whoever came from the mall goes back to the mall. */
export const goHome = (from?: string) =>
  from === 'xsOrder' ? redirectTo('onlinePages/pages/velmoraShop/index') : reLaunch(homePath)
