/*
 * Lists news and announcements by type and header, and activates or deactivates the ticked rows.
 * Submitting the form copies the filters into `wanted`, and the loader of `rows` reads that signal
 * to build its request, so the form fields themselves never start one. While `wanted` is undefined
 * nothing is asked for. A successful action on rows rewrites `wanted` as well, and going back
 * empties it.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { openPage } from '#core/open-page';
import { readReply, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { NewsRow } from '#protocol/communication/news';
import { yearFirst } from '#protocol/dates';
import { type GridColumn, pageSizes } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { NewsAnnouncementService } from './news-announcement.service';

/**
 * The catch-all entry makes an answer that isn't recognised as a success count as an error.
 */
const replies: ReplyTable = {
  '*success*': { type: 'success', keep: true },
  '*': { type: 'error', keep: true },
};
const place = 'newsannouncementlist.component';

/** The list of news and announcements. */
@Component({
  selector: 'app-newsandannouncementmodule',
  templateUrl: './news-announcement-list.component.html',
  imports: [ChoiceField, FormField, FormRoot, FormRow, ListPage, TranslatePipe],
})
export class NewsAnnouncementListComponent extends BaseComponent {
  private readonly newsService = inject(NewsAnnouncementService);
  private readonly say = injectSay();

  protected readonly page = openPage(
    {
      module: 'newsandannouncementmodule',
      section: 'newsandannouncementmodule',
      action: 'newsannouncementlist',
      message: 'Create Admin View Clicked',
      result: 'CLICKEDSUCCESSFUL',
      status: 'SUCCESS',
    },
    { component: place },
  );
  protected readonly types = [
    { id: '2', text: this.say('ALL') },
    { id: '0', text: this.say('NEWS') },
    { id: '1', text: this.say('ANNOUNCEMENT') },
  ];
  /**
   * The search starts with type '2', the id of ALL in `types`, and an empty header, so submitting
   * it untouched asks for everything.
   */
  protected readonly search = form(kept('criteria', { type: '2', header: '' }), {
    submission: { action: () => this.SearchNews(), onInvalid: showFirstFault },
  });
  /** The filters of the last search; undefined before the first. */
  protected readonly wanted = kept<{ readonly type: string; readonly header: string } | undefined>(
    'search',
    undefined,
  );
  protected readonly rows = this.page.load<readonly NewsRow[]>(
    'SearchNews()',
    () => {
      const wanted = this.wanted();
      const { domainID } = this.page.visitor;
      if (!wanted) return undefined;
      // Up to ten rows set the page size to their own number: 7 rows give 7, and no rows give 10,
      // since `0 || 10` is 10. A longer result leaves the size as it was.
      return this.newsService
        .getSearchNews(domainID, domainID, wanted.type, wanted.header)
        .pipe(tap(({ length }) => length <= 10 && this.pageSize.set(length || 10)));
    },
    [],
  );
  /** The number of rows on a page, which a short list also sets for the next one. */
  private readonly pageSize = signal(10);
  /**
   * Puts the current page size in place of the first standard choice for lists of more than ten
   * rows. After a result of 7 rows, one of 40 offers 7 first, then what `pageSizes(40)` holds
   * after its first entry.
   */
  protected readonly sizes = computed(() => {
    const first = this.pageSize();
    return (count: number) =>
      count > 10 ? [first, ...pageSizes(count).slice(1)] : pageSizes(count);
  });
  protected readonly columns: readonly GridColumn<NewsRow>[] = [
    { field: 'News_Header', title: 'NEWS_HEADER', opens: ({ NewID }) => this.editor(NewID) },
    {
      field: 'flag',
      title: 'TYPE',
      // `Number` lets the flag arrive as 1 or '1'. Any other value, a missing one included, reads
      // as NEWS.
      text: ({ flag }) => this.say(Number(flag) === 1 ? 'ANNOUNCEMENT' : 'NEWS'),
    },
    { field: 'News_Date', title: 'NEWS_DATE', value: ({ News_Date }) => yearFirst(News_Date) },
    { field: 'Status', title: 'STATUS' },
  ];
  protected readonly newPage = ['newsandannouncement'];
  protected readonly actions: ListActions<NewsRow> = {
    name: ['newsandannouncementmodule', place, 'NewsAnnounceManage()'],
    offered: [{ flag: 'ACTIVATE' }, { flag: 'DEACTIVATE' }],
    inTickOrder: true,
    whenNone: 'Pleas select at least one news/announcement',
    // Sends one request for all the rows, with their ids as one text: rows 4 and 9 become `4,9`.
    send: (rows, Action) => {
      const ids = rows.map(({ NewID }) => NewID).join();
      const request = { Ref_Domain_ID: this.page.visitor.domainID, Action, NewsID: ids };
      return this.newsService.getManageNews(request);
    },
    replies,
    // The next search keeps the type, but not the title.
    lines: (reply) => {
      const { meaning } = readReply(reply, replies);
      if (meaning.type === 'success') {
        // Before a first search there are no filters to change, so undefined stays undefined.
        this.wanted.update((wanted) => wanted && { ...wanted, header: '' });
      }
      return [];
    },
  };

  protected SearchNews(): Promise<void> {
    // The filters must be copied before the next line empties the header field, or the search
    // would run without the header.
    this.wanted.set({ ...this.search().value() });
    this.search.header().value.set('');
    // The form's action has to return a promise. This one is resolved at once and doesn't wait for
    // the rows.
    return Promise.resolve();
  }

  protected goBack(): void {
    this.wanted.set(undefined);
    this._base._alertService.clear();
  }

  private editor(id: number): readonly string[] {
    // The id is put into its address form here, and the editor reads it back with `idIn`.
    return ['newsandannouncement', this._base._encryptedStorage.addressId(id)];
  }
}
