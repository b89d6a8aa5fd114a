import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';

/** A page whose whole content the tenant has written. */
export interface TenantText {
  /** The setting that holds it, as HTML. */
  readonly setting: string;
  readonly title: string;
  readonly page: string;
  /** By this class a tenant's stylesheet finds the page. */
  readonly look: string;
}

@Component({
  selector: 'app-tenant-text',
  template: `
    <div class="page-head">
      <h1>{{ text.title | translate }}</h1>
    </div>
    @if (content) {
      <div class="prose" [innerHTML]="content | safeHtml"></div>
    } @else {
      <app-empty-state title="NO_TEXT_YET" />
    }
  `,
  imports: [EmptyState, SafeHtmlPipe, TranslatePipe],
  host: { '[class]': 'text.look' },
})
export class TenantTextComponent extends BaseComponent {
  protected readonly text = inject(ActivatedRoute).snapshot.data['text'] as TenantText;
  protected readonly page = openPage(this.text.page);
  protected readonly content = this._base._appSessionObject.readSettings(this.text.setting)[
    this.text.setting
  ];

  constructor() {
    super();
    const { page, title } = this.text;
    this._base._breadCrumbService.add(title, `/${page}`, title, page, '', true, true);
  }
}
