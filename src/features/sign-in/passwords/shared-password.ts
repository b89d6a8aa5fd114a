import { inject } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { askBeforeLoss } from '#core/leaving';
import { LoginService } from '#core/login.service';
import type { PageVisit } from '#core/open-page';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { answerOf } from '../answer-of';
import { welcome } from '../sign-in-replies';

/** One of the two services that store the user's password. */
export interface PasswordKeeper {
  /** Whether it is the tenant's own service. The other one is the learning service. */
  readonly isOwn?: boolean;
  /** Changes the password. Returns "" or the error message. */
  readonly change: (present: string, fresh: string) => Promise<string>;
  readonly accepts: (password: string) => Promise<boolean>;
  /** Stores the new password in the session. */
  readonly follow?: (password: string) => void;
}

/** Changes a password that is stored by two services: in both, or in neither. */
export class SharedPassword {
  private readonly storage = inject(EncryptedStorage);
  /** The two passwords, if only one service has changed it and that couldn't be undone. */
  private parted: readonly [string, string] | undefined;
  /** The services that didn't reply to a change, which may have been made. */
  private readonly unsure = new Set<PasswordKeeper>();

  /**
   * The password is changed at the first keeper, then at the second. If `isOwner` is true, it is
   * the signed-in user's: a half-finished change is then stored, so that he can finish it later.
   */
  constructor(
    private readonly page: PageVisit,
    private readonly keepers: readonly [PasswordKeeper, PasswordKeeper],
    private readonly isOwner: boolean,
  ) {
    this.parted = isOwner ? this.readKept() : undefined;
    if (this.parted) inject(AlertService).error('PASSWORD_PARTED');
    askBeforeLoss(() => this.parted !== undefined);
  }

  /**
   * Whether one of the services has this password. Undefined if no change is half-finished. After
   * one, the user may type either as his present password.
   */
  knows(password: string): boolean | undefined {
    return this.parted?.includes(password);
  }

  /** Changes the password at both. Returns "" or the error message. */
  async change(present: string, fresh: string): Promise<string> {
    const [first, second] = this.keepers;
    const [atFirst, atSecond] = this.parted ?? [present, present];
    let fault = await this.tell(first, atFirst, fresh);
    if (fault) return this.parted ? 'PASSWORD_PARTED' : fault;
    fault = await this.tell(second, atSecond, fresh);
    const isBack = fault !== '' && !(await this.tell(first, fresh, atSecond));
    this.parted = fault && !isBack ? [fresh, atSecond] : undefined;
    this.keep();
    return this.parted ? 'PASSWORD_PARTED' : fault;
  }

  private keep(): void {
    if (!this.isOwner) return;
    if (this.parted) this.storage.set('partedPassword', JSON.stringify(this.ordered(this.parted)));
    else this.storage.remove('partedPassword');
  }

  private readKept(): readonly [string, string] | undefined {
    const kept = this.storage.read('partedPassword');
    return kept ? this.ordered(JSON.parse(String(kept)) as [string, string]) : undefined;
  }

  /**
   * The stored pair starts with the tenant's own service. On some pages it is the second keeper.
   */
  private ordered([one, other]: readonly [string, string]): readonly [string, string] {
    return this.keepers[0].isOwn ? [one, other] : [other, one];
  }

  private async tell(keeper: PasswordKeeper, present: string, fresh: string): Promise<string> {
    if (this.parted && present === fresh) return '';
    let fault = await keeper.change(present, fresh).catch((error: unknown) => {
      this.page.report(error, 'changePassword');
      this.unsure.add(keeper);
      return 'NO_ANSWER_CAME';
    });
    if (fault && this.unsure.has(keeper)) fault = await this.faultLeft(keeper, fresh, fault);
    if (!fault) keeper.follow?.(fresh);
    return fault;
  }

  /** After a lost reply, checks by a sign-in whether the password was changed. Returns "" if so. */
  private async faultLeft(keeper: PasswordKeeper, fresh: string, fault: string): Promise<string> {
    try {
      const isTaken = await keeper.accepts(fresh);
      this.unsure.delete(keeper);
      if (isTaken) return '';
      return fault === 'NO_ANSWER_CAME' ? 'PASSWORD_UNCHANGED' : fault;
    } catch (error) {
      this.page.report(error, 'changePassword');
      return fault;
    }
  }
}

/**
 * The tenant's own service. `name` is the user's name there, `unknown` the message for a refusal
 * without reason.
 */
export function injectOwnKeeper(name: () => string, unknown: () => string): PasswordKeeper {
  const service = inject(ExternalAuthRelay);
  const signIn = (strPassword: string) =>
    answerOf(service.ask('/LoginAuthentication', { strUserName: name(), strPassword }, 'loose'));
  return {
    isOwn: true,
    accepts: async (password) => (await signIn(password)) === 'true',
    async change(present, fresh) {
      const word = await answerOf(service.changePassword(name(), present, fresh));
      if (word === 'true') return '';
      if (word !== 'false') return word;
      // If the service doesn't know the user, there is nothing to change.
      return (await signIn(present).catch(String)) === 'USERDOESNOTEXISTS' ? '' : unknown();
    },
  };
}

/** Checks whether the learning service accepts a password. */
export function injectSignInCheck(name: () => string): PasswordKeeper['accepts'] {
  const loginService = inject(LoginService);
  const session = inject(AppSessionObject);
  return async (password) => {
    const isAdvanced = session.readSettings('rbtAPIRequestMode').rbtAPIRequestMode === 'Advance';
    const domainID = session.text(enAppSession.domainID);
    const reply = loginService.login(name(), password, domainID, 'false', isAdvanced);
    return answerOf(reply).then(
      (user) => replyText(user) === welcome,
      (error: unknown) => {
        // The request was signed with the old password, which is refused: so the new one is valid.
        if ((Object(error) as { readonly status?: number }).status === 401) return true;
        throw error;
      },
    );
  };
}
