import { DestroyRef, inject, Service } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { first, firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { Device } from '#core/device/device';
import { injectSay } from '#core/say';
import { WalkthroughService } from '#core/walkthrough.service';
import { isOn } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';

/** A stop of a tour: what is said (translation keys) of the first such element that one sees. */
export interface TourStep {
  readonly element: string;
  readonly title: string;
  readonly text: string;
}

/** Logs that the server couldn't tell or store whether a tour was seen. */
type TourLog = (error: unknown, operation: 'walkthrough' | 'updateUserWalkthrough') => void;

/** Tours that each user sees once on each kind of device. */
@Service()
export class GuidedTour {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly end = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly say = injectSay();
  private readonly walkthrough = inject(WalkthroughService);

  /**
   * The tour that shows, or was the last. Page and frame may both have one: the next waits for it.
   */
  private last: Promise<void> = Promise.resolve();

  /** Shows the tour unless the user has seen it. */
  async offer(stage: string, steps: readonly TourStep[], log: TourLog): Promise<void> {
    try {
      let isDone = await this.isDone(stage);
      if (isDone === null) {
        if (!(await this.note(stage, false))) return;
        isDone = await this.isDone(stage);
      }
      if (isDone !== false) return;
      this.last = this.last.catch(() => undefined).then(() => this.show(stage, steps, log));
      await this.last;
    } catch (error) {
      log(error, 'walkthrough');
    }
  }

  /**
   * Shows something that would cover a tour, such as a dialog, and holds tours back until it ends.
   */
  async showBetween(show: () => Promise<void>): Promise<void> {
    this.last = this.last.catch(() => undefined).then(show);
    await this.last;
  }

  /** Resolves when no tour shows any more: for code that opens another page by itself. */
  async whenOver(): Promise<void> {
    await this.last.catch(() => undefined);
  }

  /** Lets the tour begin anew with the next offer; false when the server refuses. */
  async reset(stage: string): Promise<boolean> {
    if (!(await this.isDone(stage))) return true;
    return this.note(stage, false);
  }

  /** Null while the server has no record of the tour. */
  private async isDone(stage: string): Promise<boolean | null> {
    const rows = await ask(this.walkthrough.walkthroughStatus(this.domainID, this.userID, stage));
    const own = (rows ?? []).filter(
      (row) => row.Walkthrough_Caption === stage && row.Platform === this.platform,
    );
    return own.length ? own.some(({ IsWalkthroughDone }) => isOn(IsWalkthroughDone)) : null;
  }

  /** Whether the server has stored it. */
  private async note(stage: string, isSeen: boolean): Promise<boolean> {
    const { domainID, platform, userID } = this;
    const reply = await firstValueFrom(
      this.walkthrough.updateWalkthroughStatus(userID, domainID, stage, isSeen, platform),
    );
    return replyText(reply) === 'Success';
  }

  private async show(
    stage: string,
    steps: readonly TourStep[],
    log: TourLog,
    from = 0,
  ): Promise<void> {
    const { driver } = await import('driver.js');
    if (!(await this.isInSight())) return;
    const here = steps.flatMap((step) => {
      const places = [...document.querySelectorAll(step.element)];
      const element = places.find((one) => one.checkVisibility({ visibilityProperty: true }));
      return element ? [{ ...step, element }] : [];
    });
    if (!here.length) return;
    localStorage.setItem('WT', 'true');
    const say = (key: string) => escapeHtml(this.say(key));
    /** The stop at which a dialog opened over the tour, which goes on from there afterwards. */
    let coveredAt: number | undefined;
    await new Promise<void>((resolve) => {
      const gone = new AbortController();
      const end = () => {
        gone.abort();
        release();
        forget();
        resolve();
      };
      const tour = driver({
        steps: here.map(({ element, text, title }) => ({
          element,
          popover: { title: say(title), description: say(text) },
        })),
        nextBtnText: say('NEXT'),
        prevBtnText: say('BACK'),
        doneBtnText: say('DONE'),
        closeBtnLabel: say('CLOSE'),
        // `onDestroyed` is silent in a tour's first moment, and whoever closes it at once has seen it too.
        onDestroyStarted: () => stop(),
      });
      const stop = () => {
        tour.destroy();
        end();
      };
      const forget = this.end.onDestroy(() => release());
      const release = this.device.onBack(2000, stop);
      tour.drive(Math.min(from, here.length - 1));
      // A dialog may open during it, and the tour would keep the keys to itself.
      const giveWay = ({ target }: Event) => {
        if (!(target instanceof Element && target.closest('dialog'))) return;
        coveredAt = tour.getActiveIndex();
        stop();
      };
      document.addEventListener('focusin', giveWay, { signal: gone.signal });
      // The key that closed a dialog may still be down, and would end the tour as it rises.
      const pressed = new Set<string>();
      const heard = { capture: true, signal: gone.signal };
      document.addEventListener('keydown', ({ key, repeat }) => repeat || pressed.add(key), heard);
      const drop = (event: KeyboardEvent) => pressed.delete(event.key) || event.stopPropagation();
      document.addEventListener('keyup', drop, heard);
      // Its elements go with the page.
      this.router.events.pipe(first((event) => event instanceof NavigationStart)).subscribe({
        next: stop,
        error: () => undefined, // the client itself ends
      });
    });
    localStorage.setItem('WT', 'false');
    if (coveredAt !== undefined) return this.show(stage, steps, log, coveredAt);
    await this.note(stage, true).catch((error: unknown) => log(error, 'updateUserWalkthrough'));
  }

  /**
   * A dialog would lie over the tour, and a page that is being left takes along what it points at.
   * False when the user leaves the page meanwhile.
   */
  private async isInSight(): Promise<boolean> {
    const { url } = this.router;
    const isCovered = () =>
      this.router.currentNavigation() !== null || document.querySelector('dialog[open]') !== null;
    while (this.router.url === url && isCovered()) {
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
    return this.router.url === url;
  }

  private get domainID(): string {
    return this.appSessionObject.text(enAppSession.domainID);
  }

  private get userID(): string {
    return this.appSessionObject.text(enAppSession.id);
  }

  private get platform(): 'WEB' | 'MOB' {
    return this.device.isPhone ? 'MOB' : 'WEB';
  }
}

function escapeHtml(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
}
