/*
 * The server is untidy: numbers come as texts, texts as numbers, and "none" as `{}`, `[]`, "" or null. A shape says once
 * what an answer holds, gives its type, and makes whatever came into just that. It never throws.
 *
 *   const card = record({ id, name: text, money: amount, shops: list(shop), owner: maybe(person) })
 *   export type Card = Clean<typeof card>
 *   export const getCard = (id: Id) => read('card/detail', { id }, card)
 */

export type Shape<T> = (value: unknown) => T
export type Clean<S> = S extends Shape<infer T> ? T : never

export const isNone = (value: unknown): boolean =>
  value === undefined || value === null || value === '' || (typeof value === 'object' && !Object.keys(value).length)

const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number'
const fieldsOf = (value: unknown) =>
  (typeof value === 'object' && value && !Array.isArray(value) ? value : {}) as Record<string, unknown>

export const text: Shape<string> = (value) => (isPlain(value) ? String(value) : '')

export const id = text

/** Without the separators of "1,073.69". */
const digitsOf = (value: unknown) =>
  text(value)
    .trim()
    .replace(/^-?\d{1,3}(,\d{3})+(?!\d)/, (whole) => whole.replaceAll(',', ''))

/** Counts, kinds and states; 0 where none came. */
export const num: Shape<number> = (value) => {
  const read = Number(digitsOf(value))
  return Number.isFinite(read) ? read : 0
}

/**
 * Yuan with the digits that the server wrote. What can't be read or didn't come is no zero but "--", which `toFen` counts
 * as more than any amount.
 */
export const amount: Shape<string> = (value) => {
  const digits = digitsOf(value)
  return /^-?\d*\.?\d+$/.test(digits) ? digits : '--'
}

/** Points, which can have decimals too, but are no money. */
export const points = amount

const orElse =
  (none: string) =>
  (shape: Shape<string>): Shape<string> =>
  (value) =>
    value && !isNone(value) ? shape(value) : none

/** For money that the server may leave out where there is none of it, such as a deduction or a fee. */
export const orZero = orElse('0.00')
/** The same for points. */
export const pointsOrZero = orElse('0')(points)

/** Yes is true, 1 or "1". */
export const flag: Shape<boolean> = (value) => value === true || value === 'true' || num(value) === 1

/** Undefined where none came. */
export const maybe =
  <T>(shape: Shape<T>): Shape<T | undefined> =>
  (value) =>
    isNone(value) ? undefined : shape(value)

/** Without the holes that the server leaves in lists. From one that had more, it can come as `{ "1": …, "2": … }`. */
export const list =
  <T>(item: Shape<T>): Shape<T[]> =>
  (value) => {
    const isNumbered = Object.keys(fieldsOf(value)).every((key) => /^\d+$/.test(key))
    const entries = Array.isArray(value) ? value : isNumbered ? Object.values(fieldsOf(value)) : []
    return entries.filter((one) => !isNone(one)).map((one) => item(one))
  }

/** A record whose keys are the server's to choose. It becomes a list where they happen to be 0, 1, 2… */
export const keyed =
  <T>(item: Shape<T>): Shape<Record<string, T>> =>
  (value) => {
    const fields = Array.isArray(value) ? value.filter((one) => !isNone(one)) : fieldsOf(value)
    return Object.fromEntries(Object.entries(fields).map(([key, one]) => [key, item(one)]))
  }

/** Fields that aren't named stay as they came: some records go back to the server whole. */
export const record =
  <Fields extends Record<string, Shape<unknown>>>(
    fields: Fields,
  ): Shape<{ [Key in keyof Fields]: Clean<Fields[Key]> }> =>
  (value) => {
    const made = { ...fieldsOf(value) }
    for (const key in fields) made[key] = fields[key]!(made[key])
    return made as never
  }
