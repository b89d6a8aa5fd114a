import { amountText } from '../amount-pipe';

/** What others gave on average; "" when nobody has. */
export function averageStars(average: number | string | null | undefined): string {
  return Number(average) ? `★ ${amountText(Number(average))}` : '';
}
