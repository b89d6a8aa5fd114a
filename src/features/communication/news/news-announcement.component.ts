/*
 * Edits one entry, or adds new ones when the address holds no id. The loaded row fills the form
 * through a linked signal. On submit the entry is read again, the input is merged over it, the
 * files are uploaded, and `newsRecord` builds what is posted. After a successful save the form is
 * emptied; a changed entry then leads back to the list, while adding stays on the page for the
 * next one.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { pictureSize } from '#core/picture-size';
import type { ReplyTable } from '#core/reply-table';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import type { NewsRow } from '#protocol/communication/news';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { afterUploads } from '#ui/edit-form/after-uploads';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { Waiting } from '#ui/load-failed/waiting';
import { RichText } from '#ui/rich-text/rich-text';
import { NewsAnnouncementService } from './news-announcement.service';
import {
  attachmentRule,
  type NewsForm,
  newsForm,
  type NewsFiles,
  newsRecord,
  pictureRule,
  withNulls,
} from './news-record';

const listPage = ['newsandannouncementlist'];

/** News on their way: what was entered, over the entry as colleagues have left it. */
interface SentNews {
  /**
   * These are the merged values, which can differ from what the form showed when it was submitted.
   */
  readonly values: NewsForm;
  readonly files: NewsFiles;
  /**
   * The row as read during the submit, not the one the form was filled from. It is undefined for a
   * new entry.
   */
  readonly stored: NewsRow | undefined;
}

const replies: ReplyTable = {
  '*success*': { type: 'success', keep: true },
  '*': { type: 'error', keep: true },
};

/** The editor for news and announcements, with one picture and one file. */
@Component({
  selector: 'app-newsandannouncementmodule',
  templateUrl: './news-announcement.component.html',
  imports: [
    ChoiceField,
    DayField,
    EditForm,
    FileField,
    FormField,
    FormRow,
    RichText,
    TranslatePipe,
    Waiting,
  ],
})
export class NewsAnnouncementComponent extends BaseComponent {
  private readonly fileStore = inject(FileStore);
  private readonly newsService = inject(NewsAnnouncementService);
  private readonly say = injectSay();

  protected readonly page = openPage(
    {
      module: 'newsandannouncementmodule',
      section: 'newsandannouncementmodule',
      action: 'newsandannouncementmodule',
      message: 'Create Admin View Clicked',
      result: 'CLICKEDSUCCESSFUL',
      status: 'SUCCESS',
    },
    { component: 'newsannouncement.component' },
  );
  /**
   * The rest of the class tests this id for truth: a falsy one, 0 included, means a new entry.
   */
  protected readonly newsAnnouncIDs = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['newsAnnouncIDs'] as string | undefined,
  );
  /**
   * For a new entry the loader answers undefined at once, so the page gets ready without a
   * request.
   */
  protected readonly stored = this.page.load<NewsRow | undefined>(
    'getModifyNewsDetailsByID()',
    () => (this.newsAnnouncIDs ? this.loadNews() : of(undefined)),
    undefined,
  );
  protected readonly types = [
    { id: '0', text: this.say('NEWS') },
    { id: '1', text: this.say('ANNOUNCEMENT') },
  ];
  protected readonly pictureRule = pictureRule;
  protected readonly attachmentRule = attachmentRule;

  /**
   * The linked signal can be written by the form, yet starts again from the stored row whenever
   * that changes. Without a row `newsForm` gives blank fields, which is also the start for a new
   * entry.
   */
  protected readonly form = form(
    linkedSignal(() => newsForm(this.stored.value())),
    (path) => {
      // The type and the header are the two fields that must be filled; the others may stay empty.
      required(path.flag, { message: 'FIELD_MISSING' });
      needed(path.News_Header);
    },
    { submission: { action: () => this.addNewsDetail() } },
  );
  /** How many were saved on this page. Each save clears the form. */
  protected readonly added = signal(0);
  /** Whether the picture has another size than the usual one. It is sent all the same. */
  protected readonly isOddSize = signal(false);
  protected readonly title = computed(() => (this.newsAnnouncIDs ? 'CHANGE_NEWS' : 'NEW_NEWS'));

  protected async newsManage(file: File | string): Promise<void> {
    // A string is a path or empty, so there is nothing to measure. A picture whose size can't be
    // read gives undefined and raises no notice.
    const size = file instanceof File ? await pictureSize(file).catch(() => undefined) : undefined;
    // The usual size is 110 by 81, so 110 by 80 sets the notice. Without a size it is cleared,
    // which also removes the notice of an earlier picture.
    this.isOddSize.set(Boolean(size) && (size?.width !== 110 || size.height !== 81));
  }

  protected goToBack(): Promise<boolean> {
    return this._base._navigation.navigate(listPage);
  }

  private loadNews(): Observable<NewsRow> {
    const { domainID } = this.page.visitor;
    return this.newsService.getModifyNewsDetailsByID(this.newsAnnouncIDs, domainID).pipe(
      map(([row]) => {
        // The service answers with a list even for one id. An empty one is turned into an error,
        // so that a missing entry doesn't open as a blank form and a submit stops before anything
        // is uploaded.
        if (!row) throw new NotThere('There is no such entry');
        return row;
      }),
    );
  }

  private async addNewsDetail(): Promise<void> {
    // Read once before the first wait, so that changes made in the form during the uploads don't
    // get into this save.
    const entered = this.form().value();
    const withFiles = async (): Promise<SentNews | undefined> => {
      // Reads the entry again, since a colleague may have saved it after this page was opened. For
      // a new entry the falsy id becomes undefined.
      const stored = (this.newsAnnouncIDs && (await ask(this.loadNews()))) || undefined;
      // The order of the arguments matters: what was entered, the entry as the form was filled
      // from it, and the entry as it is now.
      const values = overLatest(entered, newsForm(this.stored.value()), newsForm(stored));
      const picture = await this.store(values.picture, pictureRule);
      // Compared with undefined and not tested for truth, so that an empty path passes and a
      // refusal stops the save. A refused picture also keeps the attachment from being uploaded.
      if (picture === undefined) return undefined;
      const attachment = await this.store(values.attachment, attachmentRule);
      if (attachment === undefined) return undefined;
      // An empty attachment path gives an empty name here, so the stored name doesn't outlive a
      // removed file.
      const storedName = attachment && stored?.SingleCourseFileName;
      // A newly chosen file brings its own name, and a kept one goes on with the stored name.
      const attachmentName =
        values.attachment instanceof File ? values.attachment.name : (storedName ?? '');
      const size =
        values.picture instanceof File
          ? await pictureSize(values.picture).catch(() => undefined)
          : undefined;
      // The size is left out unless a new picture could be measured; `newsRecord` then sends 0 for
      // height and width.
      const files = { picture, attachment, attachmentName, ...(size && { size }) };
      return { files, stored, values };
    };
    const sent = await this.page.run('addNewsDetail()', () =>
      afterUploads([entered.picture, entered.attachment], withFiles),
    );
    // Stops here without a message of its own: for a refused file `store` has already shown one.
    // The form keeps its input.
    if (!sent) return;
    const save = async () => {
      const { files, stored, values } = sent;
      const own = { id: this.newsAnnouncIDs, domainID: this.page.visitor.domainID, stored };
      const record = newsRecord(values, files, own);
      // The first save on this page sends empty fields as empty texts. Later ones send null for
      // them, because `added` is then above 0.
      const request = this.newsService.postAddModifyNews(this.added() ? withNulls(record) : record);
      const reply = await firstValueFrom(request);
      return this.page.tell(reply, replies);
    };
    const adding = !this.newsAnnouncIDs && this;
    const isSaved = await this.page.run('addNewsAnnounce()', save, { adding });
    if (!isSaved) return;
    // Reached after a successful save alone, so a failed one leaves the input in place for another
    // try.
    this.form().reset(newsForm());
    this.isOddSize.set(false);
    this.added.update((count) => count + 1);
    scrollTo({ top: 0 });
    // Waiting here keeps the submission under way until the page has been left.
    if (this.newsAnnouncIDs) await leaveAfter(this.page, 3000, () => this.goToBack());
  }

  /**
   * Uploads a file, and resolves with its path; undefined if it was refused. Then the form stays,
   * with a message.
   */
  private async store(file: File | string, rule: FileRule): Promise<string | undefined> {
    const { path, refusal } = await this.fileStore.store(file, rule);
    if (refusal !== undefined) this._base._alertService.error(refusal, true);
    return path;
  }
}
