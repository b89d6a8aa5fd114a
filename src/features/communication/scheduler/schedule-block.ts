import { packTexts } from '#protocol/communication/packed-texts';
import type { TextLanguage } from '../language-texts/language-texts';
import type { ModeParts } from '../mail-templates/template-values';
import { nobody, type Recipients, writeRecipients } from '../texts/recipients';

/**
 * The modes that can be scheduled, with their names. The keys are the beginnings of the records'
 * members.
 */
export const modeNames = { email: 'EMAIL', sms: 'SMS', pushNotif: 'PUSH NOTIFICATIONS' } as const;
export const scheduleModes = ['email', 'sms', 'pushNotif'] as const;
export type ScheduleMode = (typeof scheduleModes)[number];

/** A mode of the tenant. */
export interface OfferedMode extends ModeParts {
  readonly mode: ScheduleMode;
  readonly code: string;
}

/** The text in one mode and language. */
export interface ModeText {
  readonly body: string;
  readonly subject: string;
  readonly signature: string;
  readonly attachment: string;
  readonly to: Recipients;
  readonly cc: Recipients;
  readonly bcc: Recipients;
  /** Codes of the keys in the text. */
  readonly keys: readonly string[];
}
export type ScheduleText = Readonly<Record<ScheduleMode, ModeText>>;

/** Texts that belong together, for all modes and languages. */
export interface BlockValues {
  readonly isMultilingual: boolean;
  readonly modes: Readonly<Record<ScheduleMode, boolean>>;
  /** The texts by language. Only the first one is filled in unless there are several languages. */
  readonly texts: ScheduleText[];
  readonly isSaved: boolean;
  /** The name under which it is saved as a template. */
  readonly name: string;
}

const noText: ModeText = {
  body: '',
  subject: '',
  signature: '',
  attachment: '',
  to: nobody,
  cc: nobody,
  bcc: nobody,
  keys: [],
};

export function blankBlock(
  languages: readonly TextLanguage[],
  isMultilingual = false,
): BlockValues {
  return {
    isMultilingual,
    modes: { email: false, sms: false, pushNotif: false },
    texts: (isMultilingual ? languages : languages.slice(0, 1)).map(() => ({
      email: noText,
      sms: noText,
      pushNotif: noText,
    })),
    isSaved: false,
    name: '',
  };
}

/** All texts of a block that aren't empty. */
export function writtenIn({ texts }: BlockValues): readonly string[] {
  return texts.flatMap((text) =>
    Object.values(text).flatMap(({ body, subject }: ModeText) => [body, subject]),
  );
}

/** The signatures chosen in a block, each with its place in the texts. */
export function signaturesIn({ modes, texts }: BlockValues, offered: readonly OfferedMode[]) {
  const chosen = offered.filter(({ hasSignature, mode }) => hasSignature && modes[mode]);
  return texts.flatMap((text, at) =>
    chosen
      .map(({ mode }) => ({ id: text[mode].signature, place: `${at}.${mode}.signature` }))
      .filter(({ id }) => id),
  );
}

/** The lists for the choices in a block. */
export interface BlockLists {
  readonly languages: readonly TextLanguage[];
  readonly modes: readonly OfferedMode[];
  /** The words for recipients on offer. */
  readonly words: readonly string[];
  readonly keys: readonly { readonly id: string }[];
}

/** The recipients as records have them. They have no commas, since these separate languages. */
export function recipientText(recipients: Recipients, words: readonly string[]): string {
  const keys = words.filter((word) => recipients.keys.includes(word));
  return writeRecipients({ ...recipients, keys }, '|');
}

/**
 * A block as records have it: each member has the texts of all languages in one. A mode that isn't
 * chosen goes without its keys and recipients of copies.
 */
export function foldBlock(
  block: BlockValues,
  { keys: offeredKeys, languages, modes, words }: BlockLists,
): Record<string, string | boolean> {
  const chosen = modes.filter(({ mode }) => block.modes[mode]);
  const unused = { cc: nobody, bcc: nobody, keys: [] };
  const textsOf = (mode: ScheduleMode) =>
    block.texts.map((text) => ({ ...text[mode], ...(!block.modes[mode] && unused) }));
  const fields = (['email', 'pushNotif', 'sms'] as const).flatMap((mode) => {
    const texts = textsOf(mode);
    const list = (read: (text: ModeText) => string) => texts.map(read).join();
    return [
      [`${mode}Body`, packTexts(texts.map(({ body }) => body))],
      [`${mode}bcc`, list(({ bcc }) => recipientText(bcc, words))],
      [`${mode}cc`, list(({ cc }) => recipientText(cc, words))],
      [`${mode}signature_Identifier`, list(({ signature }) => signature)],
      [`${mode}static_Attachment`, list(({ attachment }) => attachment)],
      [`${mode}subject`, packTexts(texts.map(({ subject }) => subject))],
      [`${mode}to`, list(({ to }) => recipientText(to, words))],
    ];
  });
  const keyCodes = (['email', 'pushNotif', 'sms'] as const).map((mode) => [
    `${mode}customTemplate_Keys_Codes`,
    textsOf(mode)
      .flatMap(({ keys }) => offeredKeys.flatMap(({ id }) => (keys.includes(id) ? id : [])))
      .join(),
  ]);
  return {
    language_ID: languages
      .slice(0, block.texts.length)
      .map(({ id }) => id)
      .join(),
    mode_code: chosen.map(({ code }) => code).join(),
    isMultilingual: block.isMultilingual,
    ...(Object.fromEntries(fields) as Record<string, string>),
    modes: chosen.map(({ mode }) => modeNames[mode]).join(),
    ...(Object.fromEntries(keyCodes) as Record<string, string>),
  };
}
