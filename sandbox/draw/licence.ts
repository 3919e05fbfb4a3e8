/*
 * Draws a business licence as a 710 by 500 SVG string: a double frame, a large heading, three
 * labelled lines built from the given texts, and a red ring marked 样张.
 */
import { letters, svg } from './drawing'

/** A shop's business licence, plainly marked as a sample. */
export function licence([name = '', number = '', person = '']: string[]): string {
  const lines = [`名称　${name}`, `统一社会信用代码　${number}`, `法定代表人　${person}`]
  // Lines start at x 84 and may be 540 wide, ending by 624, inside the frame.
  return svg(
    710,
    500,
    '<path fill="#fdfaf0" d="M0 0h710v500H0z"/><g fill="none" stroke="#c9a45c"><path stroke-width="8" d="M18 18h674v464H18z"/><path d="M32 32h646v436H32z"/></g>' +
      letters('营业执照', 355, 112, { size: 58, fill: '#a8792a', anchor: 'middle', spacing: 14 }) +
      lines
        .map((line, at) => letters(line, 84, 216 + at * 54, { size: 24, fill: '#444', weight: 400, max: 540 }))
        .join('') +
      '<circle cx="570" cy="392" r="54" fill="none" stroke="#d8342a" stroke-width="4"/>' +
      letters('样张', 570, 392, { size: 32, fill: '#d8342a', anchor: 'middle' }),
  )
}
