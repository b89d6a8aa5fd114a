/*
 * Builds a row of links to the pages of the request workflow and leaves out the one that leads to
 * the current page. The list is made once, when the component is created, from the address and the
 * role at that moment.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { pageAddress } from '#core/page-address';
import { PageLink } from '#ui/page-link';
import { XrqManageRequestService } from './role/xrq-manage-request.service';

/** Links to the other pages of the request workflow. */
@Component({
  selector: 'app-workflow-links',
  styles: '@layer page { nav { margin-block: var(--s4) 0; } }',
  template: `
    <nav class="filter-actions" [attr.aria-label]="'MORE_OF_REQUESTS' | translate">
      @for (link of links; track link.text) {
        <a [appLink]="link.address">{{ link.text | translate }}</a>
      }
    </nav>
  `,
  imports: [PageLink, TranslatePipe],
})
export class WorkflowLinks {
  private readonly navigation = inject(NavigationService);

  /**
   * The last part of the address, such as 'managerequest' for one that ends in
   * 'xrq/managerequest'. The filter below drops a link if this is one of its words or its `also`.
   */
  private readonly here = pageAddress().split('/').at(-1) ?? '';
  /**
   * Without a role, the link to a new request is left out.
   */
  private readonly role = inject(XrqManageRequestService).getUserType();

  protected readonly links = [
    { text: 'PRODUCT_ENQUIRIES', words: ['xrq', 'managerequest'] },
    ...(this.role ? [{ text: 'NEW_REQUEST', words: ['newreqpage'] }] : []), // others get no form
    { text: 'EXAMPLE_REQUESTS', words: ['xrquser'] },
    { text: 'EXAMPLE_FOR_SUPPLIERS', words: ['supplier'], also: 'supplierpage' },
    { text: 'DILIGENCE_REQUESTS', words: ['initiator'] },
  ]
    // This page may have two addresses.
    .filter(({ also = '', words }) => ![...words, also].includes(this.here))
    .map(({ text, words }) => ({ text, address: this.navigation.addressOf(words) }));
}
