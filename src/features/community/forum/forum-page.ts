import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { openPage, type PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';

/** Opens a page of the forum. Its breadcrumb trail has only the topics. */
export function openForumPage(): PageVisit {
  const say = injectSay();
  const trail = inject(BaseHelper)._breadCrumbService;
  trail.add(say('FORUM'), '/forum', say('FORUM'), 'forum', 'breadCrumb_forum', true, true);
  return openPage('forum');
}
