/*
 * Offers the account menu as a computed list and runs what its entries ask for. The list follows
 * from the tenant's settings, the side that shows, the edition, the device and the user's rights.
 * An entry either leads to a page by its address or runs a method here. Those that need the screen
 * or the server close the menu through the frame's popOver where it would be in the way, and turn
 * failures into an alert. Signing out asks Leaving first and changes nothing if the user stays.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { Helpers } from '#core/helpers';
import { Leaving } from '#core/leaving';
import { NavigationService } from '#core/navigation.service';
import { openWhenReady } from '#core/open-external';
import { failureText } from '#core/refusal';
import { UserSession } from '#core/user-session';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';
import { OwnLook } from '#data/users/own-look';
import { enAppSession } from '#protocol/session-keys';
import { UserPhoto } from '#ui/user-photo/user-photo';
import { PageLink } from '#ui/page-link';
import { FrameState } from '../frames/frame-state';
import type { HeaderSettings } from './header-settings';
import { QuickSidebarComponent } from './quick-sidebar.component';
import { WelcomeTour } from './welcome-tour';

/**
 * Has either an address or something to run; the list below never gives an entry both or neither.
 */
interface Entry {
  readonly text: string;
  /** Wide screens have it in the header. */
  readonly isForNarrow?: boolean;
  /** Of a page; other entries run something. */
  readonly address?: string;
  /**
   * The result may be anything, so that async methods fit as well as a plain emit.
   */
  readonly run?: () => unknown;
}

/** The user's name and photo, and what he can do that is no module. */
@Component({
  selector: 'app-account-menu',
  templateUrl: './account-menu.html',
  imports: [PageLink, QuickSidebarComponent, TranslatePipe, UserPhoto],
})
export class AccountMenu {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly feedback = inject(RemainingFeedbackService);
  private readonly leaving = inject(Leaving);
  private readonly navigation = inject(NavigationService);
  private readonly userSession = inject(UserSession);
  private readonly welcomeTour = inject(WelcomeTour);
  protected readonly frame = inject(FrameState);

  /**
   * Required, so it can't be read in the constructor; entries reads it when the template asks for
   * the list.
   */
  readonly settings = input.required<HeaderSettings>();
  /**
   * The menu doesn't open the manual itself, it passes the wish on to its parent.
   */
  readonly manual = output();

  /**
   * popOver holds one value for the whole frame, so setting it to another name or to null closes
   * this menu.
   */
  protected readonly isOpen = computed(() => this.frame.popOver() === 'account');
  protected readonly user = inject(OwnLook).user;

  /**
   * The order here is the order of the list. A condition that fails leaves false behind, which the
   * filter at the end removes; conditions must therefore be real booleans, as an empty text or
   * undefined would pass it. With no setting on and no guided tour, a learner in the portal gets
   * MY_PROFILE, CONTACT_US and LOGOUT, and the administration's side gets LOGOUT alone.
   */
  protected readonly entries = computed<readonly Entry[]>(() => {
    const settings = this.settings();
    const entry = (text: string, run: () => unknown): Entry => ({ text, run });
    const page = (text: string, word: string): Entry => ({
      text,
      address: this.navigation.addressOf([word]),
    });
    // Tells which side shows, not what the user may do: an administrator on the learning side
    // counts as a learner here and has isAdmin true as well.
    const isLearner = !this.frame.isAdmin();
    const isPortal = this.frame.profile().edition === 'b2c'; // it hides neither profile nor contact
    // About the user's rights, whichever side shows. Phones never offer the old administration.
    const isAdmin = this.appSessionObject.isAdministrator() && !this.device.isPhone;
    return [
      isLearner && (isPortal || settings.hasProfile) && page('MY_PROFILE', 'user/profile'),
      isLearner &&
        settings.asksForFeedback.length > 0 &&
        entry('OPEN_FEEDBACK', () => this.loadPendingFeedBack()),
      isLearner && settings.hasDownloads && page('MANAGE_DOWNLOADS', 'download'),
      settings.hasManual && {
        text: 'USER_MANUAL',
        isForNarrow: true,
        run: () => this.manual.emit(),
      },
      isLearner && settings.hasSupport && page('SUPPORT', 'support'),
      this.device.takesScreenshots &&
        settings.hasScreenshots &&
        entry('SCREENSHOT', () => this.takePicture()),
      isLearner && (isPortal || settings.hasContact) && page('CONTACT_US', 'contact'),
      isAdmin && settings.isOldAdmin && entry('OLD_ADMINISTRATION', () => this.redirectToAdmin()),
      this.frame.profile().hasGuidedTour &&
        entry('WELCOMETOUR', () => this.welcomeTour.welcomeTourReset()),
      entry('LOGOUT', () => this.redirect()),
    ].filter((one) => one !== false);
  });

  /** Leads to the feedback that waits, if any does. */
  private async loadPendingFeedBack(): Promise<void> {
    // Widened to plain strings, because includes on the narrow type would refuse the moduleType of
    // a row.
    const kinds: readonly string[] = this.settings().asksForFeedback;
    this.frame.popOver.set(null); // it would lie over the answer
    try {
      const { domainID } = this.commonService;
      const rows = await ask(this.feedback.getFeedbackData(domainID, 'ALL', 'REMAINING'));
      // Rows of a kind that the tenant doesn't ask for don't count: with ELEARN alone asked for
      // and nothing but TRAINING waiting, the user is told that none is open. No rows at all end
      // the same way.
      if (rows?.some(({ moduleType }) => kinds.includes(moduleType))) {
        await this.navigation.navigate(['feedback', 'feedbacklist']);
      } else this.alertService.success('NO_OPEN_FEEDBACK');
    } catch (error) {
      this.alertService.error('SOMETHING_WENT_WRONG');
      this.errors.logError(error, 'theme', 'theme.component', 'loadPendingFeedBack');
    }
  }

  /** A picture of the page without header and menus, for a new support ticket. */
  private async takePicture(): Promise<void> {
    // Both signals are set before the wait below, so that the screen is drawn anew without the
    // menu before the picture is taken.
    this.frame.popOver.set(null);
    this.frame.isPictured.set(true);
    try {
      // The next frame is on the screen when a timer set in it runs.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      // Stored before the page changes, so the picture is already there when the support page
      // opens.
      localStorage.setItem('screen-shot', await this.device.screenshot());
      await this.navigation.navigate(['/support']);
    } catch {
      // Reached by a failed picture, and also by setItem, which throws when the storage is full.
      this.alertService.error('SOMETHING_WENT_WRONG');
    } finally {
      // Runs after success and failure alike; otherwise the frame would stay in its pictured
      // state. On success that is after the navigation has settled.
      this.frame.isPictured.set(false);
    }
  }

  /** The service's older administration, in a window of its own. */
  private async redirectToAdmin(): Promise<void> {
    const host = this.appSessionObject
      .text(enAppSession.domainUrl)
      .replace(/^https?:\/\//, '')
      .replace(/^www\./, '');
    // Only the host is encoded, the path follows as it is. The text starts with "&", so the
    // address before it must already have a query.
    const back = `&returnUrl=${btoa(host)}/Admin/admin_home.aspx`;
    try {
      // Hands over the promise, not the finished address, so openWhenReady starts while the
      // address is still being fetched.
      await openWhenReady(this.userSession.getAutoLoginUrl().then((address) => address + back));
    } catch (error) {
      this.alertService.error(failureText(error)); // not logged: its address would sign the user in
    }
  }

  private async redirect(): Promise<void> {
    // Comes before any change: if the user stays for unsaved input, the stored keys and the
    // session are untouched.
    if (!(await this.leaving.mayLeave())) return;
    Helpers.setLoading(true);
    localStorage.removeItem('SplashShowed');
    localStorage.removeItem('isFeedbackShown');
    // Set before leaving, because PageTurns checks the device on an opened page unless this is
    // true, and a page may still open on the way out.
    this.userSession.isSingleDeviceMessageShown = true;
    await this.userSession.leaveToLogout();
  }
}
