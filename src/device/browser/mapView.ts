// Piece by piece: the whole package is nearly twice as much to fetch.
import { DivIcon } from 'leaflet/src/layer/marker/DivIcon'
import { Marker } from 'leaflet/src/layer/marker/Marker'
import { TileLayer } from 'leaflet/src/layer/tile/TileLayer'
import { LatLngBounds } from 'leaflet/src/geo/LatLngBounds'
import { Map as LeafletMap } from 'leaflet/src/map/Map'
import 'leaflet/src/map/handler/Map.DoubleClickZoom'
import 'leaflet/src/map/handler/Map.Drag'
import 'leaflet/src/map/handler/Map.ScrollWheelZoom'
import 'leaflet/src/map/handler/Map.TouchZoom'
import Supercluster from 'supercluster'
import { config } from '../../base/config'
import type { MapMarker, MapOptions, MapView, Outcome, Position } from '../types'
import './mapView.css'
import { no, yes } from './outcome'
import { position } from './places'

const zooms = { least: 4, usual: 15, most: 18 }
/** In px: markers within a square of this side gather. */
const gridSize = 100
/** More new pins than this wait for the next frame, so that a crowded map stays under the finger. */
const pinsPerFrame = 4

/** Names come from the server, so they are set as text. */
function part(className: string, text = '', ...children: Node[]): HTMLElement {
  const element = Object.assign(document.createElement('div'), { className })
  element.append(text, ...children)
  return element
}

/**
 * The icon has no size, so its content is laid out from the very point of the position.
 */
const pin = (at: Position, html: HTMLElement, interactive = true): Marker =>
  new Marker(at, { icon: new DivIcon({ html, className: 'map-pin', iconSize: [0, 0] }), interactive, keyboard: false })

function shopPin(shop: MapMarker): Marker {
  const logo = Object.assign(new Image(), { src: shop.icon, alt: '', decoding: 'async' })
  // A logo that fails to load goes, so that no sign of a broken image stays in the pin.
  logo.addEventListener('error', () => logo.remove())
  return pin(shop, part('map-shop', '', part('map-callout', shop.callout), part('map-logo', '', logo)))
}

/** Only what is in sight is drawn, and what stays in sight is left alone, so the number of markers costs little. */
export function mapView(element: Element, { center, onTap, onDragged }: MapOptions): Outcome<MapView> {
  // The element may have left the page while this module was loading.
  if (!element.isConnected) return no('cancelled')
  const calm = matchMedia('(prefers-reduced-motion: reduce)').matches
  const map = new LeafletMap(element as HTMLElement, {
    center,
    zoom: zooms.usual,
    minZoom: zooms.least,
    maxZoom: zooms.most,
    trackResize: false,
    fadeAnimation: false,
    zoomAnimation: !calm,
    inertia: !calm,
  })
  const { url, credit } = config.mapTiles
  if (url) new TileLayer(url, { maxZoom: zooms.most, updateWhenIdle: false }).addTo(map)
  if (credit) element.append(part('map-credit', credit))

  // `markers` holds all that were added, by id; `drawn` holds the pins now on the map, by the key
  // that `draw` makes.
  const markers = new Map<number, MapMarker>()
  const drawn = new Map<string, Marker>()
  let clusters = gather([])
  let closed = false
  let nextFrame = 0

  // Compares what should be in sight with what is drawn: known keys stay, new ones get a pin, and
  // the rest go.
  function draw(): void {
    // A fifth more on each side, so that pins just beyond the edge are there before a drag reveals
    // them.
    const area = map.getBounds().pad(0.2)
    const box: [number, number, number, number] = [area.getWest(), area.getSouth(), area.getEast(), area.getNorth()]
    const gone = new Set(drawn.keys())
    let room = pinsPerFrame
    for (const { geometry, properties: found } of clusters.getClusters(box, Math.round(map.getZoom()))) {
      const at = { lng: geometry.coordinates[0]!, lat: geometry.coordinates[1]! }
      // Cluster ids are given anew with each gathering, so count and coordinates join the key;
      // otherwise an old pin could stand for another cluster.
      const key =
        'cluster' in found ? `${found.cluster_id} ${found.point_count} ${geometry.coordinates}` : String(found.id)
      // A pin already drawn costs no room, as `||` stops there. With six new ones, four are drawn
      // and `room` ends at -2, which calls for another frame.
      if (gone.delete(key) || --room < 0) continue
      const made =
        'cluster' in found
          ? pin(at, part('map-cluster', String(found.point_count))).on('click', () =>
              map.setView(at, clusters.getClusterExpansionZoom(found.cluster_id), { animate: !calm }),
            )
          : shopPin(found).on('click', () => onTap(found.id))
      drawn.set(key, made.addTo(map))
    }
    for (const key of gone) {
      drawn.get(key)!.remove()
      drawn.delete(key)
    }
    if (room < 0) drawSoon()
  }
  function drawSoon(): void {
    cancelAnimationFrame(nextFrame)
    nextFrame = requestAnimationFrame(draw)
  }
  function regather(): void {
    // The index can't be changed once loaded, so it is built again from all markers.
    clusters = gather([...markers.values()])
    draw()
  }

  // Moves made by code end in `moveend` as well; only the user's drags are reported.
  let dragged = false
  map.on('dragstart', () => (dragged = true))
  map.on('moveend', () => {
    drawSoon()
    if (dragged) onDragged?.(map.getCenter().wrap())
    dragged = false
  })

  let own: Marker | undefined
  async function showPhone(): Promise<void> {
    const here = await position('gcj02')
    // The map may have been closed during the wait, and nothing may be added to it then.
    if (!here.ok || closed) return
    own ??= pin(here.value, part('map-phone'), false).setZIndexOffset(-1000).addTo(map)
    own.setLatLng(here.value)
  }
  void showPhone()

  // Stands in for `trackResize`, which is off. A hidden element has no height and is passed over,
  // so the map keeps its last size.
  const sizes = new ResizeObserver(() => element.clientHeight && map.invalidateSize())
  sizes.observe(element)

  return yes({
    add(more) {
      for (const one of more) markers.set(one.id, one)
      if (more.length) regather()
    },
    remove(ids) {
      // The filter does the deleting; unknown ids alone cause no new gathering.
      if (ids.filter((id) => markers.delete(id)).length) regather()
    },
    moveTo(middle, others = []) {
      // Each place is mirrored through the middle, so that the bounds centre on it: with the
      // middle at lng 10, a place at 12 adds one at 8.
      const mirrored = others.map(({ lng, lat }) => ({ lng: 2 * middle.lng - lng, lat: 2 * middle.lat - lat }))
      const fitting = map.getBoundsZoom(new LatLngBounds([middle, ...others, ...mirrored]).pad(0.1))
      // Never closer than the usual zoom, which also serves when there are no others.
      map.setView(middle, Math.min(zooms.usual, fitting), { animate: false })
      if (own) void showPhone()
    },
    close() {
      closed = true
      sizes.disconnect()
      // One that is still being dragged comes to rest by this, and would draw once more.
      map.remove()
      cancelAnimationFrame(nextFrame)
    },
  })
}

/**
 * The radius is half the square's side, 50 px on tiles of 256. Gathering stops at zoom 17, so at
 * 18 each marker stands alone.
 */
const gather = (markers: MapMarker[]) =>
  new Supercluster<MapMarker, object>({ radius: gridSize / 2, extent: 256, maxZoom: zooms.most - 1 }).load(
    markers.map((one) => ({
      type: 'Feature',
      geometry: { type: 'Point', coordinates: [one.lng, one.lat] },
      properties: one,
    })),
  )
