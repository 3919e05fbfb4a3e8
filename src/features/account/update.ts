import { computed, shallowReactive, shallowRef } from 'vue'
import { config, isListed } from '../../base/config'
import { urlOf } from '../../base/url'
import { device } from '../../device'
import { onAppEnd } from '../../engine/stack'
import { useLoad } from '../../platform/useLoad'
import { ask, toast } from '../../ui/feedback'
import { getReleases, type Release } from './api'

const isIos = () => device.system().platform === 'ios'

/** The release for this phone's system, when it isn't the installed one. An older one counts: it may be a rollback. */
export function useNewRelease() {
  const releases = useLoad(getReleases, { aside: true })
  return computed((): Release | undefined => {
    if (!releases.data) return undefined
    const { android, ios } = releases.data
    // The notes are written once, with the Android release.
    const release = isIos() ? { ...ios, doc: android.doc } : android
    return release.version && release.version !== config.version ? release : undefined
  })
}

/** The running download. It goes on when its dialog or its page is closed. */
export const downAppTask = shallowRef<{ ratio: number; cancel: () => void }>()

const tellFailure = (title: string) => void ask({ title, cancelText: null })

const isAppStore = ({ protocol, hostname }: URL) =>
  ['https:', 'itms-apps:'].includes(protocol) && ['apps.apple.com', 'itunes.apple.com'].includes(hostname)

/** Installs from the operator's own package hosts and the App Store only, whatever the server names. */
export async function toDownload({ download }: Release): Promise<void> {
  if (isIos()) {
    const address = urlOf(download)
    const opened = address && isAppStore(address) && (await device.open.app({ scheme: address.href })).ok
    if (!opened) tellFailure('更新失败！！！')
  } else if (isListed(download, config.packageOrigins)) await fetchPackage(download)
  else tellFailure('下载失败，请稍后重试')
}

async function fetchPackage(url: string): Promise<void> {
  if (downAppTask.value) return
  const cancelling = new AbortController()
  const task = shallowReactive({ ratio: 0, cancel: () => cancelling.abort() })
  downAppTask.value = task
  const forget = onAppEnd(task.cancel)
  toast('下载中')
  const outcome = await device.app.installUpdate(url, {
    signal: cancelling.signal,
    onProgress: (ratio) => (task.ratio = ratio),
  })
  forget()
  if (downAppTask.value === task) downAppTask.value = undefined
  if (outcome.ok || outcome.reason === 'cancelled') return
  tellFailure(outcome.reason === 'failed' ? '更新失败！！！' : '下载失败，请稍后重试')
}

export function cancelDown(): void {
  downAppTask.value?.cancel()
  downAppTask.value = undefined
  toast('取消下载', { ms: 1000 })
}
