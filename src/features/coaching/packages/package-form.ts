/*
 * Holds the rules of the package form apart from its component, so that they can be tested without
 * a page. A stored package is turned into form values by readPackage, and packageFaults takes such
 * values and returns what is wrong with them. Numbers are text here, and a kind of service has a
 * flag of its own, which the stored package lacks.
 */
import type { CoachingPackage } from './coaching-packages';

/** The values of the form. Numbers are kept as typed. */
export interface PackageForm {
  readonly packagename: string;
  readonly packagedescription: string;
  readonly activeChatFlag: boolean;
  /**
   * Checked only while its flag is set, as are the numbers of the other kinds.
   */
  readonly chatValidity: string;
  readonly activeAudioFlag: boolean;
  readonly audioValidity: string;
  readonly audioCalls: string;
  readonly activeVideoFlag: boolean;
  readonly videoValidity: string;
  readonly videoCalls: string;
  readonly actualCost: string;
  readonly discountedCost: string;
}

/**
 * Not valid as it stands: chat is ticked with a validity of '0', and name and cost are still to be
 * entered.
 */
export const newPackage: PackageForm = {
  packagename: '',
  packagedescription: '',
  activeChatFlag: true,
  chatValidity: '0',
  activeAudioFlag: false,
  audioValidity: '0',
  audioCalls: '0',
  activeVideoFlag: false,
  videoValidity: '0',
  videoCalls: '0',
  actualCost: '0',
  discountedCost: '0',
};

/**
 * The flags are derived, and one number above 0 is enough: "ONLY VIDEO" has validity 0 and 30
 * calls, so video is ticked.
 */
export function readPackage(row: CoachingPackage): PackageForm {
  return {
    packagename: row.packagename,
    packagedescription: row.packagedescription,
    activeChatFlag: row.chatvalidity > 0,
    chatValidity: String(row.chatvalidity),
    activeAudioFlag: row.audiovalidity > 0 || row.audiocalls > 0,
    audioValidity: String(row.audiovalidity),
    audioCalls: String(row.audiocalls),
    activeVideoFlag: row.videovalidity > 0 || row.videocalls > 0,
    videoValidity: String(row.videovalidity),
    videoCalls: String(row.videocalls),
    actualCost: String(row.cost),
    discountedCost: String(row.discountedcost),
  };
}

/**
 * True if no number is given. Number('') and Number('0') are 0 and other text gives NaN, so all of
 * these count as none, while ('0', '3') doesn't.
 */
const isNone = (...numbers: readonly string[]) => numbers.every((one) => !Number(one));

/** All faults of the form, as text keys by field. */
export function packageFaults(
  form: PackageForm,
): { readonly at: keyof PackageForm; readonly message: string }[] {
  const { activeAudioFlag, activeChatFlag, activeVideoFlag } = form;
  // The order matters, as the editor lists faults in it. If no kind is ticked, the fault is put at
  // the chat flag, since it needs one field to show at. The reduced price has no check.
  const checks: readonly (readonly [boolean, keyof PackageForm, string])[] = [
    [!form.packagename.trim(), 'packagename', 'PLEASEENTERPACKAGENAME'],
    [
      !activeChatFlag && !activeAudioFlag && !activeVideoFlag,
      'activeChatFlag',
      'PLEASESELECTATLEASTCHATAUDIOORVIDEO',
    ],
    [activeChatFlag && isNone(form.chatValidity), 'chatValidity', 'PLEASEENTERCHATVALIDITY'],
    [
      activeAudioFlag && isNone(form.audioValidity, form.audioCalls),
      'audioValidity',
      'PLEASEENTERAUDIOVALIDITYORNOOFAUDIOCALLS',
    ],
    [
      activeVideoFlag && isNone(form.videoValidity, form.videoCalls),
      'videoValidity',
      'PLEASEENTERVIDEOVALIDITYORNOOFAUDIOCALLS',
    ],
    [isNone(form.actualCost), 'actualCost', 'PLEASEENTERACTUALCOST'],
  ];
  // An empty array adds nothing in flatMap, so checks that pass drop out and the rest keep their
  // order.
  return checks.flatMap(([isWrong, at, message]) => (isWrong ? { at, message } : []));
}

/** A name without punctuation and accented letters. */
export const plainName = (text: string) => text.replace(/[^A-Za-z0-9 ]/g, '');
