import { clearStorage } from '#core/clear-storage';
import { enAppSession } from '#protocol/session-keys';

/**
 * Whoever used this browser before is gone. As after a sign-out the language stays, and so does a
 * link from a mail that waits for this sign-in.
 */
export function forgetLastUser(): void {
  const language = String(enAppSession.defaultLanguage);
  clearStorage({ keep: [language, 'deeplinkReturnURL', 'deeplinkID'] });
}
