/*
 * Turns the tenant's settings, stored as texts and ticked values, into the flags and texts that
 * header and account menu work with. The result is a snapshot that follows no later change, so
 * HeaderNavComponent reads it again when the page's address changes.
 */
import type { AppSessionObject } from '#core/app-session-object';
import { enAppSession } from '#protocol/session-keys';

/** What the tenant's settings let the header offer. */
export interface HeaderSettings {
  readonly title: string;
  readonly hasManual: boolean;
  /**
   * A name that ends in zip is turned to pdf: guide.zip becomes guide.pdf. Empty if no file is
   * named.
   */
  readonly manual: string;
  readonly hasSupport: boolean;
  readonly hasContact: boolean;
  readonly hasScreenshots: boolean;
  readonly hasDownloads: boolean;
  /**
   * False only if the session's flag and the tenant's setting both hide it; one alone isn't
   * enough.
   */
  readonly hasProfile: boolean;
  /**
   * Always in this order, however the tenant's values are ordered.
   */
  readonly asksForFeedback: readonly ('ELEARN' | 'TRAINING')[];
  readonly isAdvanceAdmin: boolean;
  readonly isOldAdmin: boolean;
}

export function readHeaderSettings(session: AppSessionObject): HeaderSettings {
  const texts = session.readSettings(
    'txtProjectTitle',
    'brUserHelpFile',
    'rbtIsContachUs',
    'rbtTakeScreenshots',
    'rbtShowManageDownload',
    'txtHideProfileForSSO',
  );
  // Case doesn't matter, but anything else, an empty text included, means no.
  const isYes = (text: string) => text.toLowerCase() === 'yes';
  const views = session.tickedValues('chkAdminViewTemplate');
  // Exactly two ticked views both count. With any other number the first alone does, and with none
  // both flags are false.
  const admin = views.length === 2 ? views : views.slice(0, 1);
  const feedback = session.tickedValues('chkFeedBack');
  return {
    title: texts.txtProjectTitle,
    hasManual: session.tickedValues('chkUsermanual').includes('USER SIDE'),
    manual: texts.brUserHelpFile.replaceAll('zip', 'pdf'),
    hasSupport: session.tickedValues('chkModules').includes('IMS'),
    hasContact: isYes(texts.rbtIsContachUs),
    hasScreenshots: isYes(texts.rbtTakeScreenshots),
    hasDownloads: isYes(texts.rbtShowManageDownload),
    hasProfile: !(session.flag(enAppSession.hideProfile) && isYes(texts.txtHideProfileForSSO)),
    asksForFeedback: (['ELEARN', 'TRAINING'] as const).filter((kind) => feedback.includes(kind)),
    isAdvanceAdmin: admin.includes('ADVANCE ADMIN VIEW'),
    isOldAdmin: admin.includes('OLD ADMIN VIEW'),
  };
}
