import { getIdentity, type Identity } from '../../domain/user/identity'
import type { ApiResult } from '../../platform/request'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { useLoad } from '../../platform/useLoad'

/**
 * What the opener has handed over about the user. The server is asked where a link or a reload has brought nothing, and
 * whenever the page is shown again: an earlier visit's change may have come through late.
 */
export function useKnown<Fields extends keyof Identity>(handed: Pick<Identity, Fields> | undefined) {
  const known = useLoad(
    async (): Promise<ApiResult<Pick<Identity, Fields>>> => {
      const data = handed
      handed = undefined
      return data ? { code: 1, msg: '', data } : getIdentity()
    },
    { later: true },
  )
  onShownSignedIn(known.again)
  return known
}
