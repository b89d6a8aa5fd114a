/** The rules for the content of a field. */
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

/** The rules by the name of the control. All others have those for texts. */
const rules: Readonly<Record<string, readonly Rule[]>> = {
  date: [],
  'date range': ['isRange'],
  'number range': ['allow_Negative_Numbers', 'isRange'],
};

/** The rules that a control can have. */
export function rulesFor(control: string): { rule: Rule; title: string }[] {
  const usable = rules[control.toLowerCase()] ?? textRules;
  return usable.map((rule) => ({ rule, title: ruleTitles[rule] }));
}

/** Whether the control takes a text, which can have a length and a pattern. */
export function takesText(control: string): boolean {
  return !(control.toLowerCase() in rules);
}
