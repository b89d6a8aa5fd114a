import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { isForUsers, pageIn } from '#core/guards';
import { Leaving } from '#core/leaving';
import { PageExit } from '#core/page-address';
import { justSignedIn } from '#core/user-session';

/** Tabs share the session. What this one shows of its last user gives way to whoever signs in elsewhere. */
@Service()
export class TabUser {
  private readonly exit = inject(PageExit);
  private readonly leaving = inject(Leaving);
  private readonly router = inject(Router);
  private readonly session = inject(AppSessionObject);

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((step) => {
      if (step instanceof NavigationEnd) this.turn();
    });
    const follow = ({ key, newValue }: StorageEvent) => {
      if (key === justSignedIn && newValue === null) void this.giveWay(); // his session is complete
    };
    addEventListener('storage', follow);
    inject(DestroyRef).onDestroy(() => removeEventListener('storage', follow));
  }

  /**
   * Called when a page opens: if somebody else has signed in, the client loads anew, since menu and
   * header would still be those of the last user.
   */
  private turn(): void {
    const { data } = pageIn(this.router.routerState.snapshot);
    if (this.session.isTakenOver()) this.exit.reload();
    else this.session.follow(data['isBeforeSignIn'] === true);
  }

  /**
   * Called when another tab has signed somebody in. Loads this page anew if he is somebody else, or
   * if it offers the sign-in for want of a session, unless it holds unsaved input, plays a course, or
   * belongs to no user.
   */
  private async giveWay(): Promise<void> {
    const page = pageIn(this.router.routerState.snapshot);
    if (
      !isForUsers(page) ||
      !(this.session.isTakenOver() || document.querySelector('app-load-failed a'))
    ) {
      return;
    }
    if (document.querySelector('.course-stage')) return; // a course goes on for whoever takes it
    if (!(await this.leaving.reason())) this.exit.reload();
  }
}
