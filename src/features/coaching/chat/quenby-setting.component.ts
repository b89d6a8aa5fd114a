/*
 * Shows a settings panel that its parent opens and closes, with links that depend on the role and
 * a button to sign out. The parent also reads the open state, so that it can hide its own content
 * meanwhile. Role and name are read once, when the component is created.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Leaving } from '#core/leaving';
import { UserSession } from '#core/user-session';
import { readVisitor } from '#core/visitor';
import { enAppSession } from '#protocol/session-keys';
import { PageLink } from '#ui/page-link';

/**
 * The page with links to everything beside the chats. Only clients have a coach and a subscription.
 */
@Component({
  selector: 'quenby-setting',
  template: `
    @if (isOpen()) {
      <section id="userSettings">
        <h2>{{ name }}</h2>
        <div class="ways">
          @if (userType === 'user') {
            <a class="ant-btn" appLink="/quenby/coach">{{ 'OTHER_COACH' | translate }}</a>
            <a class="ant-btn" appLink="/quenby/subscription">{{ 'SUBSCRIPTION' | translate }}</a>
          }
          <button class="ant-btn" type="button" (click)="logout()">
            {{ 'SIGN_OUT' | translate }}
          </button>
        </div>
      </section>
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class QuenbySettingComponent extends BaseComponent {
  private readonly leaving = inject(Leaving);
  private readonly userSession = inject(UserSession);

  readonly isOpen = signal(false);
  protected readonly userType = roleOf(readVisitor(this._base._appSessionObject).userType);
  protected readonly name = this._base._appSessionObject.text(enAppSession.full_name);

  showUserSetting(): void {
    this.isOpen.update((isOpen) => !isOpen);
  }

  protected async logout(): Promise<void> {
    // If mayLeave() refuses, nothing further happens and the user stays signed in.
    if (await this.leaving.mayLeave()) await this.userSession.leaveToLogout();
  }
}

/**
 * Upper and lower case don't matter, so "User" gives "user". Whatever else comes, even an empty
 * text, counts as "coach".
 */
export function roleOf(userType: string): 'coach' | 'user' {
  return userType.toUpperCase() === 'USER' ? 'user' : 'coach';
}
