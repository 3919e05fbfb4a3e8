/** As the server or an opener gives it: 7 and "7" are the same one. A cleaned record holds it as a text. */
export type Id = string | number

/** Yuan, as the server writes them: "12.50" or 12.5. Sums are made in fen, with `toFen`. */
export type Amount = string | number
