/*
 * Loads the questions for the visitor's domain and shows them grouped by topic. The reply goes
 * into `loaded`, and `groups` derives the tree from it with `groupFaq` whenever it changes, so the
 * template needn't know the flat lists.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { FaqReply } from '#protocol/home/topic-entries';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { OutsideLinks } from '#ui/outside-links';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';
import { FaqService } from './faq.service';
import { groupFaq } from './faq-topics';

/** The page with frequently asked questions by topic. */
@Component({
  selector: 'app-faq-index',
  templateUrl: './faq.component.html',
  imports: [EmptyState, NgTemplateOutlet, OutsideLinks, SafeHtmlPipe, TranslatePipe, Waiting],
})
export class FaqComponent extends BaseComponent {
  private readonly faqService = inject(FaqService);

  protected readonly page = openPage({
    module: 'FAQ',
    section: 'FAQ',
    action: 'FAQCLICKED',
    message: 'USERCLICKEDONFAQ',
  });
  /**
   * The empty object is the value until a reply arrives. `groupFaq` takes its missing lists as
   * empty, which gives no groups.
   */
  protected readonly loaded = load<FaqReply>(
    ['faq', 'index', 'getFAQData'],
    () => this.faqService.getFaqWithTopic(this.page.visitor.domainID),
    {},
  );
  protected readonly groups = computed(() => groupFaq(this.loaded.value()));

  constructor() {
    super();
    // `injectSay` needs the injection context, so it is called in the constructor. The title is
    // worked out here once.
    const title = injectSay()('FAQ');
    this._base._breadCrumbService.add(title, '/faq', title, 'faq', 'breadCrumb_faq', true, true);
  }
}
