import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseHelper } from '#core/base.component';
import { openPage, type PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';

/** Enters a page below the surveys' first one into the trail. */
export function openSurveyPage(label: string): PageVisit {
  const { snapshot } = inject(ActivatedRoute);
  const address = snapshot.url.map(({ path }) => path).join('/');
  inject(BaseHelper)._breadCrumbService.add(
    label,
    address,
    injectSay()('SURVEY'),
    'survey',
    'survey',
  );
  return openPage(label);
}
