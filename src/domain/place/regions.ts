import type { PlacePosition } from '../../device'
import { read } from '../../platform/calls'
import { id, list, record, text, type Clean } from '../../platform/clean'

/** A province, a city or a district. */
export interface Level {
  label: string
  value: string
}

export interface RegionNode extends Level {
  /** A city's telephone code. */
  city_code?: string
  children?: RegionNode[]
}

const named = { id, name: text }
const provinces = list(
  record({ ...named, city: list(record({ ...named, city_code: text, district: list(record(named)) })) }),
)

function node({ id, name }: { id: string; name: string }, children: RegionNode[] = []): RegionNode {
  return { label: name, value: id, ...(children.length > 0 && { children }) }
}

const deepTree = (all: Clean<typeof provinces>): RegionNode[] =>
  all.map((province) =>
    node(
      province,
      province.city.map((city) => ({
        ...node(
          city,
          city.district.map((district) => node(district)),
        ),
        city_code: city.city_code,
      })),
    ),
  )

export const regionTree = (data: unknown) => deepTree(record({ province: provinces })(data).province)

export const getRegionTree = () => read('region', {}, regionTree)

/** From the province down, as far as each level has a match. */
function walk(nodes: RegionNode[] = [], [matches, ...deeper]: ((node: RegionNode) => boolean)[]): RegionNode[] {
  const found = matches && nodes.find(matches)
  return found ? [found, ...walk(found.children, deeper)] : []
}

/** The region that a position lies in. */
export const regionOf = (tree: RegionNode[], { province, citycode, district }: PlacePosition['address']): Level[] =>
  walk(tree, [
    ({ label }) => label === province,
    ({ city_code }) => city_code === citycode,
    ({ label }) => label === district,
  ])

/** Whether a region has every level that the tree offers for it. One that the tree doesn't know is taken as it is. */
export function isWhole(tree: RegionNode[], region: Level[]): boolean {
  const known = walk(
    tree,
    region.map((level) => (node) => node.value === level.value),
  )
  return region.length > 0 && (known.length < region.length || !known.at(-1)!.children)
}
