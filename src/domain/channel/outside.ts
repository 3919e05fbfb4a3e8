import { navigateTo } from '../../engine/stack'
import type { Card, Platform, Target } from './platform'

const all = Object.values(import.meta.glob<Platform>('./platforms/*.ts', { eager: true, import: 'default' }))

export const platformOf = (code: string): Platform | undefined => all.find((platform) => platform.code === code)

export const openTarget = ({ path, query }: Target) => navigateTo(path, query as never)

export const openGoods = ({ detail }: Platform, { reference }: Card) =>
  openTarget({ path: detail.path, query: reference })
