/*
 * Converts templates between the stored record and the values of the form, and merges the two when
 * others have saved meanwhile. Records hold codes as comma-separated strings and pack the texts of
 * all languages into one string per member, in the order of language_ID. Reading unpacks these for
 * the languages asked for, and writing packs them again, so texts and languages must stay in the
 * same order. The standard record serves for both kinds, with a conversion at either end for the
 * custom one.
 */
import type { Visitor } from '#core/visitor';
import { packTexts, unpackTexts } from '#protocol/communication/packed-texts';
import type { MasterRow } from '#protocol/communication/records';
import type {
  CustomTemplateDetails,
  CustomTemplateRecord,
  MailTemplateRecord,
} from '#protocol/communication/templates';
import { isOff, isOn } from '#protocol/is-on';
import { idsOverLatest, overLatest } from '#ui/edit-form/over-latest';
import type { TextLanguage } from '../language-texts/language-texts';
import { codesIn } from '../texts/offered-masters';
import { nobody, readRecipients, type Recipients, writeRecipients } from '../texts/recipients';
import { blankTemplate } from '../texts/template-record';

/** The parts of a text in a mode. */
export interface ModeParts {
  readonly hasSubject: boolean;
  readonly hasCopies: boolean;
  readonly hasAttachment: boolean;
  readonly hasSignature: boolean;
  readonly isHtml: boolean;
}

/**
 * Without a row, the mode has none of the optional parts but counts as HTML, since that is the
 * default content type. The body of a template whose mode is unknown is thus not taken for plain
 * text.
 */
export function partsOf(mode: MasterRow | undefined): ModeParts {
  return {
    hasSubject: isOn(mode?.['isSubjectSupported']),
    hasCopies: isOn(mode?.['isCcAndBccSupported']),
    hasAttachment: isOn(mode?.['isAttachmentSupported']),
    hasSignature: isOn(mode?.['isSignatureSupported']),
    isHtml:
      String(mode?.['contentType'] ?? 'HTML')
        .trim()
        .toUpperCase() === 'HTML',
  };
}

export interface LanguageText {
  readonly subject: string;
  readonly body: string;
  readonly attachment: string;
}

/** The values of the form, without the texts. All codes are in capitals. */
export interface TemplateValues {
  readonly identifier: string;
  readonly mode: string;
  readonly events: readonly string[];
  readonly categories: readonly string[];
  readonly keys: readonly string[];
  readonly to: Recipients;
  readonly cc: Recipients;
  readonly bcc: Recipients;
  readonly signature: string;
  readonly isActive: boolean;
  readonly isMajorChange: boolean;
}

/** The members that both kinds of templates have, with the names of the standard kind. */
export function standardRecord(row: CustomTemplateDetails): Partial<MailTemplateRecord> {
  // Recipients and categories have no counterpart here, so readValues finds them empty. There is
  // no active_Flag either, so isSent looks to isActive.
  return {
    templateCode: row.customTemplate_Code,
    event_Codes: row.event_Codes,
    template_Keys_Codes: row.key_Codes,
    mode_Code: row.communicationMode_Code,
    identifier: row.identifier,
    signature_Identifier: row.signature_Identifier,
    subject: row.subject,
    static_Attachment: row.staticAttachement,
    language_ID: row.ref_Language_Id,
    body: row.body,
    isActive: row.isActive,
    isGlobal: row.isGlobal,
    isAttachmentAvailable: row.isAttachmentAvailable,
    isDeleted: row.isDeleted,
    refDomainID: row.ref_Domain_ID,
  };
}

/** Whether the template's mails are sent. Some records have a member of their own for that. */
function isSent(stored: Partial<MailTemplateRecord> | undefined): boolean {
  // The first value that clearly reads as on or off decides, and active_Flag comes before
  // isActive. A flag that is off beside an isActive that is on therefore means that nothing is
  // sent.
  const told = [stored?.active_Flag, stored?.isActive].find((one) => isOn(one) || isOff(one));
  return !isOff(told);
}

export function readValues(
  stored: Partial<MailTemplateRecord> | undefined,
  { hasCopies }: ModeParts,
  words: readonly string[],
): TemplateValues {
  // An undefined template gives the values for a new one. Copies are read as nobody if the mode
  // has none, even if the record still holds some.
  return {
    identifier: stored?.identifier ?? '',
    mode: (stored?.mode_Code ?? '').toUpperCase(),
    events: codesIn(stored?.event_Codes),
    categories: codesIn(stored?.category_Codes),
    keys: codesIn(stored?.template_Keys_Codes),
    to: readRecipients(stored?.to ?? '', words),
    cc: hasCopies ? readRecipients(stored?.cc ?? '', words) : nobody,
    bcc: hasCopies ? readRecipients(stored?.bcc ?? '', words) : nobody,
    signature: stored?.signature_Identifier ?? '',
    isActive: isSent(stored),
    isMajorChange: isOn(stored?.isMajorChange),
  };
}

/** Another mode empties the recipients. */
const modeParts = ['mode', 'to', 'cc', 'bcc'] as const;

/**
 * What a save sends of a template that colleagues may have changed since it was opened. `words` are
 * the recipients on offer.
 */
export function templateOverLatest(
  entered: TemplateValues,
  opened: TemplateValues,
  latest: TemplateValues,
  words: readonly string[],
): TemplateValues {
  // Puts lists and recipients into strings, as idsOverLatest compares and joins them in that form.
  const joined = ({ bcc, categories, cc, events, keys, to }: TemplateValues) => ({
    ...{ categories: categories.join(), events: events.join(), keys: keys.join() },
    ...{ to: writeRecipients(to), cc: writeRecipients(cc), bcc: writeRecipients(bcc) },
  });
  const [own, before, now] = [joined(entered), joined(opened), joined(latest)];
  // With A opened, A,B entered and A,C stored by now, this gives A,C,B: the colleague's addition
  // first and then the user's own.
  const codes = (name: 'categories' | 'events' | 'keys') =>
    codesIn(idsOverLatest(name, own, before, now));
  const recipients = (name: 'bcc' | 'cc' | 'to') => {
    const text = idsOverLatest(name, own, before, now);
    // If the merge leaves the entered recipients as they are, they are used directly and need not
    // be read from text again.
    return text === own[name] ? entered[name] : readRecipients(text, words);
  };
  // Recipients are joined only if the mode is the same in all three states. Otherwise those of two
  // modes could get mixed, so overLatest settles them together with the mode as one group.
  const isOneMode = [opened, latest].every(({ mode }) => mode === entered.mode);
  // The order matters: overLatest settles every member first, and the joined lists then replace
  // its choice.
  return {
    ...overLatest(entered, opened, latest, modeParts),
    ...{ categories: codes('categories'), events: codes('events'), keys: codes('keys') },
    ...(isOneMode && { to: recipients('to'), cc: recipients('cc'), bcc: recipients('bcc') }),
  };
}

/** The template's texts in these languages. Others are left out. */
export function readTexts(
  stored: Partial<MailTemplateRecord> | undefined,
  languages: readonly TextLanguage[],
): LanguageText[] {
  // The packed string can only be taken apart with the record's own language_ID, which tells the
  // language of each text.
  const texts = (packed = '') => unpackTexts(stored?.language_ID ?? '', packed);
  const subjects = texts(stored?.subject);
  const bodies = texts(stored?.body);
  const attachments = texts(stored?.static_Attachment);
  // Gives exactly one text per language, in the given order, and blank strings where the record
  // has none. Callers rely on this to match texts by index.
  return languages.map(({ id }) => ({
    subject: subjects.get(Number(id)) ?? '',
    body: bodies.get(Number(id)) ?? '',
    attachment: attachments.get(Number(id)) ?? '',
  }));
}

/** Languages that colleagues have written texts in since the form was opened, which lacks them. */
export function addedLanguages(
  listed: readonly TextLanguage[],
  opened: Partial<MailTemplateRecord> | undefined,
  latest: Partial<MailTemplateRecord> | undefined,
): TextLanguage[] {
  // Splitting an empty string gives one empty id, which the filter removes.
  const idsIn = (stored: typeof latest) => (stored?.language_ID ?? '').split(',').filter(Boolean);
  // Texts for all tenants have languages of their own.
  const isOneKind = isOn(opened?.isGlobal) === isOn(latest?.isGlobal);
  // A language that was there on opening but is not listed is not counted as added. With 1 and 2
  // listed, 1,2,5 opened and 1,2,5,7 stored by now, only 7 is new. If the scope has changed
  // meanwhile, the opened ids say nothing about the new ones, so all that are not listed count.
  const known = new Set([
    ...(isOneKind ? idsIn(opened) : []),
    ...listed.map(({ id }) => String(id)),
  ]);
  // The name stays empty because reading and writing the texts needs only the id.
  return idsIn(latest).flatMap((id) => (known.has(id) ? [] : { id: Number(id), name: '' }));
}

/**
 * What writeTemplate needs for a record. The texts and languages must have the same length and
 * order, and stored should be the latest state, as its other members are sent back.
 */
interface Written {
  readonly stored: Partial<MailTemplateRecord> | undefined;
  readonly values: TemplateValues;
  readonly texts: readonly LanguageText[];
  readonly languages: readonly TextLanguage[];
  readonly parts: ModeParts;
  readonly isGlobal: boolean;
  readonly visitor: Visitor;
}

export function writeTemplate(written: Written): MailTemplateRecord {
  const { isGlobal, languages, parts, stored, texts, values, visitor } = written;
  const { hasAttachment, hasCopies, hasSignature, hasSubject } = parts;
  // Texts that are not wanted are packed as blanks rather than left out, so that there is still
  // one for each entry in language_ID. Two languages without a subject give two blank subjects.
  const pack = (name: keyof LanguageText, isWanted = true) =>
    packTexts(texts.map((text) => (isWanted ? text[name] : '')));
  // The stored record alone decides between creating and updating, so undefined must be passed for
  // new templates only.
  const flag = stored ? 'UPDATE' : 'INSERT';
  // Tells whether sending is still as stored. If active_Flag is off and isActive on, an untouched
  // switch writes both back unchanged, while turning it on sets both to on.
  const isUnswitched = stored !== undefined && values.isActive === isSent(stored);
  // Blank values come first, then the stored record, then the values of the form. Members that the
  // form does not know thus keep what is stored, and parts that the mode lacks are emptied
  // explicitly.
  return {
    ...blankTemplate(visitor),
    ...stored,
    refDomainID: visitor.domainID,
    refUserID: visitor.id,
    module_Codes: '',
    event_Codes: values.events.join(),
    category_Codes: values.categories.join(),
    template_Keys_Codes: values.keys.join(),
    mode_Code: values.mode,
    identifier: values.identifier,
    to: writeRecipients(values.to),
    cc: hasCopies ? writeRecipients(values.cc) : '',
    bcc: hasCopies ? writeRecipients(values.bcc) : '',
    signature_Identifier: hasSignature ? values.signature : '',
    subject: pack('subject', hasSubject),
    static_Attachment: hasAttachment ? pack('attachment') : '',
    language_ID: languages.map(({ id }) => id).join(),
    body: pack('body'),
    isActive: isUnswitched ? !isOff(stored.isActive) : values.isActive,
    active_Flag: values.isActive,
    isGlobal,
    isMajorChange: values.isMajorChange,
    isAttachmentAvailable: hasAttachment && texts.some(({ attachment }) => attachment.trim()),
    flag,
  };
}

/** The record of a template without recipients and categories. */
export function customRecord(record: MailTemplateRecord): CustomTemplateRecord {
  // Members are picked one by one, so recipients, categories and active_Flag are left behind. The
  // codes of the template and its keys go by other names here than in the standard record, and
  // also than in the details that standardRecord reads.
  return {
    customTemplateCode: record.templateCode,
    custom_Template_Keys_Codes: record.template_Keys_Codes,
    refDomainID: record.refDomainID,
    refUserID: record.refUserID,
    language_ID: record.language_ID,
    extras: record.extras,
    isActive: record.isActive,
    module_Codes: record.module_Codes,
    event_Codes: record.event_Codes,
    mode_Code: record.mode_Code,
    identifier: record.identifier,
    signature_Identifier: record.signature_Identifier,
    subject: record.subject,
    static_Attachment: record.static_Attachment,
    body: record.body,
    isSaved: false,
    isGlobal: record.isGlobal,
    isAttachmentAvailable: record.isAttachmentAvailable,
    flag: record.flag,
  };
}
