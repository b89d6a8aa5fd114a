/*
 * Shows an example request to a reviewer, with the stage from the address in its heading. The
 * stage is read once, when the page is created, and turned into a name that the template
 * translates. The category tree is left out at first and appears when the callback given to the
 * page has set its signal.
 */
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { enterRequestTrail } from '../request-trail';
import { XrqRoleSwitchComponent } from '../role/xrq-role-switch.component';
import { WorkflowLinks } from '../workflow-links';
import { exampleCategory } from './categories';
import { ExampleRequest } from './example-request';
import { stageText } from './sample-requests';
import { TreeviewComponent } from './treeview.component';

/** An example of a request as reviewers see it. */
@Component({
  selector: 'app-xrq-xrqreviewpage',
  template: `
    <div class="xrq_review_page">
      <div class="page-head">
        <div>
          <h1>{{ 'EXAMPLE_REVIEW' | translate: { stage: stage | translate } }}</h1>
          <p>{{ 'EXAMPLE_TEXT' | translate }}</p>
        </div>
      </div>
      <app-xrq-xrqform />
      <app-example-request />
      @if (showTree()) {
        <h2 class="category">{{ 'PRODUCT_CATEGORY' | translate }}</h2>
        <treeview [treeData]="treeNodes" />
      }
      <app-workflow-links />
    </div>
  `,
  styleUrl: './xrq-review-page.component.css',
  imports: [
    ExampleRequest,
    TranslatePipe,
    TreeviewComponent,
    WorkflowLinks,
    XrqRoleSwitchComponent,
  ],
  encapsulation: ViewEncapsulation.None,
})
export class XrqReviewPageComponent extends BaseComponent {
  protected readonly page = openPage('XrqReviewPageModule', {
    component: 'XrqReviewPageComponent',
  });
  /** The stage of the opened request. */
  protected readonly flag = String(inject(ActivatedRoute).snapshot.params['id'] ?? 1);
  /**
   * Needs `flag`, which has to stand above it, as fields are set in order. Without an id the flag
   * is '1', which gives 'PE-Review Initiated'; an unknown one such as '9' gives '9' itself.
   */
  protected readonly stage = stageText(this.flag);
  protected readonly treeNodes = exampleCategory;
  protected readonly showTree = signal(false);

  /**
   * The fields are set before this body goes on after `super()`, so `page` can be used here.
   */
  constructor() {
    super();
    enterRequestTrail('Product Request');
    this.page.after(5000, () => this.showTree.set(true));
  }
}
