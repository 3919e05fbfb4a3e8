const day = 86_400
const units = [
  ['年', 360 * day],
  ['月', 30 * day],
  ['天', day],
  ['小时', 3600],
  ['分钟', 60],
  ['秒', 1],
] as const

/** How long after a comment ("2026-03-01 08:00:00", in China's time) its follow-up came, in the largest unit: "3天". */
export function followUpAge(createTime: string, replyTime: number): string {
  const seconds = replyTime - Date.parse(`${createTime.replace(' ', 'T')}+08:00`) / 1000
  const unit = units.find(([, length]) => seconds >= length)
  return unit ? `${Math.floor(seconds / unit[1])}${unit[0]}` : ''
}
