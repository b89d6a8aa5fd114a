/** What a number may look like. */
export interface NumberKind {
  readonly decimals: boolean;
  readonly sign: boolean;
  /** What parts decimals where people write these numbers; a point does so everywhere. */
  readonly separator?: string;
}

type Typed = { readonly value: string } | { readonly fault: string };

/** A typed number as it is stored, with a point; "" for none, or why it can't be taken. */
export function typedNumber(text: string, { decimals, separator, sign }: NumberKind): Typed {
  const typed = text.trim();
  if (!typed) return { value: '' };
  // "1,250" may be a thousand or little more than one; where people write thousands with a point, "1.250".
  const hasPoints = (1e4).toLocaleString().includes('.');
  const grouped = hasPoints
    ? /^-?[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/
    : /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;
  if ((hasPoints || separator !== ',') && grouped.test(typed)) return { fault: 'NUMBER_GROUPED' };
  const [, minus = '', whole = '', part = ''] = /^(-?)(\d*)[.,]?(\d*)$/.exec(typed) ?? [];
  if (!(whole || part) || (minus && !sign)) return { fault: 'NO_NUMBER' };
  if (/[.,]/.test(typed) && !decimals) return { fault: 'NO_WHOLE_NUMBER' };
  return { value: `${minus}${whole || '0'}${part && `.${part}`}` };
}
