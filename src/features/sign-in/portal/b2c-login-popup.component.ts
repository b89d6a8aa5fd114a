/*
 * Shows a sign-in panel for each kind of user that the tenant's settings offer, or a hint if they
 * offer none. The tabs are derived from the settings and decide which panels exist, while the
 * shown panel follows the tabs, the remembered entry and the user's choice. All panels are
 * rendered, and those not shown are only marked as behind.
 */
import {
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Tabs } from '#ui/tabs/tabs';
import { Organisations } from '../login/organisations';
import { PhoneSignInComponent } from '../login/phone-sign-in.component';
import { MpinPanel } from './mpin-panel';
import { panelKinds } from './panel-kinds';
import { PortalEntry } from './portal-entry';
import { nothing, readRemembered } from './remembered';

/**
 * The order of the tabs, whatever the order in the settings.
 */
const kinds = ['investor', 'distributor'] as const;

/** The portal's sign-in page, with a panel for investors and one for distributors. */
@Component({
  selector: 'app-b2c-login-popup',
  template: `
    @if (isPhone) {
      @defer (on immediate) {
        <app-phone-sign-in />
      }
    }
    <div id="b2cbackdrop" class="show"></div>
    @for (tenant of [organisations.present()]; track tenant.domainID) {
      <section id="B2cloginPopup" class="showmodel">
        <div class="page-head">
          <h1 [class.forgot_text]="hasForgotten()">
            {{ (hasForgotten() ? 'Forgot MPIN' : 'Login') | translate }}
          </h1>
        </div>
        @if (tabs().length > 1) {
          <app-tabs [shown]="shown()" [tabs]="tabs()" (chosen)="shown.set($event.key)" />
        }
        <div class="panels">
          @for (tab of tabs(); track tab.key) {
            <app-mpin-panel
              [class.behind]="tab.key !== shown()"
              [kind]="tab.key"
              [remembered]="entryOf(tab.key)"
              (focusin)="shown.set(tab.key)"
              (forgotten)="hasForgotten.set($event)"
            />
          } @empty {
            <app-empty-state text="COMPANY_LINK_TEXT" title="COMPANY_LINK" />
          }
        </div>
        @if (organisations.canLeave()) {
          <button
            class="ant-btn ant-btn-text"
            type="button"
            (click)="organisations.goBackToDomainSelection()"
          >
            {{ 'OTHER_ORGANISATION' | translate }}
          </button>
        }
      </section>
    }
  `,
  styleUrl: './b2c-login-popup.css',
  encapsulation: ViewEncapsulation.None, // so that tenants' stylesheets apply
  imports: [EmptyState, MpinPanel, PhoneSignInComponent, Tabs, TranslatePipe],
})
export class B2cLoginPopupComponent extends BaseComponent {
  private readonly remembered = readRemembered(this._base._appSessionObject);
  protected readonly isPhone = inject(Device).isPhone;
  protected readonly organisations = inject(Organisations);

  protected readonly hasForgotten = signal(false);
  protected readonly tabs = computed(() => {
    this.organisations.present(); // read again after a change of tenant
    const offered = this._base._appSessionObject
      .settingValues('chkLoginWindowPopUpActivation')
      .map((kind) => kind.trim().toLowerCase());
    // Filtering this list rather than the settings drops unknown kinds and duplicates. The values
    // " Distributor" and "INVESTOR", for example, give the tabs investor and distributor, in that
    // order.
    return kinds
      .filter((key) => offered.includes(key))
      .map((key) => ({ key, text: panelKinds[key].title }));
  });
  /** The panel that is shown on narrow screens, which have room for one. */
  protected readonly shown = linkedSignal(() => {
    // A choice by tab or focus lasts until the tabs are computed anew. Then the remembered kind is
    // shown if it is offered, otherwise the first one. If a distributor is remembered but only
    // investors are offered, the result is investor; without tabs it is undefined.
    const keys = this.tabs().map(({ key }) => key);
    return keys.find((key) => key === this.remembered.of) ?? keys[0];
  });

  constructor() {
    super();
    this.organisations.begin();
    // The service is looked up only if nobody is signed in. This works because the constructor
    // still runs in an injection context, which a later callback would not.
    if (!this._base._appSessionObject.isSignedIn()) inject(PortalEntry).forgetPartner();
  }

  /**
   * Only the panel of the remembered kind gets the entry, so an investor's details don't turn up
   * in the distributors' panel.
   */
  protected entryOf(kind: (typeof kinds)[number]) {
    return kind === this.remembered.of ? this.remembered.entry : nothing;
  }
}
