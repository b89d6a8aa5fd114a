/*
 * Takes a user from a typed name to a proven identity, and saves his new password.
 * `RequestPassword` finds him and calls `prove`, which sends a code; `validateRequestedOTP` checks
 * it and opens the password step. `proof` is shared by all of these, and `step` tells the template
 * how far he is. A subclass supplies the texts and the flag, and calls `managePassword` once a
 * password is chosen.
 */
import { inject, signal } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import type { PageVisit } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import type { FoundUser, ManagePasswordRequest } from '#protocol/sign-in/registration-fields';
import { answerOf } from '../answer-of';
import { SignupService } from '../signup.service';
import { FieldProof, lacksCountryCode } from './field-proof';
import { codeRequestReplies, verdictFaults } from './password-replies';

/**
 * The base of pages for a new password where the user is found by his e-mail address or mobile
 * number.
 */
export abstract class FieldPasswordPage extends BaseComponent {
  protected readonly ownService = inject(ExternalAuthRelay);
  protected readonly signupService = inject(SignupService);
  protected readonly name = signal('');
  protected readonly step = signal<'name' | 'code' | 'password'>('name');
  protected readonly proof: FieldProof;
  protected user?: FoundUser | undefined;
  private readonly verdicts: ReplyTable;

  /** The message that a code was sent. */
  protected abstract sentText(): string;

  constructor(
    protected readonly page: PageVisit,
    { flag, proven }: { readonly flag: string; readonly proven: string },
  ) {
    super();
    this.proof = new FieldProof(page.visitor.domainID, flag);
    // Adds the good verdict to the faults, so that one table answers each check. It is built here
    // because its text differs between subclasses.
    this.verdicts = { ...verdictFaults, valid: { type: 'success', text: proven, keep: true } };
  }

  protected RequestPassword(typed: string): Promise<void> {
    const name = typed.trim(); // phones add a blank to an address
    this.name.set(name);
    return this.page.run('RequestPassword', async () => {
      const { _alertService } = this._base;
      if (lacksCountryCode(name)) {
        _alertService.error('LOGINFIELDNUMBERVALIDATION');
        return;
      }
      // Assigned even when nobody is found, so a user from an earlier attempt doesn't remain.
      this.user = await this.proof.find(name);
      if (this.user) await this.prove(this.user);
      else _alertService.error('EMAILDOESNOTEXIST', true);
    });
  }

  /**
   * If `tell` doesn't accept the reply, the step stays where it is, and no field for a code
   * appears after a refused first request.
   */
  protected async prove(user: FoundUser): Promise<void> {
    if (this.page.tell(await this.proof.sendCode(user), codeRequestReplies(this.sentText())))
      this.step.set('code');
  }

  protected validateRequestedOTP(code: string): Promise<void> {
    return this.page.run('validateRequestedOTP', async () => {
      if (this.page.tell(await this.proof.checkCode(code), this.verdicts))
        this.step.set('password');
      else window.scrollTo({ top: 0 });
    });
  }

  /** Saves the new password as the value of the tenant's password field. */
  protected async managePassword(
    own: Pick<
      ManagePasswordRequest,
      'IsEventTrigger' | 'ref_User_ID' | 'userCurrentPasswordValue' | 'UserEmail'
    >,
    fresh: string,
  ): Promise<unknown> {
    // `own` is spread first, so the values set here can't be overridden by it. The new password is
    // sent twice, as value and as confirmation, and the field's id goes out in lower case, such as
    // 'f0004'.
    return answerOf(
      this.signupService.managePassword({
        ...own,
        domainID: this.page.visitor.domainID,
        userFieldValue: fresh,
        userConfirmValue: fresh,
        userCodeFieldValue: '',
        userFieldCode: (await this.proof.fieldId('Password')).toLowerCase(),
      }),
    );
  }
}
