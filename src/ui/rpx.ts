/** A 750th of the app's column, for computed styles; in style blocks the build turns `20rpx` into the same. */
export const rpx = (n: number): string => `${+(n / 7.5).toFixed(4)}cqw`

/** The size of a text: it also follows the phone's text size, and stays legible in a narrow column. */
export const textRpx = (n: number): string => `max(10px, ${rpx(n)} + var(--larger))`
