/*
 * Searches questions by topic, keyword and status, shows them in a grid and switches the ticked
 * ones on or off. The filter signals hold what is being entered, and getFaqList copies them into
 * wanted, which the load of questions reads; changing a filter alone therefore starts no search.
 * Links to the editor carry the question's id in their address. The way back carries an encrypted
 * word that can start a search by itself.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { firstAnswer } from '#core/first-answer';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { FaqRow } from '#protocol/content/faq';
import { isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { plainText } from '#ui/rich-text/plain-text';
import { TagField } from '#ui/tag-field/tag-field';
import { injectWayTo } from '#ui/way-to';
import { FaqAdminService } from '../faq-admin.service';
import { FaqTopicTree, loadTopics } from '../faq-topic-tree';

/**
 * The list of questions, with filters for topic, keyword and status. It is empty before the first
 * search.
 */
@Component({
  selector: 'app-faqadmin-faqlist',
  templateUrl: './faq-list.component.html',
  imports: [FaqTopicTree, FormRow, ListPage, TagField, TranslatePipe],
})
export class FaqListComponent extends BaseComponent {
  private readonly faqService = inject(FaqAdminService);
  private readonly leadTo = injectWayTo();
  private readonly say = injectSay();

  protected readonly page = openPage({
    module: 'FAQLIST',
    section: 'FAQLIST',
    action: 'CLASSROOMLISTCLICKED',
    message: 'FAQLIST',
    result: 'CLICKEDSUCCESSFUL',
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = loadTopics(this.page);

  protected readonly checkedKeys = kept<ReadonlySet<string>>('topics', new Set());
  protected readonly keywords = kept<ReadonlySet<string>>('keywords', new Set());
  protected readonly activeflag = kept('status', '');
  /** The filters of the last search: topics, keywords and status. */
  private readonly wanted = kept<readonly [string, string, string] | undefined>(
    'search',
    undefined,
  );
  private readonly onFirst = firstAnswer();
  /**
   * The three strings of wanted are spread into getFAQList in the order they were set, ahead of
   * the domain. All are strings, so a mix-up in their order would still compile. While wanted is
   * undefined there is no request.
   */
  protected readonly questions = load(
    ['Search FAQ List', 'FAQAdmin', 'getFaqList'],
    () => {
      const wanted = this.wanted();
      return (
        wanted &&
        this.faqService
          .getFAQList(...wanted, this.domainID)
          .pipe(this.onFirst(wanted, { next: () => this.showResults() }))
      );
    },
    [],
  );

  /**
   * Id 0 stands for a question that does not exist yet; the editor then begins with an empty
   * record.
   */
  protected readonly newQuestion = this.editor(0);
  private readonly topicNames = computed(
    () => new Map(this.topics.value().map(({ id, text }) => [id, text])),
  );
  protected readonly columns: readonly GridColumn<FaqRow>[] = [
    {
      field: 'Ref_Topic_ID',
      title: 'FAQ_TOPIC',
      // The map has string keys, so a Ref_Topic_ID of 7 is looked up as '7'. Until the topics are
      // loaded, or if the topic is not among them, the value is empty.
      value: ({ Ref_Topic_ID }) => this.topicNames().get(String(Ref_Topic_ID)) ?? '',
    },
    {
      field: 'Question',
      title: 'FAQ_QUESTION',
      value: ({ Question }) => plainText(Question),
      // A question that is only a picture has no plain text, so words take its place here; value
      // stays empty for it.
      text: ({ Question }) => plainText(Question) || this.say('FAQ_ONLY_PICTURE'),
      opens: ({ Ref_FAQ_ID }) => this.editor(Ref_FAQ_ID),
    },
    { field: 'FAQSearch', title: 'FAQ_KEYWORDS', isSpare: true },
    { field: 'Sequence', title: 'FAQ_SEQUENCE', isSpare: true },
    {
      field: 'Active_Flag',
      title: 'STATUS',
      value: ({ Active_Flag }) => (isOn(Active_Flag) ? 'Active' : 'Inactive'),
    },
  ];
  protected readonly actions: ListActions<FaqRow, '1' | '0'> = {
    name: ['FAQ Search', 'faqlist', 'activeDeactiveClicked'],
    inTickOrder: true,
    offered: [
      { flag: '1', text: 'ACTIVATE' },
      { flag: '0', text: 'DEACTIVATE' },
    ],
    // The ids go out as one string: rows 4 and 9 give '4,9'.
    send: (rows, flag) =>
      this.faqService.getActiveDeactive({
        Ref_Domain_ID: this.domainID,
        Ref_FAQ_IDs: rows.map(({ Ref_FAQ_ID }) => Ref_FAQ_ID).join(),
        FAQFlag: Number(flag),
      }),
    replies: { '': { type: 'error' }, '*': { type: 'success', keep: true } },
  };

  /**
   * comesFromEditor calls inject, which works only in an injection context, so this check has to
   * run during construction. A search that is already there is left as it is.
   */
  constructor() {
    super();
    // Whoever has added a question before any search sees it at once.
    if (!this.wanted() && this.comesFromEditor()) this.getFaqList();
  }

  protected getFaqList(): void {
    // Ticked topics 3 and 7 become '3,7', and an empty set becomes an empty string. The array is a
    // new one at each call, so by a signal's usual comparison the same filters count as a new
    // search.
    this.wanted.set([
      [...this.checkedKeys()].join(),
      [...this.keywords()].join(),
      this.activeflag(),
    ]);
  }

  /** Scrolls to the results, which stand below the filters. */
  private showResults(): void {
    this.leadTo(() => document.querySelector('app-admin-grid'));
  }

  private editor(id: number): readonly string[] {
    return ['faqadmin', 'addmodifyquestion', this._base._encryptedStorage.addressId(id)];
  }

  /**
   * The editor's redirectToFAQList puts the encrypted word 'true' into the address. Another word,
   * or one that makes decrypt throw, counts as not coming from there, and the page opens without a
   * search of its own.
   */
  private comesFromEditor(): boolean {
    const status = inject(ActivatedRoute).snapshot.params['status'] as string | undefined;
    try {
      return this._base._encryptedStorage.decrypt(status ?? '') === 'true';
    } catch {
      return false;
    }
  }
}
