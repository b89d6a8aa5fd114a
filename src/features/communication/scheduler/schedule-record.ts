import type { Visitor } from '#core/visitor';
import { other, type Recipients, takesTyped, writeRecipients } from '../texts/recipients';
import {
  blankBlock,
  type BlockLists,
  type BlockValues,
  foldBlock,
  recipientText,
} from './schedule-block';

/** The days from which a reminder is counted. */
export const refrencePointKeys = ['Assignment Date', 'Due Date', 'Expiry Date'] as const;

/** A reminder: its distance from a day, its recipients, and its text. */
export interface PointValues {
  readonly noOfDays: string;
  readonly refPoint: string;
  readonly to: Recipients;
  readonly cc: Recipients;
  readonly bcc: Recipients;
  /** Whether it has a text of its own. */
  readonly hasOwnText: boolean;
}

export interface ScheduleValues {
  /** 1 to send a mail at the assignment, 2 to send none. */
  readonly assignComm: number;
  /** 1 for no reminders, 3 for reminders by reference points. */
  readonly remEscComm: number;
  /** Whether reminders have the same text as the mail at the assignment. */
  readonly isSameTemplate: boolean;
  readonly main: BlockValues;
  readonly reminder: BlockValues;
  readonly own: BlockValues;
  readonly points: PointValues[];
}

/** The event to which all schedules belong. */
const scheduleEvent = 'E7725AE8-D356-4BEA-A615-00B3A54ED595';

/** A random GUID. `crypto.randomUUID` isn't available on pages without https. */
export function generateCustomTemplateID(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const digits = [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-').toUpperCase();
}

/** Whether an identifier is such a GUID, and no name that somebody has given. */
export const isGenerated = (identifier: string): boolean => /^[\dA-F-]{36}$/i.test(identifier);

/** The blocks of texts that the schedule needs. */
export function neededBlocks({ assignComm, isSameTemplate, points, remEscComm }: ScheduleValues) {
  const reminds = remEscComm === 3;
  return {
    main: assignComm === 1 || (reminds && isSameTemplate),
    reminder: reminds && !isSameTemplate,
    own: reminds && points.some(({ hasOwnText }) => hasOwnText),
  };
}

export function scheduleRecord(
  values: ScheduleValues,
  visitor: Visitor,
  lists: BlockLists,
): object {
  const needed = neededBlocks(values);
  /** Blocks that it doesn't need are sent empty, with as many languages as they had. */
  const offered = { main: true, reminder: values.remEscComm === 3, own: false };
  const written = (name: 'main' | 'reminder' | 'own') => {
    const empty = blankBlock(offered[name] ? lists.languages : []);
    const block = needed[name] ? values[name] : empty;
    const isNamed = needed[name] && name !== 'reminder';
    const ownName = block.isSaved ? block.name.trim() : generateCustomTemplateID();
    return {
      isTempSaved: isNamed && block.isSaved,
      custTempName: isNamed ? ownName : '',
      ...foldBlock(block, lists),
    };
  };
  const inBlock = (name: 'reminder' | 'own') => ({
    isSameTemplate: name === 'own' || values.isSameTemplate,
    emailModeSel: needed[name] && values[name].modes.email,
    smsModeSel: needed[name] && values[name].modes.sms,
    pushNotifModeSel: needed[name] && values[name].modes.pushNotif,
    language_ID: '',
    templateCode: '',
    identifier: '',
    mode_code: '',
    active_Flag: true,
    isMultilingual: false,
    ...written(name),
  });
  const modalTempBlock = inBlock('own');
  const points = values.remEscComm === 3 ? values.points : [];
  return {
    refDomainID: visitor.domainID,
    refUserID: visitor.id,
    language_ID: '',
    domainName: '',
    templateCode: '',
    assignComm: values.assignComm,
    remEscComm: values.remEscComm,
    activity: false,
    signatureCode: '',
    extras: '',
    isActive: true,
    isDeleted: false,
    event_Codes: scheduleEvent,
    template_Keys_Codes: '',
    identifier: generateCustomTemplateID(),
    mode_code: '',
    active_Flag: true,
    isMultilingual: false,
    flag: 'INSERT',
    ...written('main'),
    remEscblock: inBlock('reminder'),
    modalTempBlock,
    refrencePointsArray: points.map((point) =>
      pointRecord(point, lists.words, modalTempBlock.custTempName),
    ),
  };
}

/** The record of a reminder. Words for recipients and typed addresses are separate members. */
function pointRecord(point: PointValues, words: readonly string[], ownText: string): object {
  const known = ({ keys }: Recipients) => recipientText({ keys, typed: '' }, words);
  const typed = ({ keys, typed: text }: Recipients) =>
    writeRecipients({ keys: takesTyped(keys) ? [other] : [], typed: text }, '|');
  const ticked = ({ keys }: Recipients) =>
    words.map((Value) => ({ Value, checked: keys.includes(Value) }));
  const { bcc, cc, hasOwnText, noOfDays, refPoint, to } = point;
  return {
    noOfDays: Number(noOfDays),
    refPoint,
    recipTo: known(to),
    recipCc: known(cc),
    recipBcc: known(bcc),
    recipToValue: typed(to),
    recipCcValue: typed(cc),
    recipBccValue: typed(bcc),
    tempCCVisible: takesTyped(cc.keys),
    tempBCCVisible: takesTyped(bcc.keys),
    tempCCVal: typed(cc),
    tempBCCVal: typed(bcc),
    ccArray: ticked(cc),
    bccArray: ticked(bcc),
    custTempCode: hasOwnText ? ownText : '',
  };
}
