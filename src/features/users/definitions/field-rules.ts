/** Rules for what is entered into a field. */
const textRules = [
  'allow_Characters',
  'allow_Numeric',
  'allow_Negative_Numbers',
  'allow_Special_Characters',
] as const;

const ruleTitles = {
  allow_Characters: 'ALLOW_LETTERS',
  allow_Numeric: 'ALLOW_DIGITS',
  allow_Negative_Numbers: 'ALLOW_NEGATIVE',
  allow_Special_Characters: 'ALLOW_SPECIAL',
  isRange: 'IS_RANGE',
} as const;

type Rule = keyof typeof ruleTitles;

/** By the name of the control type; any other takes texts. */
const rules: Readonly<Record<string, readonly Rule[]>> = {
  date: [],
  'date range': ['isRange'],
  'number range': ['allow_Negative_Numbers', 'isRange'],
};

/** The rules that a control type can use. */
export function rulesFor(control: string): { rule: Rule; title: string }[] {
  const usable = rules[control.toLowerCase()] ?? textRules;
  return usable.map((rule) => ({ rule, title: ruleTitles[rule] }));
}

/** Whether what is entered has a length and a pattern. */
export function takesText(control: string): boolean {
  return !(control.toLowerCase() in rules);
}
