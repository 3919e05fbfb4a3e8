import type { Config } from '../base/config'

/** Without these nobody can look around, sign in or pay. */
const needed = [
  'BASE_URL',
  'JAVA_BASE_URL',
  'H5_BASE_URL',
  'websocketUrl',
  'imgUrl',
  'privateKey',
  'passwordPublicKey',
  'RSA_public_key',
  'alipayDomain',
] satisfies (keyof Config)[]

/** What whoever deploys the app has to mend before it can start; nothing when all is there. */
export function settingsFault(settings: Partial<Config>): string | undefined {
  const missing = needed.filter((name) => !settings[name])
  return missing.length ? `settings.js 缺少配置：${missing.join('、')}` : undefined
}
