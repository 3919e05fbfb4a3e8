import { config } from '../../base/config'
import { device } from '../../device'
import { toRealName } from '../../domain/user/identity'
import { choose, toast } from '../../ui/feedback'
import type { UserSetting } from './api'

/** Where the group leaders' mini program opens, by how the user stands in the programme. */
function pageFor({ distribution_member, distribution_denial_reason }: UserSetting): string {
  switch (String(distribution_member)) {
    case '-1':
      return '/pages/apply/applyJoin?msg=请耐心等待平台审核'
    case '0':
      return '/pages/apply/joinResult?msg=请耐心等待平台审核'
    case '1':
      return '/pages/sales/square'
    case '2':
      return `/pages/apply/joinResult?msg=${distribution_denial_reason}`
    default:
      return ''
  }
}

/** Leads to the group-leader programme; first asks for the real name where it isn't verified. */
export async function jumpFxApplet(setting: UserSetting): Promise<void> {
  if (Number(setting.is_certification) !== 1) {
    const title = '为了您的资金安全，申请成为团长之前需要进行实名认证。'
    const choice = await choose({ title, items: ['去认证', '申请成为团长'] })
    if (choice === 0) toRealName()
    if (choice !== 1) return
  }
  await appToMin(pageFor(setting))
}

async function appToMin(path: string): Promise<void> {
  const outcome = await device.wechat.launchMiniProgram({ id: config.leaderProgramId, path, type: 0 })
  if (outcome.ok) return
  if (outcome.reason === 'notInstalled') toast('当前环境不支持微信操作')
  else if (outcome.reason !== 'cancelled') toast('获取服务失败，不支持该操作。')
}
