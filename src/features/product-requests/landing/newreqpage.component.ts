/*
 * Shows two tabs, one that leads to the form for an enquiry and one with the links of the
 * workflow. Whether the user has a role decides if the first tab offers the form or only says that
 * there is no role. One signal holds the chosen tab; while it is undefined, the template shows the
 * first.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import { Tabs } from '#ui/tabs/tabs';
import { XrqManageRequestService } from '../role/xrq-manage-request.service';
import { XrqRoleSwitchComponent } from '../role/xrq-role-switch.component';
import { WorkflowLinks } from '../workflow-links';

/** The page on which users choose the kind of a new request. */
@Component({
  selector: 'app-xrq-newreqpage, app-newreqpage',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'NEW_REQUEST' | translate }}</h1>
      </div>
    </div>
    <app-tabs [tabs]="tabs" [shown]="tabStatus() ?? 'product'" (chosen)="switchtab($event.key)" />
    @if (tabStatus() === 'more') {
      <app-workflow-links />
    } @else {
      <div class="prose">
        <p>{{ (role ? 'NEW_REQUEST_TEXT' : 'NO_WORKFLOW_ROLE') | translate }}</p>
      </div>
      @if (role) {
        <a class="ant-btn ant-btn-primary" [appLink]="form">{{ 'FILL_IN_ENQUIRY' | translate }}</a>
      }
    }
    <app-xrq-xrqform />
  `,
  imports: [PageLink, Tabs, TranslatePipe, WorkflowLinks, XrqRoleSwitchComponent],
})
export class NewreqpageComponent extends BaseComponent {
  protected readonly page = openPage('newreqpage');
  /** Without a role in the workflow one gets no form. */
  protected readonly role = inject(XrqManageRequestService).getUserType();
  /**
   * The template names both keys itself, 'product' as the fallback and 'more' for the links, so a
   * key that is renamed here has to change there too.
   */
  protected readonly tabs = [
    { key: 'product', text: 'ENQUIRY_PRODUCT' },
    { key: 'more', text: 'MORE_OF_REQUESTS' },
  ];
  /** The tab that was chosen last. */
  protected readonly tabStatus = signal<string | undefined>(undefined);
  /** The address of the form. It creates an enquiry when it opens. */
  protected readonly form = this._base._navigation.addressOf(['xrq', 'newproduct']);

  /**
   * The page adds a breadcrumb only on routes whose data sets `standsAlone`. `inject` may be
   * called here because a constructor runs in an injection context; it would fail in `switchtab`.
   */
  constructor() {
    super();
    if (!inject(ActivatedRoute).snapshot.data['standsAlone']) return;
    this._base._breadCrumbService.add(
      'New Request',
      '/newreqpage',
      'New Request',
      'Initiator',
      'breadCrumb_initiator',
      true,
      true,
    );
  }

  /**
   * Any key other than 'more' shows the part about the form.
   */
  protected switchtab(tab: string): void {
    this.tabStatus.set(tab);
  }
}
