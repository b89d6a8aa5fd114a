import { packTexts } from '#protocol/communication/packed-texts';
import type { TextLanguage } from '../language-texts/language-texts';
import type { ModeParts } from '../mail-templates/template-values';
import { nobody, type Recipients, writeRecipients } from '../texts/recipients';

/** The modes that can be scheduled, by the beginnings of their fields, with their names. */
export const modeNames = { email: 'EMAIL', sms: 'SMS', pushNotif: 'PUSH NOTIFICATIONS' } as const;
export const scheduleModes = ['email', 'sms', 'pushNotif'] as const;
export type ScheduleMode = (typeof scheduleModes)[number];

/** A mode as the tenant keeps it. */
export interface OfferedMode extends ModeParts {
  readonly mode: ScheduleMode;
  readonly code: string;
}

/** What goes out in one mode and language. */
export interface ModeText {
  readonly body: string;
  readonly subject: string;
  readonly signature: string;
  readonly attachment: string;
  readonly to: Recipients;
  readonly cc: Recipients;
  readonly bcc: Recipients;
  /** Codes of the keys in the body. */
  readonly keys: readonly string[];
}
export type ScheduleText = Readonly<Record<ScheduleMode, ModeText>>;

/** Texts that are written together. */
export interface BlockValues {
  readonly isMultilingual: boolean;
  readonly modes: Readonly<Record<ScheduleMode, boolean>>;
  /** One a language; only the first has one unless it is multilingual. */
  readonly texts: ScheduleText[];
  readonly isSaved: boolean;
  /** The name that it is saved under. */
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

/** What somebody has written in a block. */
export function writtenIn({ texts }: BlockValues): readonly string[] {
  return texts.flatMap((text) =>
    Object.values(text).flatMap(({ body, subject }: ModeText) => [body, subject]),
  );
}

/** Takes a mode in or out, which forgets the mode's keys and who gets copies. */
export function chooseMode(block: BlockValues, mode: ScheduleMode, isOn: boolean): BlockValues {
  return {
    ...block,
    modes: { ...block.modes, [mode]: isOn },
    texts: block.texts.map((text) => ({
      ...text,
      [mode]: { ...text[mode], cc: nobody, bcc: nobody, keys: [] },
    })),
  };
}

/** What a block's choices are taken from. */
export interface BlockLists {
  readonly languages: readonly TextLanguage[];
  readonly modes: readonly OfferedMode[];
  /** Who can be chosen as a recipient. */
  readonly words: readonly string[];
  readonly keys: readonly { readonly id: string }[];
}

/** Recipients as records have them: a comma would be the next language. */
export function recipientText(recipients: Recipients, words: readonly string[]): string {
  const keys = words.filter((word) => recipients.keys.includes(word));
  return writeRecipients({ ...recipients, keys }, '|');
}

/** A block as records have it: all languages of a field in one text, choices as the lists have them. */
export function foldBlock(
  block: BlockValues,
  { keys: offeredKeys, languages, modes, words }: BlockLists,
): Record<string, string | boolean> {
  const chosen = modes.filter(({ mode }) => block.modes[mode]);
  const textsOf = (mode: ScheduleMode) => block.texts.map((text) => text[mode]);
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
