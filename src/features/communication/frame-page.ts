import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';

/** A page for communication that is still empty. */
@Component({
  selector: 'app-frame-page',
  template: `
    <div class="page-head global_header">
      <h1 class="adminglobal_page_header">{{ title | translate }}</h1>
    </div>
    <app-empty-state title="NOTHING_HERE_YET" text="NOTHING_HERE_YET_TEXT" />
  `,
  imports: [EmptyState, TranslatePipe],
})
export class FramePage {
  protected readonly title = inject(ActivatedRoute).snapshot.data['title'] as string;
  protected readonly page = openPage(this.title.toLowerCase());
}
