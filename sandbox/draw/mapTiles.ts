/*
 * Turns a zoom level and tile numbers into one 256-pixel map tile, returned as SVG text. Shapes
 * are kept as longitude and latitude, projected to pixels counted from the tile's own corner,
 * dropped when they lie outside it, and painted in list order. Neighbouring tiles are drawn
 * separately, so whatever crosses an edge must come out the same in both. The zoom also decides
 * which roads, streets and names appear.
 */
import { cities } from '../records/cities'
import { letters } from './drawing'

/* The world's map: 杭州 with its lake, hills, river and main roads, and plain blocks of streets everywhere. */

const size = 256

/** Points of 杭州, in thousandths of a degree east of 120 and north of 30. */
const line = (numbers: string) =>
  numbers.split(', ').map((pair) => {
    // '137 252' becomes longitude 120.137, latitude 30.252. Pairs must be parted by a comma and
    // one space.
    const [x, y] = pair.split(' ').map(Number) as [number, number]
    return [120 + x / 1000, 30 + y / 1000] as const
  })
type Line = ReturnType<typeof line>

const lake = line(
  '137 252, 141 256, 147 259, 153 260.5, 158 259, 161 255, 160.5 250, 157 246, 155.5 241, 155 236, 151 233, 146 231.5, 141 232, 139 236, 136 241, 135 247',
)
const hills = [
  line(
    '70 245, 95 262, 118 262, 131 257, 138 253, 137 243, 142 230, 156 234, 163 228, 156 212, 135 198, 100 188, 72 205',
  ),
  line('136 257, 140 264, 148 266, 153 262, 146 259'),
  line('45 260, 50 280, 80 281, 86 266, 68 258'),
]
/**
 * The middle of the water; its width comes when drawn: 260 pixels at zoom 15, 130 at 14, and at
 * least 2.
 */
const river = line(
  '20 60, 90 110, 150 130, 118 165, 135 192, 175 204, 212 230, 240 268, 290 296, 360 272, 410 300, 430 370, 560 400',
)
const canal = line('226 258, 200 276, 168 278, 150 292, 142 310, 140 330, 160 400, 190 480')

/**
 * Names are written at a road's second point, so each road needs two or more.
 */
const roads: [name: string, Line][] = [
  ['杨公堤', line('135.5 255, 133.5 248, 134.5 241, 137.5 234, 139 230')],
  ['苏堤', line('139.5 254.5, 141.5 243, 144.5 231.5')],
  ['白堤', line('143 254, 148 255.5, 153 260.5')],
  ['北山街', line('132 259, 135.5 255, 141 257.2, 147 260.2, 153 261.6, 159 260.5')],
  ['南山路', line('139 230, 146 230.5, 152 232, 156.8 236, 157.6 243, 162 249')],
  ['虎跑路', line('139 230, 135 222, 130 214, 131 200')],
  ['龙井路', line('128 252, 125 244, 122 236, 117 228, 114 220')],
  ['满觉陇路', line('117 228, 125 221, 135 222')],
  ['灵隐路', line('135.5 255, 128 252, 116 247, 104 243')],
  ['玉古路', line('124 251, 122.6 264, 126 274')],
  ['延安路', line('165 240, 164.5 255, 164 272')],
  ['中河路', line('170 215, 170 245, 171 275, 168 330')],
  ['庆春路', line('159 260.5, 178 259, 215 259')],
  ['解放路', line('162 249, 185 250, 215 245')],
  ['天目山路', line('20 255, 70 268, 125 273, 160 273, 200 274')],
  ['文三路', line('90 279, 127 279.5, 155 281')],
  ['文一西路', line('-20 282, 60 290, 150 291')],
  ['莫干山路', line('159 260.5, 155 275, 140 300, 110 345')],
  ['江南大道', line('160 188, 210 208, 260 212')],
]

/**
 * Each line here holds a single point, the middle of the name, shown from the given zoom upwards.
 */
const sights: [name: string, Line, fromZoom: number, colour: string][] = [
  ['西湖', line('149 246'), 12, '#4d87b8'],
  ['钱塘江', line('194 217'), 11, '#4d87b8'],
  ['西溪湿地', line('66 272'), 12, '#5d8a55'],
  ['雷峰塔', line('149 229'), 14, '#5d8a55'],
  ['灵隐寺', line('101 240'), 14, '#5d8a55'],
  ['南高峰', line('124 229'), 14, '#5d8a55'],
]

/** A tile of the usual web map, as SVG. */
export function mapTile(zoom: number, tileX: number, tileY: number): string {
  const world = size * 2 ** zoom
  // Web Mercator: the place in the whole world's pixels, less the tile's corner. Results below 0
  // or above 256 are normal and lie in other tiles.
  const at = ([lng, lat]: readonly [number, number]): [number, number] => [
    Math.round(((lng + 180) / 360) * world - tileX * size),
    Math.round((0.5 - Math.asinh(Math.tan((lat * Math.PI) / 180)) / (2 * Math.PI)) * world - tileY * size),
  ]
  /** Widths are those at zoom 15. */
  const scale = 2 ** (zoom - 15)

  // Compares only the box around the points, so a shape that bends round the tile may still be
  // drawn, harmlessly. The margin makes room for what reaches beyond the points, such as a
  // stroke's width.
  function touches(points: [number, number][], margin: number): boolean {
    const reaches = (all: number[]) => Math.min(...all) < size + margin && Math.max(...all) > -margin
    return reaches(points.map(([x]) => x)) && reaches(points.map(([, y]) => y))
  }
  function area(outline: Line, fill: string): string {
    const points = outline.map(at)
    // Outline points only pull the curve; it passes through the middles between them. Both n = 0
    // and n = points.length give the middle of the last and first points, which closes the shape
    // smoothly.
    const between = (n: number) => points.at(n - 1)!.map((from, axis) => (from + points[n % points.length]![axis]!) / 2)
    const curves = points.map((point, n) => `Q${point} ${between(n + 1)}`)
    return touches(points, 0) ? `<path d="M${between(0)}${curves.join('')}z" fill="${fill}"/>` : ''
  }
  function stroke(course: Line, colour: string, width: number): string {
    const points = course.map(at)
    return touches(points, width) ? `<path d="M${points.join(' ')}" stroke="${colour}" stroke-width="${width}"/>` : ''
  }
  function label(name: string, [x, y]: [number, number], textSize: number, fill: string): string {
    // Text spreads to both sides of its point, so a name centred up to 60 pixels outside is drawn
    // here too, and each tile shows its part.
    return touches([[x, y]], 60) ? letters(name, x, y, { size: textSize, fill, anchor: 'middle', weight: 500 }) : ''
  }

  /** Unevenly spaced, and the same in neighbouring tiles. */
  function streets(start: number, draw: (place: number) => string): string {
    // Lines are numbered from the world's edge, not the tile's, so the sine shifts line n equally
    // in every tile. A shift is at most 0.3 of a gap, so lines keep their order; one extra at
    // either end covers those shifted in.
    const gap = 96 * scale
    let path = ''
    for (let n = Math.floor(start / gap) - 1; n * gap < start + size + gap; n++) {
      path += draw(Math.round((n + 0.3 * Math.sin(n * 12.9898)) * gap - start))
    }
    return path
  }
  // At zoom 13 the streets are about 24 pixels apart; further out they are left out.
  const blocks =
    zoom < 13 ? '' : streets(tileX * size, (x) => `M${x} 0v${size}`) + streets(tileY * size, (y) => `M0 ${y}h${size}`)

  const roadWidth = Math.max(1.5, 7 * Math.sqrt(scale))
  // Cities below zoom 11, their districts (or the city, if it has none) from 11 to 13, nothing
  // from 14, where road names begin.
  const places = cities.flatMap((city) => (zoom < 11 ? city : zoom < 14 ? (city.district ?? city) : []))
  // Later parts cover earlier ones. All roads are laid wide and dark first, then narrower and
  // light, so no dark edge cuts across a crossing.
  const parts = [
    `<path d="M0 0h${size}v${size}H0z" fill="#f3f1ec"/>`,
    `<path d="${blocks}" stroke="#fff" stroke-width="${4 * Math.sqrt(scale)}"/>`,
    ...hills.map((hill) => area(hill, '#d5e9c9')),
    area(lake, '#aad3f2'),
    stroke(river, '#aad3f2', Math.max(2, 260 * scale)),
    stroke(canal, '#aad3f2', 16 * scale),
    ...(zoom < 11 ? [] : roads.map(([, road]) => stroke(road, '#ecd9a9', roadWidth + 2))),
    ...(zoom < 11 ? [] : roads.map(([, road]) => stroke(road, '#fff6dc', roadWidth))),
    ...(zoom < 14 ? [] : roads.map(([name, road]) => label(name, at(road[1]!), 11, '#8a7b5c'))),
    ...sights.map(([name, [spot], from, colour]) => (zoom < from ? '' : label(name, at(spot!), 14, colour))),
    ...places.map((one) => label(one.name, at([Number(one.gcj02_lng), Number(one.gcj02_lat)]), 13, '#777')),
  ]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" fill="none" stroke-linejoin="round" stroke-linecap="round">${parts.join('')}</svg>`
}
