import type { AppSessionObject } from '#core/app-session-object';
import { decryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import type { UserRecord } from '#protocol/sign-in/user-record';

/**
 * Whether the user came by single sign-on. The session then contains a secret, but not his
 * password.
 */
export function cameBySignOn(session: AppSessionObject): boolean {
  const secret = session.text(enAppSession.UserPassWord);
  const user = JSON.parse(session.text(enAppSession.currentUser) || '{}') as Partial<UserRecord>;
  if (!user.userSSOKey) return false;
  if (secret === user.userSSOKey) return true;
  try {
    const key = payloadKey(session.text(enAppSession.apiSecretKey));
    return secret === decryptWithKey(user.userSSOKey, key);
  } catch {
    return false; // the secret wasn't encrypted
  }
}
