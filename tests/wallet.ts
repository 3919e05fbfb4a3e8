import { expect } from 'vitest'
import type { openApp } from './app'

/** Types on the secure keyboard, once it is there. The sandbox's people have this password. */
export async function typeDigits(app: Awaited<ReturnType<typeof openApp>>, digits = '258036'): Promise<void> {
  // A frame starts the whole app once more, which takes a busy machine a while.
  await expect.poll(() => app.find('安全键盘'), { timeout: 25_000 }).toBeTruthy()
  for (const digit of digits) (await app.sees(new RegExp(`^${digit}$`))).click()
}

/** Answers the wallet's question for the payment password. */
export async function typeWalletPassword(app: Parameters<typeof typeDigits>[0], digits?: string): Promise<void> {
  await typeDigits(app, digits)
  await app.tap('提交')
}
