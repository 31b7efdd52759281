/** The values of a constant table: `ValueOf<typeof AnswerFlag>` is `'red-flag' | …`. */
export type ValueOf<Table> = Table[keyof Table];
