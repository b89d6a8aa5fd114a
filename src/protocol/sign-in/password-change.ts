import { encryptWithKey } from '#protocol/signing/encryption';
import type { ChangePasswordRequest } from '#protocol/sign-in/paths';

/** The request with encrypted passwords and, if it names the user, his encrypted code. */
export function sealedChange(request: ChangePasswordRequest, key: string): ChangePasswordRequest {
  const sealed = (text: string) => encryptWithKey(text, key);
  return {
    ...request,
    OldPassword: sealed(request.OldPassword),
    NewPassword: sealed(request.NewPassword),
    UserCode: request.UserCode && sealed(request.UserCode),
    userEmail: request.userEmail && sealed(request.userEmail),
  };
}
