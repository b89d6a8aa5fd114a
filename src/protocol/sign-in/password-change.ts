import { encryptWithKey } from '#protocol/signing/encryption';
import type { ChangePasswordRequest } from '#protocol/sign-in/paths';

/** The request as it travels: who somebody is and both passwords encrypted, what is empty not. */
export function sealedChange(request: ChangePasswordRequest, key: string): ChangePasswordRequest {
  const sealed = (text: string) => text && encryptWithKey(text, key);
  return {
    ...request,
    OldPassword: sealed(request.OldPassword),
    NewPassword: sealed(request.NewPassword),
    UserCode: sealed(request.UserCode),
    userEmail: sealed(request.userEmail),
  };
}
