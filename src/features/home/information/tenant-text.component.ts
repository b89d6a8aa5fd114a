import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { EmptyState } from '#ui/empty-state/empty-state';
import { OutsideLinks } from '#ui/outside-links';
import { PageLink } from '#ui/page-link';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';

/** A page with a text from the tenant's settings, or with fixed questions and answers. */
export interface TenantText {
  /** The setting with its text as HTML. */
  readonly setting?: string;
  /**
   * The text keys of its questions. "ASKED_" is put before them for the question, "ANSWER_" for the
   * answer.
   */
  readonly questions?: readonly string[];
  readonly title: string;
  readonly page: string;
  /** The page's class, for tenants' stylesheets. */
  readonly look: string;
  readonly icon?: string;
  /** The links at its end: for visitors to the registration, for others to the home page. */
  readonly waysBack?: readonly ('registration' | 'home')[];
}

@Component({
  selector: 'app-tenant-text',
  templateUrl: './tenant-text.component.html',
  imports: [EmptyState, OutsideLinks, PageLink, SafeHtmlPipe, TranslatePipe],
  styles: `
    @layer page {
      .accordian-body {
        max-width: 68ch;
        font: var(--type-text);
      }
      .ask {
        padding-top: var(--s2);
        border-top: 1px solid var(--line);
      }
    }
  `,
  host: { '[class]': 'text.look' },
})
export class TenantTextComponent extends BaseComponent {
  protected readonly text = inject(ActivatedRoute).snapshot.data['text'] as TenantText;
  protected readonly page = openPage(this.text.page);
  protected readonly content = this.readContent();
  protected readonly wayBack = computed(() => {
    const { isSignedIn } = this.page.visitor;
    if (!this.text.waysBack?.includes(isSignedIn ? 'home' : 'registration')) return undefined;
    return isSignedIn
      ? { text: 'BACK_HOME', address: this._base._navigation.addressOf(['index']) }
      : { text: 'BACK_TO_REGISTRATION', address: '/b2cinvestorregistration' };
  });
  protected readonly contact = this._base._navigation.addressOf(['contact']);

  constructor() {
    super();
    if (!this.page.visitor.isSignedIn) return; // visitors have no breadcrumb trail
    const { icon = '', page, title } = this.text;
    const say = injectSay();
    const [label, heading] = icon ? [say(page), say(title)] : [title, title];
    this._base._breadCrumbService.add(label, `/${page}`, heading, page, icon, true, true);
  }

  private readContent(): string {
    const { setting } = this.text;
    return (setting && this._base._appSessionObject.readSettings(setting)[setting]) ?? '';
  }
}
