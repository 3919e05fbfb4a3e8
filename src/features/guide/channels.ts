import { navigateTo } from '../../engine/stack'
import { openChannel } from '../../domain/channel/channels'
import type { Category } from './api'

/** A tap on a group's title opens the channel's home. */
export function goodClassfiy(channel_code: string): void {
  switch (channel_code) {
    case 'o2o':
      return navigateTo('packagePageA/pages/index/card/card_list')
    case 'travel':
      return navigateTo('page_other/pages/travel/index_old')
    case 'qmtz':
      return navigateTo('onlinePages/pages/velmoraShop/index')
    case 'electric':
      return navigateTo('otherPages/pages/investDF/index')
    default:
      return openChannel(channel_code)
  }
}

/** A tap on a category opens the channel there. */
export function goodLink({ id, name }: Category, channel_code: string): void {
  switch (channel_code) {
    case 'o2o':
      return navigateTo('packagePageA/pages/index/card/card_list', { data: { id, name } })
    case 'travel':
      return navigateTo('page_other/pages/travel/index_old', { data: { id, from: 'classfiy' } })
    case 'qmtz':
      return navigateTo('onlinePages/pages/velmoraShop/index', { data: { from: 'classify', fromId: id } })
    default:
      return openChannel(channel_code, id)
  }
}
