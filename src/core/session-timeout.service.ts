/*
 * Runs two timers from the same start, one for a warning and one for the end, both leading to
 * `/logout`. `init` starts them and replaces those of an earlier call. Each timer checks on firing
 * that the login is still the one it was started for.
 */
import { inject, Service } from '@angular/core';
import type { SessionTimeout } from '#protocol/page-scripts';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';
import { ConfirmDialogService } from './confirm-dialog.service';
import { NavigationService } from './navigation.service';

/**
 * Warns users before their session ends, and then signs them out. The time runs whatever they do,
 * and ends with their session.
 */
@Service()
export class SessionTimeoutService implements SessionTimeout {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly navigation = inject(NavigationService);
  private readonly session = inject(AppSessionObject);
  private timers: ReturnType<typeof setTimeout>[] = [];
  private validUpTo: unknown;

  init(
    warnAfter: number,
    redirAfter: number,
    validUpTo: unknown,
    _: unknown,
    title: string,
    message: string,
  ): void {
    this.validUpTo = validUpTo;
    // Without this, timers of an earlier call would still fire at their old times.
    this.timers.forEach(clearTimeout);
    // Identifies the login. After a sign-out or a new sign-in the stored date differs, and the
    // timers do nothing.
    const begun = this.session.text(enAppSession.LastLoginDate);
    const after = (milliseconds: number, act: () => void) =>
      setTimeout(() => {
        if (this.session.text(enAppSession.LastLoginDate) === begun) act();
      }, milliseconds);
    this.timers = [
      after(warnAfter, () => void this.warn(title, message)),
      after(redirAfter, () => this.end()),
    ];
  }

  getvalidUpTo(): unknown {
    return this.validUpTo;
  }

  private async warn(title: string, message: string): Promise<void> {
    // Agreeing signs out at once; declining changes nothing, as the second timer goes on.
    if (await this.dialogs.confirm(title, { about: message, button: 'LOGOUT' })) this.end();
  }

  private end(): void {
    void this.navigation.navigate(['/logout']);
  }
}
