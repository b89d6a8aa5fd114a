/*
 * Shows learning paths with a search by name, filters if the plan has them, and actions on ticked
 * paths. A search by name goes from the text field through asked into listed, which fetches the
 * rows. Filters instead deliver their rows ready, with a function that finds them anew, and stay
 * in force until the next search by name. Either way the rows end in paths, which keeps just the
 * types that the plan holds. When a link leads away, the searched name goes to the common service
 * for a new path.
 */
import { Component, computed, ElementRef, inject, input, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, map, type Observable } from 'rxjs';
import { CommonService } from '#core/common.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { kept } from '#core/kept';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import { isOn } from '#protocol/is-on';
import {
  type AdminPathRow,
  type PathAction,
  type PathSearch,
  pathSearch,
} from '#protocol/learning-path-admin/learning-paths';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { isForBrowser } from '#ui/page-link';
import { type FilteredPaths, LpCommonFiltersComponent } from './lp-common-filters.component';
import { pathOutcomes } from './path-outcomes';

/** The differences between the lists of paths. */
export interface PathListPlan {
  readonly title: string;
  readonly about: string;
  readonly find: (search: PathSearch) => Observable<readonly AdminPathRow[] | null>;
  /** Whether the list has paths of this type, which is in capitals. */
  readonly holds: (type: string) => boolean;
  /** The address of the editor for its paths. */
  readonly editor?: string;
  /** Whether there are filters beside the search by name. */
  readonly hasFilters?: boolean;
  /** The actions on ticked paths; by default to activate, deactivate and delete them. */
  readonly actions?: ListActions<AdminPathRow>;
}

const pathTypes: Readonly<Record<string, string>> = {
  ASSESSMENT: 'PATH_OF_ASSESSMENTS',
  BLENDED: 'PATH_BLENDED',
  MASTER: 'PATH_MASTER',
};

/** A list of learning paths with a search by name. */
@Component({
  selector: 'app-path-list',
  templateUrl: './learning-path-list.html',
  styles: `
    @layer page {
      .find {
        display: flex;
        gap: var(--s1);
        max-width: 480px;
        margin-bottom: var(--s3);
      }
    }
  `,
  imports: [ListPage, LpCommonFiltersComponent, TranslatePipe],
})
export class LearningPathList {
  private readonly commonService = inject(CommonService);
  private readonly pathService = inject(AdminLearningPathService);
  private readonly say = injectSay();
  private readonly storage = inject(EncryptedStorage);

  readonly page = input.required<PageVisit>();
  readonly plan = input.required<PathListPlan>();

  // All three are kept while the user looks at a path.
  protected readonly searchFieldText = kept('name', '');
  private readonly asked = kept('asked', '');
  /** The search by filters that is in force, until there is one by name. */
  private readonly filtered = kept<FilteredPaths['search'] | undefined>('filtered', undefined);
  private readonly listed = load(
    ['LearningPath', 'LearningPathList', 'getLearningPathList'],
    () => {
      // The name is read even when filters are in force, so that this load depends on it: a later
      // search by name changes asked and thereby fetches the rows.
      const search = pathSearch(this.page().visitor.domainID, this.asked());
      const filtered = untracked(this.filtered); // a new one brings its paths along
      // Calls the search anew for each subscription, so a reload runs the filters again rather
      // than repeating an old result.
      if (filtered) return defer(filtered);
      return this.plan()
        .find(search)
        .pipe(map((rows) => rows ?? []));
    },
    [],
  );
  /**
   * The same state as listed, but with fewer rows. A type such as ' Master ' becomes 'MASTER'
   * before the plan sees it, and a missing one becomes ''.
   */
  protected readonly paths = {
    ...this.listed,
    value: computed(() =>
      this.listed
        .value()
        .filter(({ LearningPathType = '' }) =>
          this.plan().holds(LearningPathType.trim().toUpperCase()),
        ),
    ),
    // Goes through list, so a name that was typed but not yet searched counts too; renew repeats
    // the last request as it was.
    reload: () => this.list(),
    renew: () => this.listed.reload(),
  };
  protected readonly columns = computed((): readonly GridColumn<AdminPathRow>[] => {
    const { editor } = this.plan();
    return [
      {
        field: 'Name',
        title: 'NAME',
        ...(editor && { opens: ({ ID }) => [editor, this.storage.addressId(ID)] }),
      },
      {
        field: 'LearningPathType',
        title: 'PATH_TYPE',
        text: ({ LearningPathType }) => this.typeText(LearningPathType?.trim() || '-'),
      },
      {
        field: 'Active_Flag',
        title: 'STATUS',
        // The value is the same in each language; just the text is translated.
        value: ({ Active_Flag }) => (isOn(Active_Flag) ? 'Active' : 'Deactive'),
        text: ({ Active_Flag }) => this.say(isOn(Active_Flag) ? 'ACTIVE' : 'INACTIVE'),
      },
    ];
  });
  /**
   * Id 0 in the address stands for a new path.
   */
  protected readonly newPath = computed(() => {
    const { editor } = this.plan();
    return editor ? [editor, this.storage.addressId(0)] : undefined;
  });
  private readonly usualActions: ListActions<AdminPathRow, PathAction> = {
    name: 'LearningPathList',
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE', text: 'DEACTIVATE', question: 'DEACTIVATE_PATHS' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_PATHS' },
    ],
    // The ticked paths go in a single request, with ids 7 and 9 as '7,9'. A reply of null counts
    // as no results.
    send: (paths, Action) =>
      this.pathService
        .LPactions({
          Ref_Domain_ID: this.page().visitor.domainID,
          LearningPathIDs: paths.map(({ ID }) => ID).join(),
          Action,
          Response: '',
        })
        .pipe(
          map((results) => {
            const named = paths.map(({ ID, Name }) => [ID, Name] as const);
            return pathOutcomes(results ?? [], named, Action, this.say);
          }),
        ),
    lines: (lines) => lines as readonly MessageLine[],
  };
  protected readonly actions = computed(
    (): ListActions<AdminPathRow> => this.plan().actions ?? this.usualActions,
  );

  constructor() {
    // Clears a name left from an earlier visit, which a new path could otherwise get.
    this.commonService.setLPName('');
    const list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Heard before the link itself hears it, which may close this list at once.
    list.addEventListener('click', (click) => this.handOver(click), { capture: true });
  }

  private typeText(type: string): string {
    const text = pathTypes[type.toUpperCase()];
    return text ? this.say(text) : type;
  }

  /**
   * The filters are dropped first, or the load would run them again instead of the search by name.
   */
  protected searchLearningpathList(): void {
    this.filtered.set(undefined);
    this.list();
  }

  /**
   * Keeps the search for later reloads and shows its rows at once, without another request.
   */
  protected getLpList({ paths, search }: FilteredPaths): void {
    this.filtered.set(search);
    this.listed.set(paths);
  }

  /** Lists the paths anew; the filters in force stay. */
  private list(): void {
    // Setting asked to the text it already has would start nothing, so the same name needs an
    // explicit reload; another name starts the load by itself.
    if (this.asked() === this.searchFieldText()) this.listed.reload();
    else this.asked.set(this.searchFieldText());
  }

  /** Gives the searched name to a new path. */
  private handOver(click: MouseEvent): void {
    // Links among the filters are left out, because that component hands over the name from its
    // own fields. So are clicks that are left to the browser.
    const link = (click.target as Element).closest('a');
    if (link && !link.closest('app-lpcommonfilters') && !isForBrowser(click))
      this.commonService.setLPName(this.searchFieldText().trim());
  }
}
