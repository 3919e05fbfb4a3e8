import { rpx, textRpx } from '../../../ui/rpx'

/*
 * The operator draws a page on a canvas 375 px wide; its lengths, and only those, go through `px`; the sizes of texts through `textPx`.
 */

export type Length = number | string

const drawn =
  (size: (n: number) => string) =>
  (length: Length | undefined): string | undefined =>
    length === undefined || length === '' ? undefined : size(Number(length) * 2)

export const px = drawn(rpx)
export const textPx = drawn(textRpx)

export interface Corners {
  border_radius_top?: Length
  border_radius_bottom?: Length
}

export const corners = ({ border_radius_top: top = 0, border_radius_bottom: bottom = 0 }: Corners): string =>
  `${px(top)} ${px(top)} ${px(bottom)} ${px(bottom)}`

/** What every widget's place on the page looks like. */
export interface RootStyles {
  root_bg_color?: string
  padding_horizontal?: Length
  padding_top?: Length
  padding_bottom?: Length
}
