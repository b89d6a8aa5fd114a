import { clearStorage } from '#core/clear-storage';
import { enAppSession } from '#protocol/session-keys';

/**
 * Removes what the browser has stored about the previous user. The language is kept, and so is the
 * link from a mail that is to be opened after the sign-in.
 */
export function forgetLastUser(): void {
  const language = String(enAppSession.defaultLanguage);
  clearStorage({ keep: [language, 'deeplinkReturnURL', 'deeplinkID'] });
}
