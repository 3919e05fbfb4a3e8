export interface WindowGroup<Window> {
  windows: Window[]
  /** Equal tiles so many a row, or one tall tile, the first, at this side of the others. */
  look: 'two' | 'three' | 'left' | 'right'
}

/** How the windows of a home stand, by its layout's `wind_type`. */
export function arrange<Window>(windows: Window[], type: number): WindowGroup<Window>[] {
  if (!windows.length) return []
  if (type === 1) return [{ windows, look: 'two' }]
  if (type === 2) return [{ windows, look: 'three' }]
  if (type === 3) return [{ windows: windows.slice(0, 3), look: 'left' }]
  if (type === 4) return [{ windows: [1, 0, 2].flatMap((at) => windows[at] ?? []), look: 'right' }]
  if (type !== 5) return []
  return Array.from({ length: Math.ceil(windows.length / 3) }, (_, row) => ({
    windows: windows.slice(row * 3, row * 3 + 3),
    look: row % 2 ? 'right' : 'left',
  }))
}
