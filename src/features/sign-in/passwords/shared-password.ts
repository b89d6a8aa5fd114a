import { inject } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { askBeforeLoss } from '#core/leaving';
import { LoginService } from '#core/login.service';
import type { PageVisit } from '#core/open-page';
import { hopelessIn, isUnanswered } from '#core/refusal';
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

/** The password that a service has. */
interface Held {
  password: string;
  /** A newer one, if the reply to that change was lost: the service has one of the two. */
  tried?: string;
}

/** Changes a password that is stored by two services: in both, or in neither. */
export class SharedPassword {
  private readonly storage = inject(EncryptedStorage);
  /** What the keepers have, until that is certainly the same. */
  private parted: readonly [Held, Held] | undefined;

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
    if (this.parted) inject(AlertService).error('PASSWORD_UNSURE');
    askBeforeLoss(() => this.parted !== undefined);
  }

  /**
   * Whether one of the services has this password. Undefined if no change is half-finished. After
   * one, the user may type either as his present password.
   */
  knows(password: string): boolean | undefined {
    return this.parted?.some((held) => [held.password, held.tried].includes(password));
  }

  /** Changes the password at both. Returns "" or the error message. */
  async change(present: string, fresh: string): Promise<string> {
    const isLate = this.parted !== undefined;
    this.parted ??= [{ password: present }, { password: present }];
    const [first, second] = this.parted;
    let fault = await this.tell(0, first, fresh, isLate);
    if (!fault) {
      fault = await this.tell(1, second, fresh, isLate);
      // A service that doesn't answer is probably down, and still has the old password.
      if (fault) await this.tell(0, first, second.password);
    }
    const isWhole = first.password === second.password && !first.tried && !second.tried;
    if (isWhole) this.parted = undefined;
    this.keep();
    return isWhole || fault === 'NO_ANSWER_CAME' ? fault : 'PASSWORD_UNSURE';
  }

  /**
   * The reply to a change at the learning service alone. If it was lost and the password has changed
   * all the same, the user's requests would still be signed with the old one.
   */
  alone<Reply>(reply: Promise<Reply>, fresh: string, done: Reply): Promise<Reply> {
    const keeper = this.keepers.find(({ isOwn }) => !isOwn);
    return replyOr(done, reply, async () => {
      const isTaken = Boolean(await keeper?.accepts(fresh));
      if (isTaken) keeper?.follow?.(fresh);
      return isTaken;
    });
  }

  private keep(): void {
    if (!this.isOwner) return;
    if (this.parted) this.storage.set('partedPassword', JSON.stringify(this.ordered(this.parted)));
    else this.storage.remove('partedPassword');
  }

  private readKept(): readonly [Held, Held] | undefined {
    const kept = this.storage.read('partedPassword');
    return kept ? this.ordered(JSON.parse(String(kept)) as [Held, Held]) : undefined;
  }

  /**
   * The stored pair starts with the tenant's own service. On some pages it is the second keeper.
   */
  private ordered([one, other]: readonly [Held, Held]): readonly [Held, Held] {
    return this.keepers[0].isOwn ? [one, other] : [other, one];
  }

  /** Changes the password at one service. If `isLate` is true, it may have the new one already. */
  private async tell(place: 0 | 1, held: Held, fresh: string, isLate = false): Promise<string> {
    const keeper = this.keepers[place];
    try {
      await this.settle(keeper, held);
      if (isLate && held.password === fresh) return '';
      held.tried = fresh;
      const fault = await keeper.change(held.password, fresh).catch((error: unknown) => {
        this.page.report(error, 'changePassword');
        return hopelessIn(error); // undefined if the reply was lost
      });
      if (fault) {
        delete held.tried;
        return fault;
      }
      await this.settle(keeper, held, fault === '');
      return held.password === fresh ? '' : 'PASSWORD_UNCHANGED';
    } catch (error) {
      this.page.report(error, 'changePassword');
      return 'NO_ANSWER_CAME';
    }
  }

  /** Finds out by a sign-in, unless it is known, whether the service has taken a new password. */
  private async settle(keeper: PasswordKeeper, held: Held, isTaken?: boolean): Promise<void> {
    const { tried } = held;
    if (tried === undefined) return;
    if (isTaken || (await keeper.accepts(tried))) {
      held.password = tried;
      keeper.follow?.(tried);
    }
    delete held.tried;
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

/** The reply to a new password. If that was lost, a sign-in tells whether the change is `done`. */
export async function replyOr<Reply>(
  done: Reply,
  reply: Promise<Reply>,
  isTaken: () => Promise<boolean>,
): Promise<Reply> {
  try {
    return await reply;
  } catch (error) {
    if (isUnanswered(error) && (await isTaken().catch(() => false))) return done;
    throw error;
  }
}

/** Checks whether the learning service accepts a password. */
export function injectSignInCheck(name: () => string): PasswordKeeper['accepts'] {
  const loginService = inject(LoginService);
  const session = inject(AppSessionObject);
  return async (password) => {
    const isAdvanced = session.readSettings('rbtAPIRequestMode').rbtAPIRequestMode === 'Advance';
    const domainID = session.text(enAppSession.domainID);
    const reply = loginService.login(name(), password, domainID, 'false', isAdvanced);
    return replyText(await answerOf(reply)) === welcome;
  };
}

/**
 * Called when somebody has a new password. If it isn't the signed-in user's own, the sign-in must
 * not fill in the old one, or the name of whoever was here before.
 */
export function injectFollow(): (password: string, name: string, isOwn: boolean) => void {
  const loginService = inject(LoginService);
  const session = inject(AppSessionObject);
  const storage = inject(EncryptedStorage);
  return (password, name, isOwn) => {
    if (isOwn) {
      loginService.keepPassword(password);
      return;
    }
    storage.set(enAppSession.PassWord, '');
    const isOthers = session.text(enAppSession.username).toLowerCase() !== name.toLowerCase();
    if (isOthers && !session.isSignedIn()) storage.set(enAppSession.username, '');
  };
}
