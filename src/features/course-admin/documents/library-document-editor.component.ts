/*
 * Edits a library document or enters a new one. The ID in the address decides what `stored` loads,
 * `known` keeps the last document that arrived, and the form takes its values from `known` without
 * losing what was typed. Saving goes the other way: the document is loaded again, the typed
 * changes are laid over it, the files are stored, and one record with all versions is sent. The
 * lists of languages and topics are shared with the dialogs that add to them, so a new entry
 * appears in the form's choices.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom, map, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { FileStore } from '#core/file-store';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { documentCategories } from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { choicesFrom } from '#ui/choice-field/choices-from';
import { afterUploads } from '#ui/edit-form/after-uploads';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { UploadsUnderWay } from '#ui/file-field/uploads-under-way';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { findTicked } from '#ui/pick-tree/topic-rows';
import { QuickAdd } from '#ui/quick-add/quick-add';
import { TagField } from '#ui/tag-field/tag-field';
import { topicsIn } from '../topics/admin-topics';
import { documentRule, savedWord, saveReplies, thumbnailRule } from './document-files';
import {
  type DocumentFiles,
  type DocumentForm,
  documentRecord,
  followVersion,
  type LoadedDocument,
  newDocument,
  presentVersion,
  readDocument,
  sizeOf,
} from './document-form';
import { documentQuickAdds } from './document-quick-adds';
import { DocumentVersions } from './document-versions';
import { LibraryDocumentService } from './library-document.service';

/** The document that was last loaded. */
interface Known {
  readonly id: number;
  readonly document?: LoadedDocument | undefined;
}

/**
 * Each pair is a form field and its label. `as const` keeps the field names as literal types, so
 * they can serve as keys of the form.
 */
const switches = [
  ['isActive', 'DOCUMENT_ACTIVE'],
  ['mayBeKept', 'DOCUMENT_DOWNLOAD'],
  ['hasRating', 'DOCUMENT_RATING'],
  ['isUserBased', 'DOCUMENT_BY_USER'],
  ['sendsMail', 'DOCUMENT_MAIL'],
] as const;

/** The editor for a document. Files of stored ones belong to their versions. */
@Component({
  selector: 'app-library-document-editor',
  templateUrl: './library-document-editor.component.html',
  imports: [
    ChoiceField,
    DocumentVersions,
    EditForm,
    FileField,
    FormField,
    FormRow,
    LoadFailed,
    NgTemplateOutlet,
    NzIconModule,
    PickTree,
    QuickAdd,
    TagField,
    TranslatePipe,
    UploadsUnderWay,
  ],
  host: { '(window:beforeunload)': '!uploads().length || $event.preventDefault()' },
})
export class LibraryDocumentEditorComponent extends BaseComponent {
  private readonly alertService = inject(AlertService);
  private readonly documentService = inject(LibraryDocumentService);
  private readonly fileStore = inject(FileStore);

  protected readonly page = openPage('addmodifylibrary');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * The route gives its present parameters on subscription, which `requireSync` relies on. As a
   * signal it also follows a new address while the component stays, as when clearAll leaves a
   * stored document.
   */
  private readonly address = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  /** The document's id; 0 for a new one. */
  protected readonly documentID = computed(() =>
    this._base._encryptedStorage.idIn(this.address().get('Ref_Document_ID') ?? ''),
  );

  protected readonly languages = this.page.load(
    'getSetLanguageList',
    () => this.documentService.getSetLanguageList({ domainID: this.domainID }),
    [],
  );
  protected readonly topics = this.page.load(
    'getTopicListData',
    () => this.documentService.getTopicList({ domainID: this.domainID }),
    [],
  );
  /**
   * A new document has the ID 0, so no request is made and the value stays undefined.
   */
  protected readonly stored = this.page.load<LoadedDocument | undefined>(
    'getDocumentDetails',
    () => (this.documentID() ? this.getDocumentDetails(this.documentID()) : of(undefined)),
    undefined,
  );
  protected readonly languageChoices = choicesFrom(this.languages, (rows) =>
    rows.map(({ languageID, name }) => ({ id: numberOf(languageID), text: name })),
  );
  protected readonly topicRows = computed(() =>
    topicsIn(this.topics.value()).map(({ id, name, parent }) => ({ id, text: name, parent })),
  );
  protected readonly categories = documentCategories;
  protected readonly switches = switches;
  protected readonly documentRule = documentRule;
  protected readonly thumbnailRule = thumbnailRule;

  /** The last document that has arrived. It stays while it loads again, and if that fails. */
  protected readonly known = linkedSignal<Known & { readonly isReady: boolean }, Known>({
    source: () => ({
      id: this.documentID(),
      document: this.stored.value(),
      isReady: this.stored.isReady(),
    }),
    // While document 507 loads again, the previous value is returned as the same object, so the
    // form isn't computed anew and keeps its input. If the ID changes from 507 to 508, the old
    // document is dropped at once, before the new one has arrived, so that its values can't be
    // saved under the other ID.
    computation: ({ document, id, isReady }, before) => {
      const isSame = before?.value.id === id;
      return isReady || !isSame ? { id, document: isReady ? document : undefined } : before.value;
    },
  });
  protected readonly form = form(
    linkedSignal<Known, DocumentForm>({
      source: this.known,
      // There are three cases. If the same document was known before, it has been loaded again,
      // and followVersion merges the new state with the typed values. If it arrives for the first
      // time, its own values fill the form. Without a document, the form starts with the values of
      // a new one.
      computation: ({ document, id }, before) => {
        const known = before?.source.id === id ? before.source.document : undefined;
        if (known && document) return followVersion(before?.value ?? newDocument, known, document);
        return document ? readDocument(document) : newDocument;
      },
    }),
    (path) =>
      validateTree(path, ({ fieldTree, value }) => {
        // A document ID of "0" counts as missing, like an empty one. For a stored document `file`
        // holds the path of its present version, so nobody has to choose a file again.
        const { categoryID, code, file, languageID, name, topics } = value();
        return [
          !languageID && (['languageID', 'Please Select Language.'] as const),
          ['', '0'].includes(code.trim()) && (['code', 'Please Enter Document ID.'] as const),
          !name.trim() && (['name', 'Please Enter Document Name.'] as const),
          !file && (['file', 'Please Select Document File.'] as const),
          !categoryID && (['categoryID', 'Please Select Document Type.'] as const),
          !topics.size && (['topics', 'SELECTCOURSETOPIC'] as const),
        ]
          .filter((fault) => fault !== false)
          .map(([field, message]) => ({
            kind: 'required',
            message,
            fieldTree: fieldTree[field],
          }));
      }),
    { submission: { action: () => this.submitdata() } },
  );
  /**
   * presentVersion falls back to an inactive version if none is active, so its flag still has to
   * be tested. A new document is not reported as hidden.
   */
  protected readonly isHidden = computed(() => {
    const { document } = this.known();
    return document !== undefined && !isOn(presentVersion(document)?.Active_Flag);
  });
  /** Whether the document can be saved, which needs its present versions. */
  protected readonly isReady = computed(() => this.stored.isReady() && !this.stored.isLoading());
  protected readonly uploads = this.fileStore.uploads;
  private readonly editForm = viewChild(EditForm);
  protected readonly adding = signal<'language' | 'topic' | undefined>(undefined);
  /**
   * Has to stand below `page`, `languages` and `topics`: fields are initialised in order, and this
   * call uses all three.
   */
  protected readonly quickAdds = documentQuickAdds(this.page, this.languages, this.topics);

  private getDocumentDetails(id: number) {
    return this.documentService.getModifyDocument(this.domainID, id).pipe(
      map((rows: readonly LoadedDocument[] | null) => {
        const [document] = rows ?? [];
        // An empty reply must fail here. Passed on as undefined, it would look like the value for
        // a new document.
        if (!document) throw new NotThere('There is no such document');
        return document;
      }),
    );
  }

  protected plusOf(name: 'language' | 'topic') {
    return this.quickAdds[name].title;
  }

  protected async clearAll(): Promise<void> {
    if (!(await this.editForm()?.mayLeave())) return;
    // If the form already shows a new document, the ID stays 0 after the navigation and nothing
    // would recompute the form, so it is reset here as well.
    this.form().reset(newDocument);
    const none = this._base._encryptedStorage.addressId(0);
    void this._base._navigation.navigate(['addmodifylibrary', none]);
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['modifylibrarystatus']);
  }

  private async submitdata(): Promise<void> {
    const { document, id } = this.known();
    const withFiles = async () => {
      // The document may have changed since it was opened, by a colleague or through a version's
      // dialog, so its present state is fetched before the record is built.
      const latest = document && ((await ask(this.getDocumentDetails(id))) ?? document);
      const entered = this.form().value();
      const opened = document ? readDocument(document) : newDocument;
      const topics = this.documentService.getTopicList({ domainID: this.domainID });
      await findTicked(entered.topics, opened.topics, topics, this.topics);
      // Compares three states: what was opened, what is typed and what is stored now. If the user
      // changed the ID from D-507 to D-1000 while a colleague added the keyword "shift", the
      // record carries both.
      const typed = latest ? overLatest(entered, opened, readDocument(latest)) : entered;
      const files = await this.storeFiles(typed);
      // If a file was refused there are no paths, and undefined is passed on instead of a record.
      return files && documentRecord(typed, id, latest, files, this.domainID);
    };
    const save = async () => {
      const { file, thumbnail } = this.form().value();
      const record = await afterUploads([file, thumbnail], withFiles);
      // Nothing is sent without a record. False counts as not saved, so the user stays on the page
      // with the values.
      if (!record) return false;
      const reply = await firstValueFrom(this.documentService.addDocument(record));
      // From "5|Document added|1" the words "Document added" are looked up, which mean success. A
      // reply without a second part gives an empty text, which is an error.
      return this.page.tell(savedWord(reply), saveReplies(!id));
    };
    const isSaved = await this.page.run('submitDocument', save, { adding: !id && this });
    // Stands before the check, so the page also scrolls up after a failed save.
    window.scrollTo({ top: 0 });
    if (!isSaved) return;
    await leaveAfter(this.page, 4000, () => this.leave());
  }

  /** Uploads the files. Resolves with undefined if one was refused, which the user has read. */
  private async storeFiles({ file, thumbnail }: DocumentForm): Promise<DocumentFiles | undefined> {
    // The thumbnail goes first. If it is refused the document's file isn't sent at all, and
    // `stored` takes over the refusal, so the one message below serves both cases.
    const picture = await this.fileStore.store(thumbnail, thumbnailRule);
    const stored = picture.refusal ? picture : await this.fileStore.store(file, documentRule);
    if (picture.refusal === undefined && stored.refusal === undefined) {
      // A text is the path of a file that is already stored, so there is nothing to measure. For a
      // stored document documentRecord takes path and size from its present version anyway.
      const size = file instanceof File ? sizeOf(file) : '';
      return { thumbnail: picture.path, path: stored.path, size };
    }
    this.alertService.error(stored.refusal ?? 'SOMETHING_WENT_WRONG', true);
    return undefined;
  }
}
