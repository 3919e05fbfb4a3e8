/** The order of a list, as its requests name it. */
export interface SortOrder<Field extends string = string> {
  field: Field
  sort: 'asc' | 'desc'
}

export interface SortOption<Field extends string = string> {
  title: string
  field: Field
  /** Has an arrow, and every tap turns the direction over, the first one too. */
  turns?: boolean
}
