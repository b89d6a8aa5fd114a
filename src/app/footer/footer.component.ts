import { Component, computed, effect, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { MultiTenancy } from '#core/multi-tenancy';
import { TenantEdition } from '#data/edition';
import { environment } from '#protocol/environment';
import { OutsideLink } from '#ui/outside-link';
import { withYear } from '#protocol/with-year';
import { PageTurns } from '../frames/page-turns';

/** Pages of the tenant's information, each shown when its setting says so. */
const pages = [
  { setting: 'rbtShowAboutUS', page: 'aboutus', text: 'ABOUT_US' },
  { setting: 'rbtShowDisclaimer', page: 'disclaimer', text: 'DISCLAIMER' },
  { setting: 'rbtShowTermsAndConditions', page: 'termsandconditions', text: 'TERMS' },
  { setting: 'rbtShowprivacypolicy', page: 'securityprivacy', text: 'PRIVACY' },
] as const;

/** Pages of the portal that no setting hides: whoever can't sign in needs them. */
const portalPages = [
  { page: 'help', text: 'HELP' },
  { page: 'anticorruptionpolicy', text: 'ANTI_CORRUPTION' },
] as const;

/** Places elsewhere, each shown when its setting holds an address. */
const places = [
  { setting: 'txtFacebookUrl', text: 'Facebook' },
  { setting: 'txtTwitterUrl', text: 'Twitter' },
  { setting: 'txtYoutubeUrl', text: 'YouTube' },
  { setting: 'txtLinkedInLink', text: 'LinkedIn' },
  { setting: 'txtAppleAppLink', text: 'APP_FOR_IOS' },
  { setting: 'txtAndroidAppLink', text: 'APP_FOR_ANDROID' },
  { setting: 'txtVisit', text: 'VISIT_US' },
] as const;

/** The footer of all frames: a legal line, or with it the tenant's links. */
@Component({
  selector: 'app-footer, app-footer-b2c',
  templateUrl: './footer.component.html',
  imports: [OutsideLink, RouterLink, TranslatePipe],
})
export class FooterComponent {
  private readonly appSessionObject = inject(AppSessionObject);
  protected readonly edition = inject(TenantEdition);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly pageTurns = inject(PageTurns);

  protected readonly version = inject(CommonService).getVersion();
  /**
   * Taken once at creation; a footer that stays open over New Year keeps the old one.
   */
  protected readonly year = new Date().getFullYear();
  protected readonly isPhone = inject(Device).isPhone;
  protected readonly poweredBy = environment.poweredBy;
  protected readonly model = computed(() => this.multiTenancy.currentDomainModel);
  /**
   * Names every setting that the values below use: one missing from this call couldn't be looked
   * up by them, so a new entry in pages or places comes in through the two maps.
   */
  protected readonly settings = computed(() => {
    this.pageTurns.address(); // another tenant may have come with another page
    return this.appSessionObject.readSettings(
      'rbtIsAdvancedFooter',
      'rbtPoweredByCorvaneInfo',
      'txtCopyright',
      'txtProjectTitle',
      ...pages.map(({ setting }) => setting),
      ...places.map(({ setting }) => setting),
    );
  });
  protected readonly copyright = computed(() => withYear(this.settings().txtCopyright));
  /**
   * Only 'no', in any letter case, makes the footer simple; an empty or unknown value leaves it
   * advanced.
   */
  protected readonly isSimple = computed(
    () => this.settings().rbtIsAdvancedFooter.toLowerCase() === 'no',
  );
  /**
   * Shown unless the setting says 'no', the reverse of the page links, which need an explicit
   * 'yes'.
   */
  protected readonly isPoweredByCorvaneInfo = computed(
    () => this.settings().rbtPoweredByCorvaneInfo.toLowerCase() !== 'no',
  );
  protected readonly links = computed(() => {
    const chosen = pages.filter(({ setting }) => this.settings()[setting].toLowerCase() === 'yes');
    // The tenant's pages come first and vanish in a simple footer, while the portal's depend on
    // the edition alone. A simple B2C footer thus still has two links, help and
    // anticorruptionpolicy.
    return [...(this.isSimple() ? [] : chosen), ...(this.edition.isB2c() ? portalPages : [])];
  });
  protected readonly outside = computed(() =>
    this.isSimple()
      ? []
      : places
          .map(({ setting, text }) => ({ text, address: this.settings()[setting] }))
          .filter(({ address }) => /^https?:\/\//.test(address)),
  );

  constructor() {
    // By this class a tenant's stylesheet tells the portal before the sign-in from that behind it.
    effect(() => {
      // Read only to be tracked: it makes the effect run again with each new address, so the class
      // is checked anew after a page turn.
      this.pageTurns.address();
      const isBefore =
        this.multiTenancy.currentDomainTemplate === 'template6' &&
        !this.appSessionObject.isSignedIn();
      // The second argument sets or removes the class outright, so running this twice with the
      // same answer changes nothing.
      document.body.classList.toggle('before_login', isBefore);
    });
  }
}
