import { navigateTo } from '../../engine/stack'
import type { Card, Platform, Target } from './platform'

export const outsidePlatforms = Object.values(
  import.meta.glob<Platform>('./platforms/*.ts', { eager: true, import: 'default' }),
)

export const platformOf = (code: string): Platform | undefined =>
  outsidePlatforms.find((platform) => platform.code === code)

export const openTarget = ({ path, query }: Target) => navigateTo(path, query as never)

export const openGoods = ({ detail }: Platform, { reference }: Pick<Card, 'reference'>) =>
  openTarget({ path: detail.path, query: reference })
