/*
 * Registers a survey page in the breadcrumb trail, then opens it under its name. It calls inject,
 * so it has to run in an injection context, such as a field initialiser.
 */
import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseHelper } from '#core/base.component';
import { openPage, type PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';

/** Adds a page of the surveys to the breadcrumb trail. */
export function openSurveyPage(name: string, title = name): PageVisit {
  const say = injectSay();
  const { snapshot } = inject(ActivatedRoute);
  // The segments that this route matched, joined without a slash in front.
  const address = snapshot.url.map(({ path }) => path).join('/');
  const trail = inject(BaseHelper)._breadCrumbService;
  trail.add(say(title), address, say('SURVEY'), 'survey', 'survey');
  return openPage(name);
}
