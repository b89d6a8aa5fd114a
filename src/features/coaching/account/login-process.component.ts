/*
 * Shows the sign-in form and turns its values into one login request. The group of fields in use
 * decides the shape: two fields mean mobile number and password, one means a PIN alone. The reply
 * passes through userOfReply; the user it yields is stored as the session before the app moves on,
 * first to the page of a mailed link, if one waits, and otherwise to the start page for the user's
 * type.
 */
import { Component, inject, signal } from '@angular/core';
import { FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { injectHasLeft } from '#core/has-left';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { environment } from '#protocol/environment';
import { ConfiguredForm } from '#ui/configured-form/configured-form';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { accountForm } from './account-form';
import { CoachingAuthenticationService } from './coaching-authentication.service';
import { normalizeFieldName } from './dynamic-form-helpers';
import { userOfReply } from './user-of-reply';

/** The first page after the sign-in: for clients that of the coaches, for others their chats. */
const nextPage = (userType: string) =>
  userType.toUpperCase() === 'USER' ? '/quenby/coach' : '/quenby/chat';

/** The sign-in by mobile number and password, or by a PIN. */
@Component({
  selector: 'app-login-process',
  templateUrl: './login-process.component.html',
  imports: [ConfiguredForm, FormRoot, PageLink, TranslatePipe, Waiting],
})
export class LoginProcessComponent extends BaseComponent {
  private readonly hasLeft = injectHasLeft();
  private readonly service = inject(CoachingAuthenticationService);
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('LoginProcessComponent', { menuRights: false });
  /**
   * Page and service must be initialised above this line, as both are read here at once.
   */
  protected readonly account = accountForm(this.page, this.service, 'Login', () =>
    this.submitForm(),
  );
  /** The address of the first page, for users who are signed in already. */
  protected readonly ownPage = signal(
    this._base._appSessionObject.isSignedIn() ? nextPage(this.page.visitor.userType) : '',
  );

  /** Hides a visible password when a field is emptied, since somebody else may type next. */
  protected hideWhenEmptied({ target }: Event, fields: ConfiguredForm): void {
    if (target instanceof HTMLInputElement && !target.value) fields.hideSecrets();
  }

  private submitForm(): Promise<void> {
    const signIn = async () => {
      const { form, group } = this.account;
      // The order matters: the first field is sent as the user's, the second as the secret. With
      // one field, that field is the secret and the user's part stays empty.
      const [first, second] = group();
      if (!first) return;
      const values = form.values();
      const value = (name: string) => values[name] ?? '';
      // Keeps the digits only, so that "+91" and "91" both give "+919876543200" for 9876543200.
      const code = value('CountryCode').replace(/\D/g, '');
      const isMobile = code && normalizeFieldName(first.fieldName) === 'mobilenumber';
      const secret = second ?? first;
      const reply = await firstValueFrom(
        this.service.login({
          domainID: this.page.visitor.domainID,
          userFieldCode: second ? first.id : '',
          userFieldValue: second ? (isMobile ? `+${code}` : '') + value(first.controlName) : '',
          PasswordFieldCode: secret.id,
          Password: value(secret.controlName),
          IsAdvancedLogin: false,
          Flag: 'LOGIN',
          domainurl: environment.coachingHost,
        }),
      );
      const user = userOfReply(reply);
      if (!user) {
        // A refusal arrives as a normal reply, so this message needs its own check for a user who
        // has gone to another page.
        if (this.hasLeft()) return;
        await this._base._modalService.error('Login failed. Please try again');
        return;
      }
      if (this.page.isOvertaken(user)) return;
      this.service.setUserSession(user);
      const { _navigation } = this._base;
      const link = this.userSession.takeMailedLink();
      if (link.length) await _navigation.navigate(link);
      else await _navigation.router.navigateByUrl(nextPage(user.UserType));
    };
    // Errors that are thrown go through run, which gets the same check.
    return this.page.run('submitForm', signIn, { quiet: this.hasLeft });
  }
}
