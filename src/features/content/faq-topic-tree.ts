/*
 * Loads the topics as rows and shows them as a tree to tick. The caller of loadTopics holds the
 * result and passes it in as topics, so one list can serve several parts of a page. The tree gets
 * no rows until they are ready, and an error puts the offer of another try in its place.
 */
import { booleanAttribute, Component, inject, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { FaqAdminService } from './faq-admin.service';
import { pickRowsOf, topicsIn } from './faq-topic-rows';

/** Loads the topics for a tree with boxes. */
export function loadTopics(page: PageVisit): Loaded<readonly PickRow[]> {
  // inject needs an injection context, so this function has to be called from a field or a
  // constructor, not from a handler.
  const faqService = inject(FaqAdminService);
  const { domainID } = page.visitor;
  // Records without a usable id are dropped, and a parent of 0 is left out, so that row stands at
  // the top.
  return page.load(
    'getTopicList',
    () =>
      faqService
        .getTopicList({ domainID })
        .pipe(map((records): readonly PickRow[] => pickRowsOf(topicsIn(records)))),
    [],
  );
}

/** The tree of topics, or another try to load them. */
@Component({
  selector: 'app-faq-topic-tree',
  template: `
    @if (topics().error()) {
      <app-load-failed text="" [of]="topics()" />
    } @else {
      <app-pick-tree
        [label]="(single() ? 'FAQ_TOPIC' : 'FAQ_TOPICS') | translate"
        [rows]="topics().isReady() ? topics().value() : undefined"
        [single]="single()"
        [whole]="!single()"
        [(value)]="value"
      />
    }
  `,
  imports: [LoadFailed, PickTree, TranslatePipe],
})
export class FaqTopicTree {
  readonly topics = input.required<Loaded<readonly PickRow[]>>();
  /** Whether only one topic can be chosen. */
  readonly single = input(false, { transform: booleanAttribute });
  /**
   * The ids of the ticked topics as strings, such as '3' and '7', bound both ways to the tree.
   */
  readonly value = model.required<ReadonlySet<string>>();
}
