import type { Questionnaire } from '../due-diligence/questionnaire';
import { type Level, type LevelField, type LevelValues, valueKey } from '../level-form/levels';
import { isEmail } from '../request-field/answers';

/** A question in a form that has no answer yet, or one that can't be right. */
export interface OpenPoint {
  readonly level: number;
  /** The text key of the question. */
  readonly label: string;
  /** The text key of the fault; missing if there is no answer. */
  readonly fault?: string;
}

function isMissed({ isOptional }: LevelField, level: number, values: LevelValues): boolean {
  if (typeof isOptional !== 'object') return !isOptional;
  return values[valueKey(level, { name: isOptional.unless })] === 'yes';
}

/** The open questions, which the user sees before he submits. He may submit all the same. */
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

/** The open points in a questionnaire's rows and files, which don't belong to its levels. */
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
    // Each share may be rounded up, as with three thirds.
    points.push({ level: 6, label, fault: 'SHARES_TOO_MANY' });
  }
  miss(12, 'CLOSING_TICK', !values['level12.isCheckbox']);
  return points;
}

/** The number in a share, such as "33.3" or "33,3 %"; 0 for none. */
function shareOf(text: string): number {
  return Number(text.replace('%', '').replace(',', '.').trim());
}
