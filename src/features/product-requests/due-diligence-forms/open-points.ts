import type { Questionnaire } from '../due-diligence/questionnaire';
import { type Level, type LevelField, type LevelValues, valueKey } from '../level-form/levels';
import { isEmail } from '../request-field/answers';

/** Something in a form that is still empty, or can't be right. */
export interface OpenPoint {
  readonly level: number;
  /** The text key of what it is about. */
  readonly label: string;
  /** What is wrong, as a text key; without it there is nothing yet. */
  readonly fault?: string;
}

function isMissed({ isOptional }: LevelField, level: number, values: LevelValues): boolean {
  if (typeof isOptional !== 'object') return !isOptional;
  return values[valueKey(level, { name: isOptional.unless })] === 'yes';
}

/** What somebody should look at again before he submits; nothing keeps him from it. */
export function openPoints(levels: readonly Level[], values: LevelValues): OpenPoint[] {
  return levels.flatMap(({ fields }, i) =>
    fields.flatMap((field): OpenPoint[] => {
      const point = { level: i + 1, label: field.short ?? field.label };
      const value = (values[valueKey(i + 1, field)] ?? '').trim();
      if (!value) return isMissed(field, i + 1, values) ? [point] : [];
      const isWrong = field.kind === 'email' && !isEmail(value);
      return isWrong ? [{ ...point, fault: 'ANSWER_NO_EMAIL' }] : [];
    }),
  );
}

/** The same for what a questionnaire has beside its levels' fields. */
export function openRows({
  certificates,
  persons,
  shareholders,
  values,
}: Questionnaire): OpenPoint[] {
  const points: OpenPoint[] = [];
  const miss = (level: number, label: string, isMissing: boolean) => {
    if (isMissing) points.push({ level, label });
  };
  miss(3, 'INCORPORATION_PROOF', !certificates.length);
  miss(
    5,
    'NAME',
    persons.some(({ name }) => !name.trim()),
  );
  miss(
    5,
    'PERSON_ADDRESS',
    persons.some(({ addr }) => !addr.trim()),
  );
  miss(
    6,
    'SHAREHOLDER',
    shareholders.some(({ shareHoldname }) => !shareHoldname.trim()),
  );
  miss(
    6,
    'SHARE_PERCENT',
    shareholders.some(({ perOwnerShip }) => !perOwnerShip.trim()),
  );
  const shares = shareholders.map(({ perOwnerShip }) => shareOf(perOwnerShip));
  const label = 'SHARE_PERCENT';
  if (shares.some((share) => !(share >= 0 && share <= 100))) {
    points.push({ level: 6, label, fault: 'SHARE_IMPOSSIBLE' });
  } else if (shares.reduce((sum, share) => sum + share, 0) > 100.001) {
    points.push({ level: 6, label, fault: 'SHARES_TOO_MANY' }); // thirds may be rounded up
  }
  miss(12, 'CLOSING_TICK', !values['level12.isCheckbox']);
  return points;
}

/** Of "33.3", "33,3 %" or nothing at all. */
function shareOf(text: string): number {
  return Number(text.replace('%', '').replace(',', '.').trim());
}
