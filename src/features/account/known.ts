import { getIdentity, type Identity } from '../../domain/user/identity'
import type { ApiResult } from '../../platform/request'
import { useLoad } from '../../platform/useLoad'

/** What the opener has handed over about the user. A link or a reload brings nothing, and then the server is asked. */
export const useKnown = <Fields extends keyof Identity>(handed: Pick<Identity, Fields> | undefined) =>
  useLoad(async (): Promise<ApiResult<Pick<Identity, Fields>>> =>
    handed ? { code: 1, msg: '', data: handed } : getIdentity({ loading: false }),
  )
