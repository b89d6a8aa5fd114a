import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzBreadCrumbModule } from 'ng-zorro-antd/breadcrumb';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { closeSearch } from '#ui/close-search';
import { PageLink } from '#ui/page-link';
import { BomCalHelper, type BreadcrumbEntry } from '../data/bom-cal-helper';
import { TopicLinks } from './topic-links';

/**
 * The breadcrumb trail of the calculators, in place of the app's. The phone's back button also uses
 * it.
 */
@Component({
  selector: 'app-breadcrumb',
  template: `
    @if (!isHome()) {
      <nav class="breadcrumb1" [attr.aria-label]="'PAGE_TRAIL' | translate">
        <a class="icon-button" [appLink]="back()" [attr.aria-label]="'BACK' | translate">
          <nz-icon aria-hidden="true" nzType="left" />
        </a>
        <nz-breadcrumb>
          <nz-breadcrumb-item>
            <a [appLink]="links.home()">{{ 'FITTINGS_CALCULATOR' | translate }}</a>
          </nz-breadcrumb-item>
          @for (entry of bredcrumData(); track entry.ID) {
            <nz-breadcrumb-item>
              @if (!$last && linkOf(entry); as address) {
                <a [appLink]="address">{{ entry.label }}</a>
              } @else {
                {{ entry.label }}
              }
            </nz-breadcrumb-item>
          }
        </nz-breadcrumb>
      </nav>
    }
  `,
  imports: [NzBreadCrumbModule, NzIconModule, PageLink, TranslatePipe],
})
export class BomBreadcrumbComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly dialogs = inject(ConfirmDialogService);
  protected readonly links = inject(TopicLinks);

  /** The topics from the top to the page's own. */
  readonly bredcrumData = input<readonly BreadcrumbEntry[]>([]);
  /** The word in the address of pages for the topics above. Without it they have no links. */
  readonly word = input('');
  /**
   * Whether this is the first page of the calculators, from where the phone's back button ends the
   * app.
   */
  readonly isHome = input(false);

  /** The address of the topic above, else of the calculators' first page. */
  protected readonly back = computed(() => {
    const bredcrumData = this.bredcrumData();
    const click = { id: -1, name: '', length: bredcrumData.length, bredcrumData };
    const { id, name } = BomCalHelper.breadcrumb(click);
    return (id !== -1 && this.linkOf({ ID: id, label: name })) || this.links.home();
  });

  constructor() {
    super();
    const trail = this._base._breadCrumbService;
    trail.isReplaced.set(true);
    const release = this.device.onBack(999, () => void this.goBack());
    inject(DestroyRef).onDestroy(() => {
      trail.isReplaced.set(false);
      release();
    });
  }

  protected linkOf({ ID }: BreadcrumbEntry): string {
    return this.links.topic({ topicID: ID }, this.word());
  }

  private async goBack(): Promise<void> {
    if (closeSearch(this.events)) return;
    if (!this.isHome()) await this.links.open(this.back());
    else if (await this.dialogs.confirm('Are you sure you want to exit?')) await this.device.exit();
  }
}
