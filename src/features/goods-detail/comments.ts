const day = 86_400
const units = [
  ['年', 360 * day],
  ['月', 30 * day],
  ['天', day],
  ['小时', 3600],
  ['分钟', 60],
  ['秒', 1],
] as const

/** How long after a comment ("2026-03-01 08:00:00", local time) its follow-up came, in the largest unit: "3天". */
export function followUpAge(createTime: string, replyTime: number): string {
  // Safari reads only this way of writing a local time.
  const seconds = replyTime - new Date(createTime.replaceAll('-', '/')).getTime() / 1000
  const unit = units.find(([, length]) => seconds >= length)
  return unit ? `${Math.floor(seconds / unit[1])}${unit[0]}` : ''
}
