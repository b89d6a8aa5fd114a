/*
 * Shows the start page of the calculators as tiles, or else a waiting state, a failure with its
 * retry, or an empty state, depending on how far the topics have loaded. The topics pass through
 * two helpers before they are shown. Apart from that, the constructor starts background work that
 * the page doesn't wait for: phones fetch data and code for use without a network, and any device
 * asks for the wish list once the sending step is over.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BomCalHelper } from '../data/bom-cal-helper';
import { BomCalService } from '../data/bom-cal.service';
import { BomBreadcrumbComponent } from '../topics/bom-breadcrumb.component';
import { TopicTiles } from '../topics/topic-tiles';
import { WaitingTiles } from '../topics/waiting-tiles';

/** Loads the code of the calculators, so that phones have it without a network. */
const loadPages = () =>
  Promise.allSettled([
    import('../kitchen-fittings/bom-cal-kitchen-fitting.component'),
    import('../velmora/bom-cal-velmora.component'),
    import('../door-weight/door-weight-cal.component'),
    import('../wish-list/wish-list.component'),
    import('../drawer/serluna-page.component'),
  ]);

/**
 * The first page of the calculators. Phones also send from here what was done without a network.
 */
@Component({
  selector: 'app-bomcal-home',
  template: `
    <app-breadcrumb [isHome]="true" />
    <div class="page-head">
      <div>
        <h1>{{ 'FITTINGS_CALCULATOR' | translate }}</h1>
        <p>{{ 'FITTINGS_CALCULATOR_TEXT' | translate }}</p>
      </div>
    </div>
    @if (topics.error()) {
      <app-load-failed [of]="topics" />
    } @else if (!topics.isReady()) {
      <app-waiting-tiles />
    } @else if (data().length) {
      <app-topic-tiles [topics]="data()" />
    } @else {
      <app-empty-state title="NO_CALCULATORS" text="NO_CALCULATORS_TEXT" />
    }
  `,
  imports: [
    BomBreadcrumbComponent,
    EmptyState,
    LoadFailed,
    TopicTiles,
    TranslatePipe,
    WaitingTiles,
  ],
})
export class BomCalHomeComponent extends BaseComponent {
  private readonly calculators = inject(BomCalService);
  private readonly device = inject(Device);
  private readonly page = openPage('bomcalhome');

  /**
   * Because of defer, getTopicJSON is called at each subscription and not once in advance, so
   * loading again makes a new call.
   */
  protected readonly topics = this.page.load(
    'getTopicJSON',
    () => defer(() => this.calculators.getTopicJSON(this.page.visitor.domainID, true)),
    [],
  );
  /**
   * An empty list here means that loading has finished without a topic to show, since the template
   * checks for an error and for readiness first.
   */
  protected readonly data = computed(() =>
    BomCalHelper.filterData(BomCalHelper.setOjectParam(this.topics.value(), 0, true)),
  );

  constructor() {
    super();
    const { domainID, id } = this.page.visitor;
    if (this.device.isPhone) {
      // These are stored on the phone, for times without a network.
      void this.calculators.getFlatData(domainID).catch(() => undefined);
      // Each request swallows its own failure, so one that fails neither stops the others nor ends
      // as an unhandled rejection.
      void this.calculators.getDoorMaterialValue(domainID).catch(() => undefined);
      // Needs no catch, as allSettled also fulfils when an import fails.
      void loadPages();
    }
    // The wish list is requested after the sending, so that it can include what was just sent.
    // Without anything to send from this device, send returns at once and the request follows
    // directly.
    void this.send().then(() => this.calculators.getWishList(domainID, id).catch(() => undefined));
  }

  private async send(): Promise<void> {
    if (!this.device.isPhone || !this.device.isOnline()) return;
    // A failure is tried again at the next visit.
    await this.calculators
      .syncBomCaldatatoServer()
      .catch((error: unknown) => this.page.report(error, 'syncBomCaldatatoServer'));
  }
}
