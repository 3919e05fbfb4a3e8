export const noInformation = '获取信息失败，请稍后重试'

/** A count of fans: "9999", "1.23万". */
export function formatNumber(fans: number): string {
  const whole = Math.trunc(fans)
  return whole > 10000 ? `${(whole / 10000).toFixed(2)}万` : String(whole)
}
