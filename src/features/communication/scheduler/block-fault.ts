import type { Say } from '#core/say';
import type { TextLanguage } from '../language-texts/language-texts';
import { unknownKeys } from '../template-keys/keys-in-text';
import { textFault } from '../texts/check-texts';
import { takesTyped, wrongAddresses } from '../texts/recipients';
import type { BlockValues, OfferedMode } from './schedule-block';

/** The error about keys that nobody has defined; each as often as it stands there. */
export function subjectFault(subjects: readonly string[], keys: readonly string[]): string {
  const unknown = subjects.flatMap((subject) => unknownKeys(subject, keys));
  return unknown.length ? `Key ${unknown.join()} used in Subject field does not exists` : '';
}

/** What keeps a block's texts from being sent. */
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
): { kind: string; message: string } | undefined {
  const chosen = offered.filter(({ mode }) => block.modes[mode]);
  const texts = block.texts.map((text) => chosen.map((one) => ({ ...one, ...text[one.mode] })));
  const fault = textFault(
    texts.map((own) => ({
      needed: own.flatMap(({ body, hasSubject, subject }) =>
        hasSubject ? [body, subject] : [body],
      ),
    })),
    languages,
    say,
  );
  if (fault) return fault;
  const all = texts.flat();
  const unknown = subjectFault(
    all.filter(({ hasSubject }) => hasSubject).map(({ subject }) => subject),
    keys,
  );
  if (unknown) return { kind: 'keys', message: unknown };
  // Languages are told apart by commas here.
  if (all.some(({ attachment, signature }) => `${attachment}${signature}`.includes(','))) {
    return { kind: 'comma', message: 'COMMA_BETWEEN_LANGUAGES' };
  }
  const recipients = all.flatMap(({ bcc, cc, to }) => [to, cc, bcc]);
  if (recipients.some(({ keys: ticked, typed }) => takesTyped(ticked) && !typed.trim())) {
    return { kind: 'address', message: 'OTHER_RECIPIENTS_MISSING' };
  }
  const names = recipients.flatMap(wrongAddresses).join(', ');
  return names ? { kind: 'address', message: say('NO_ADDRESS', { names }) } : undefined;
}
