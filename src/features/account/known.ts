import { getIdentity, type Identity } from '../../domain/user/identity'
import type { ApiResult } from '../../platform/request'
import { useLoad } from '../../platform/useLoad'

/**
 * What the opener has handed over about the user. The server is asked where a link or a reload has brought nothing, and
 * for every further load.
 */
export function useKnown<Fields extends keyof Identity>(handed: Pick<Identity, Fields> | undefined) {
  return useLoad(async (): Promise<ApiResult<Pick<Identity, Fields>>> => {
    const data = handed
    handed = undefined
    return data ? { code: 1, msg: '', data } : getIdentity()
  })
}
