/*
 * Builds the outcomes by which device functions report success or failure, and describes the
 * played phone.
 */
import { config } from '../../base/config'
import type { Outcome, Reason } from '../types'

export const no = (reason: Reason, message?: string): Outcome<never> => ({ ok: false, reason, message })
export const yes = <T>(value: T): Outcome<T> => ({ ok: true, value })
export const done: Outcome = { ok: true, value: undefined }

/**
 * Catches only rejections: a step that throws before it returns a promise throws through, so pass
 * an async function.
 */
export const attempt = <T>(step: () => Promise<T>): Promise<Outcome<T>> =>
  step().then(yes, (error: unknown) => no('failed', String(error)))

/** The phone that the browser plays: what no browser can tell or has. */
export const phone = () => ({
  platform: /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android',
  missing: [] as string[],
  refused: [] as string[],
  ...config.phone,
})
