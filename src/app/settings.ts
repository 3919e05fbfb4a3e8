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
export function settingsFault(settings?: Partial<Config>): string | undefined {
  if (!settings) return '没有读到 settings.js，请检查网络后刷新。部署时它应与 index.html 放在一起。'
  const missing = needed.filter((name) => !settings[name])
  return missing.length ? `settings.js 缺少配置：${missing.join('、')}` : undefined
}
