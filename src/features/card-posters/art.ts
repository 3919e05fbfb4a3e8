import { config } from '../../base/config'

/** One of the operator's poster pictures. */
export const art = (name: string | number): string => `${config.imgUrl}pages/image/posters/${name}.png`
