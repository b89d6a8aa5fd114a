/** What a chart shows: each series has a figure for each label. */
export interface ChartFigures {
  readonly labels: readonly string[];
  readonly series: readonly { readonly name: string; readonly values: readonly number[] }[];
  /** The place of each label's colour among those of charts; their order unless given. */
  readonly colours?: readonly number[];
}

/** Maps have countries as labels, by their English names. */
export type ChartKind = 'bar' | 'map' | 'pie';
