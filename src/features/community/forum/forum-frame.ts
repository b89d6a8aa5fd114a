import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PageLink } from '#ui/page-link';
import { openForumPage } from './forum-page';

/** A page of the forum that has nothing to show yet, and leads on. */
@Component({
  selector: 'app-forum-frame',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        <p>{{ text() | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appLink]="next()">{{ link() | translate }}</a>
  `,
  imports: [PageLink, TranslatePipe],
})
export class ForumFrame {
  protected readonly page = openForumPage();

  readonly heading = input.required<string>();
  readonly text = input.required<string>();
  readonly link = input.required<string>();
  /** The address that follows, which belongs to no business model. */
  readonly next = input.required<string>();
}
