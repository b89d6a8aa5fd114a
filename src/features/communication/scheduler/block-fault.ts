/*
 * Checks the texts of a schedule block for the modes that are ticked and returns the first fault,
 * or undefined. The checks run in a fixed order: missing texts, unknown keys in subjects, commas,
 * missing recipients, wrong addresses. A later one can therefore rely on the earlier ones having
 * passed. From the second check on, the fault's `kind` is built from the position of the language,
 * the mode and the part.
 */
import type { Say } from '#core/say';
import type { TextLanguage } from '../language-texts/language-texts';
import { unknownKeys } from '../template-keys/keys-in-text';
import { type TextFault, textFault } from '../texts/check-texts';
import { takesTyped, wrongAddresses } from '../texts/recipients';
import type { BlockValues, OfferedMode } from './schedule-block';

/** The message about unknown keys, each as often as it occurs. */
export function subjectFault(subjects: readonly string[], keys: readonly string[]): string {
  const unknown = subjects.flatMap((subject) => unknownKeys(subject, keys));
  // Unknown keys A and B are listed as `A,B`. The empty text means no fault, so callers can test
  // the result for truth.
  return unknown.length ? `Key ${unknown.join()} used in Subject field does not exists` : '';
}

/** The first fault in a block's texts. */
export function blockFault(
  block: BlockValues,
  {
    keys,
    languages,
    offered,
    say,
  }: {
    readonly keys: readonly string[];
    readonly languages: readonly TextLanguage[];
    readonly offered: readonly OfferedMode[];
    readonly say: Say;
  },
): TextFault | undefined {
  const chosen = offered.filter(({ mode }) => block.modes[mode]);
  // The outer list follows the languages and the inner one the ticked modes, with what is offered
  // for a mode and its text merged into one object.
  const texts = block.texts.map((text) => chosen.map((one) => ({ ...one, ...text[one.mode] })));
  const fault = textFault(
    texts.map((own) => ({
      needed: Object.fromEntries(
        own.flatMap(({ body, hasSubject, mode, subject }) => [
          ...(hasSubject ? [[`${mode}.subject`, subject] as const] : []),
          [`${mode}.body`, body] as const,
        ]),
      ),
    })),
    languages,
    say,
  );
  if (fault) return fault;
  // Flattens both lists but remembers the place: a text of the second language gets `1.` and its
  // mode.
  const all = texts.flatMap((own, at) => own.map((one) => ({ ...one, at: `${at}.${one.mode}` })));
  const subjects = all.filter(({ hasSubject }) => hasSubject);
  const unknown = subjectFault(
    subjects.map(({ subject }) => subject),
    keys,
  );
  if (unknown) {
    // The message names the unknown keys of all subjects, while the place is that of the first
    // subject with one.
    const wrong = subjects.find(({ subject }) => subjectFault([subject], keys));
    return { kind: `${wrong?.at}.subject`, message: unknown };
  }
  // The texts of all languages are joined by commas here.
  for (const part of ['signature', 'attachment'] as const) {
    // All signatures are checked before the first attachment.
    const wrong = all.find((one) => one[part].includes(','));
    if (wrong) return { kind: `${wrong.at}.${part}`, message: 'COMMA_BETWEEN_LANGUAGES' };
  }
  const recipients = all.flatMap((one) =>
    (['to', 'cc', 'bcc'] as const).map((part) => ({ ...one[part], kind: `${one.at}.${part}` })),
  );
  // An empty address field is a fault only where the ticked keys call for typed addresses; spaces
  // count as empty.
  const missing = recipients.find(({ keys: ticked, typed }) => takesTyped(ticked) && !typed.trim());
  if (missing) return { kind: missing.kind, message: 'OTHER_RECIPIENTS_MISSING' };
  const wrong = recipients.filter((one) => wrongAddresses(one).length);
  const names = wrong.flatMap(wrongAddresses).join(', ');
  // Names the wrong addresses of all fields but points to the first such field. Without any,
  // `wrong[0]` is undefined, and so is the result.
  return wrong[0] && { kind: wrong[0].kind, message: say('NO_ADDRESS', { names }) };
}
