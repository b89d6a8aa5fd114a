import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { LoginService } from '#core/login.service';
import type { PageVisit } from '#core/open-page';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { answerOf } from '../answer-of';
import { welcome } from '../sign-in-replies';

/** A service that people sign in to with their password. */
export interface PasswordKeeper {
  /** Ends with "" once the new one holds, else with what the user reads. */
  readonly change: (present: string, fresh: string) => Promise<string>;
  readonly accepts: (password: string) => Promise<boolean>;
  /** Tells the session which one holds now. */
  readonly follow?: (password: string) => void;
}

/** A password that two services know: it changes in both or in neither. */
export class SharedPassword {
  /** What each of them knows, while one could neither follow the other nor lead it back. */
  private parted: readonly [string, string] | undefined;
  /** Those whose answer got lost. */
  private readonly unsure = new Set<PasswordKeeper>();

  /** The first keeper hears of a change before the second. */
  constructor(
    private readonly page: PageVisit,
    private readonly keepers: readonly [PasswordKeeper, PasswordKeeper],
  ) {}

  /** Then another try sends only what is missing, whatever was typed as the present one. */
  get isParted(): boolean {
    return this.parted !== undefined;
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
    return this.parted ? 'PASSWORD_PARTED' : fault;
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
