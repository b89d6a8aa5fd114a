import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { FaqRow } from '#protocol/content/faq';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { TagField } from '#ui/tag-field/tag-field';
import { FaqAdminService } from '../faq-admin.service';
import { pickRowsOf, topicsIn } from '../faq-topic-rows';

/** Finds questions by topic, keyword and status. Nothing is looked for before somebody searches. */
@Component({
  selector: 'app-faqadmin-faqlist',
  templateUrl: './faq-list.component.html',
  imports: [FormRow, ListPage, LoadFailed, PickTree, TagField, TranslatePipe],
})
export class FaqListComponent extends BaseComponent {
  private readonly faqService = inject(FaqAdminService);

  protected readonly page = openPage({
    module: 'FAQLIST',
    section: 'FAQLIST',
    action: 'CLASSROOMLISTCLICKED',
    message: 'FAQLIST',
    result: 'CLICKEDSUCCESSFUL',
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = this.page.load(
    'getTopicList',
    () =>
      this.faqService
        .getTopicList({ domainID: this.domainID })
        .pipe(map((records) => pickRowsOf(topicsIn(records)))),
    [],
  );

  protected readonly checkedKeys = signal<ReadonlySet<string>>(new Set());
  protected readonly keywords = signal<ReadonlySet<string>>(new Set());
  protected readonly activeflag = signal('');
  /** The filters of the last search: topics, keywords, status. */
  private readonly wanted = signal<readonly [string, string, string] | undefined>(
    this.comesFromEditor() ? ['', '', ''] : undefined,
  );
  protected readonly questions = this.page.load(
    'getFaqList',
    () => {
      const wanted = this.wanted();
      return wanted && this.faqService.getFAQList(...wanted, this.domainID);
    },
    [],
  );

  protected readonly newQuestion = this.editor(0);
  protected readonly columns: readonly GridColumn<FaqRow>[] = [
    { field: 'TopicName', title: 'FAQ_TOPIC' },
    {
      field: 'Question',
      title: 'FAQ_QUESTION',
      value: ({ Question }) => plainText(Question),
      opens: ({ Ref_FAQ_ID }) => this.editor(Ref_FAQ_ID),
    },
    { field: 'FAQSearch', title: 'FAQ_KEYWORDS', isSpare: true },
    { field: 'Sequence', title: 'FAQ_SEQUENCE', isSpare: true },
    {
      field: 'Active_Flag',
      title: 'STATUS',
      value: ({ Active_Flag }) => (Number(Active_Flag) === 1 ? 'Active' : 'Inactive'),
    },
  ];
  protected readonly actions: ListActions<FaqRow, '1' | '0'> = {
    name: 'activeDeactiveClicked',
    offered: [
      { flag: '1', text: 'ACTIVATE' },
      { flag: '0', text: 'DEACTIVATE' },
    ],
    send: (rows, flag) =>
      this.faqService.getActiveDeactive({
        Ref_Domain_ID: this.domainID,
        Ref_FAQ_IDs: rows.map(({ Ref_FAQ_ID }) => Ref_FAQ_ID).join(),
        FAQFlag: Number(flag),
      }),
    replies: () => ({ '*': { type: 'success', keep: true } }),
  };

  protected getFaqList(): void {
    this.wanted.set([
      [...this.checkedKeys()].join(),
      [...this.keywords()].join(),
      this.activeflag(),
    ]);
  }

  private editor(id: number): readonly string[] {
    return ['faqadmin', 'addmodifyquestion', this._base._encryptedStorage.addressId(id)];
  }

  private comesFromEditor(): boolean {
    const status = inject(ActivatedRoute).snapshot.params['status'] as string | undefined;
    try {
      return this._base._encryptedStorage.decrypt(status ?? '') === 'true';
    } catch {
      return false;
    }
  }
}

function plainText(html = ''): string {
  return new DOMParser().parseFromString(html, 'text/html').body.textContent.trim();
}
