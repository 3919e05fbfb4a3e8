/** Younger than some phones, and used only where it is there. */
interface Navigator {
  setAppBadge?(count?: number): Promise<void>
  userActivation?: { isActive: boolean }
}
interface Window {
  navigation?: {
    currentEntry: { key: string } | null
    traverseTo(key: string): { committed: Promise<unknown>; finished: Promise<unknown> }
  }
}
