/** What others gave on average; "" when nobody has. */
export function averageStars(average: number | string | null | undefined): string {
  return Number(average) ? `★ ${Number(average)}` : '';
}
