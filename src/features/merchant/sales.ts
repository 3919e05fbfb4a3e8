/** Sales in tens of thousands from there on: "1.2345万", "15万+". */
export function salesNum(sales: number): string {
  const whole = Math.trunc(sales)
  if (whole <= 10_000) return String(sales)
  return `${whole / 10_000}万${whole > 100_000 ? '+' : ''}`
}
