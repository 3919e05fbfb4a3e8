/** A 750th of the app's column, for computed styles; in style blocks the build turns `20rpx` into the same. */
export const rpx = (n: number): string => `${+(n / 7.5).toFixed(4)}cqw`
