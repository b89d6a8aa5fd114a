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

/** A service that people sign in to with their password. */
export interface PasswordKeeper {
  /** The tenant's own service; the other one is the learning service. */
  readonly isOwn?: boolean;
  /** Ends with "" once the new one holds, else with what the user reads. */
  readonly change: (present: string, fresh: string) => Promise<string>;
  readonly accepts: (password: string) => Promise<boolean>;
  /** Tells the session which one holds now. */
  readonly follow?: (password: string) => void;
}

/** A password that two services know: it changes in both or in neither. */
export class SharedPassword {
  private readonly storage = inject(EncryptedStorage);
  /** What each of them knows, while one could neither follow the other nor lead it back. */
  private parted: readonly [string, string] | undefined;
  /** Those whose answer got lost. */
  private readonly unsure = new Set<PasswordKeeper>();

  /**
   * The first keeper hears of a change before the second. `isOwner` says that the password is that
   * of the signed-in user: then the page still knows what is missing when he comes back to it.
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
   * Whether one of the services has this password; undefined unless a change went half through. Then
   * another try sends only what is missing, whichever of the two was typed as the present one.
   */
  knows(password: string): boolean | undefined {
    return this.parted?.includes(password);
  }

  /** Ends with "" once both know the new one, else with what the user reads. */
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

  /** Kept with the tenant's own service first, which isn't first on every page. */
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

  /** A change may have been made though its answer got lost: whoever may come in knows. */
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

/** The tenant's own service, which knows the user by this name. */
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
      // Whoever it doesn't know signs in to the learning service alone.
      return (await signIn(present).catch(String)) === 'USERDOESNOTEXISTS' ? '' : unknown();
    },
  };
}

/** Whether the learning service lets somebody in. */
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
        // The request was signed with the password of before, which holds no more.
        if ((Object(error) as { readonly status?: number }).status === 401) return true;
        throw error;
      },
    );
  };
}
