import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { injectSay } from '#core/say';
import { FormRow } from '#ui/form-row/form-row';
import { openForumPage } from './forum-page';

/** The form for a new post. The forum doesn't accept any yet, so nothing is sent or stored. */
@Component({
  selector: 'app-newpost',
  templateUrl: './new-post.component.html',
  styleUrl: './new-post.component.css',
  imports: [FormRow, TranslatePipe],
})
export class NewPostComponent extends BaseComponent {
  protected readonly page = openForumPage();
  /** The name of the chosen file. */
  protected readonly attachment = signal('');

  constructor() {
    super();
    const say = injectSay();
    const trail = this._base._breadCrumbService;
    trail.add(say('NEWPOST'), '/forum/newpost', say('FORUM'), 'forum', 'breadCrumb_forum');
  }
}
