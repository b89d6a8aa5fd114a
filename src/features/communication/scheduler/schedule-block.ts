import { packTexts } from '#protocol/communication/packed-texts';
import type { TextLanguage } from '#ui/language-texts/language-texts';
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

/** A block as records have it: all languages of a field in one text. */
export function foldBlock(
  block: BlockValues,
  languages: readonly TextLanguage[],
  offered: readonly OfferedMode[],
): Record<string, string | boolean> {
  const chosen = offered.filter(({ mode }) => block.modes[mode]);
  const fields = scheduleModes.flatMap((mode) => {
    const texts = block.texts.map((text) => text[mode]);
    const list = (read: (text: ModeText) => string) => texts.map(read).join();
    return [
      [`${mode}Body`, packTexts(texts.map(({ body }) => body))],
      [`${mode}subject`, packTexts(texts.map(({ subject }) => subject))],
      [`${mode}signature_Identifier`, list(({ signature }) => signature)],
      [`${mode}static_Attachment`, list(({ attachment }) => attachment)],
      // A comma would be the next language.
      ...(['to', 'cc', 'bcc'] as const).map((field) => [
        `${mode}${field}`,
        list((text) => writeRecipients(text[field], '|')),
      ]),
      [`${mode}customTemplate_Keys_Codes`, texts.flatMap(({ keys }) => keys).join()],
    ];
  });
  return {
    ...(Object.fromEntries(fields) as Record<string, string>),
    language_ID: languages
      .slice(0, block.texts.length)
      .map(({ id }) => id)
      .join(),
    isMultilingual: block.isMultilingual,
    modes: chosen.map(({ mode }) => modeNames[mode]).join(),
    mode_code: chosen.map(({ code }) => code).join(),
  };
}
