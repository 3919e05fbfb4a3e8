import { device } from '../../device'
import { networkTrouble } from '../../platform/request'
import { toast } from '../../ui/feedback'

/** Shows pictures large, this one first. */
export async function previewPhotos(photos: string[], at = 0): Promise<void> {
  const shown = await device.files.preview(photos, at)
  if (!shown.ok) toast(networkTrouble, { icon: 'error' })
}
