import { Component, computed, inject, input, signal } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { fileName } from '#core/file-address';
import type { FileRule } from '#core/file-rule';
import { injectSay } from '#core/say';
import type { UploadedDocument } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { isOn } from '#protocol/is-on';
import { queryText } from '#protocol/query-text';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { SearchLibraryComponent } from '#ui/library-search/search-library.component';
import { isFor, type Side } from './batch-draft';
import { BatchPage, inShort } from './batch-page';

const office = 'application/vnd.openxmlformats-officedocument';

const documentRule: FileRule = {
  moduleName: 'LIBRARYADMINDOCUMENT',
  path: ({ domainID: DomainID, userID: Ref_User_Id }) =>
    queryText(paths.saveFile, { DomainID, ModuleName: 'LIBRARYADMINDOCUMENT', Ref_User_Id }),
  logPlace: ['classroomtraining', 'TMSAdminViewComponent', 'addDocument'],
  types: [
    'application/msword',
    `${office}.wordprocessingml.document`,
    'application/vnd.ms-excel',
    `${office}.spreadsheetml.sheet`,
    'application/pdf',
    'application/vnd.ms-powerpoint',
    `${office}.presentationml.presentation`,
    'image/jpg',
    'image/jpeg',
    'image/gif',
    'image/png',
    'audio/mp3',
    'video/mp4',
    'video/mov',
    'video/mpeg',
    'application/zip',
    'application/x-rar-compressed',
    'application/x-7z-compressed',
    'application/x-zip-compressed',
    'video/quicktime',
  ],
  otherType: 'Invalid file format.',
  bytes: { below: 50_000_000, message: 'File size must be less than 50MB.' },
};

/** The documents of a batch for its participants, or for its trainers. */
@Component({
  selector: 'app-document-side',
  templateUrl: './document-side.html',
  styles: `
    @layer page {
      :host > strong {
        display: block;
        margin-bottom: var(--s1);
      }
      .ant-form-item-label {
        display: block;
        margin-bottom: 4px;
      }
      .add {
        align-self: end;
      }
      li {
        display: flex;
        align-items: center;
        justify-content: space-between;
      }
    }
  `,
  imports: [
    DialogFrame,
    FileField,
    FormField,
    FormRow,
    LoadFailed,
    NzIconModule,
    SearchLibraryComponent,
    TranslatePipe,
  ],
  host: { class: 'whole' },
})
export class DocumentSide {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();

  readonly side = input.required<Side>();

  protected readonly rule = documentRule;
  protected readonly docType = signal('Pre');
  /** The uploaded file that isn't added to the batch yet. */
  private readonly fileData = signal<File | undefined>(undefined);
  protected readonly file = computed(() => this.batch.form.files[this.side()]);
  protected readonly documents = computed(() =>
    this.batch.form
      .documents()
      .value()
      .filter((one) => isFor(this.side(), one)),
  );

  protected readonly library = this.batch.lists.documentList;
  private readonly ticked = computed(() => this.batch.form.libraryDocuments().value()[this.side()]);
  protected readonly linkedIds = computed(() => [...this.ticked()].map(Number));
  /** The names of chosen documents. One without a name was deleted, or the list hasn't loaded. */
  protected readonly linked = computed(() => {
    const names = new Map(
      this.library.value().map((one) => [String(one.Ref_Document_ID), one.Document_Name]),
    );
    return [...this.ticked()].map((id) => ({ id, name: names.get(id) ?? id }));
  });
  protected readonly isSearching = signal(false);
  /** A message that names documents which nobody will see. */
  protected readonly notice = computed(() => {
    const names = this.library
      .value()
      .filter(({ Active_Flag, Ref_Document_ID }) => {
        return this.ticked().has(String(Ref_Document_ID)) && !isOn(Active_Flag);
      })
      .map(({ Document_Name }) => `'${Document_Name}'`);
    return (
      names.length &&
      `The document ${names.join()} you have selected is inactive. Kindly go to the KMS Management to activate it so that the document(s) are visible on the Training Agenda page.`
    );
  });

  protected id(name: string): string {
    return `${this.side().toLowerCase()}-document-${name}`;
  }

  protected aboutOf({ docType, fileSize, pre_TrainingDoc }: UploadedDocument): string {
    const isBefore = docType ? docType !== 'Post' : Boolean(pre_TrainingDoc);
    return inShort(
      this.say(isBefore ? 'DOCUMENT_BEFORE' : 'DOCUMENT_AFTER'),
      fileSize && `${fileSize} MB`,
    );
  }

  protected addDocument(file: File): void {
    this.fileData.set(file);
  }

  protected addFile(): void {
    const path = this.file()().value();
    if (typeof path !== 'string' || !path) return;
    const file = this.fileData(); // undefined if another template has hidden the section meanwhile
    const docType = this.docType();
    const document: UploadedDocument = {
      documentName: file?.name ?? fileName(path),
      pre_TrainingDoc: docType === 'Post' ? '' : path,
      post_TrainingDoc: docType === 'Post' ? path : '',
      docType,
      userOrTrainer: this.side(),
      fileSize: file ? (file.size / 1024 / 1024).toFixed(2) : '',
    };
    this.batch.form.documents().value.update((all) => [...all, document]);
    this.file()().value.set('');
    this.fileData.set(undefined);
  }

  protected remove(document: UploadedDocument): void {
    this.batch.form.documents().value.update((all) => all.filter((one) => one !== document));
  }

  protected choose(ids: readonly number[]): void {
    const chosen = new Set(ids.map(String));
    this.batch.form.libraryDocuments().value.update((all) => ({ ...all, [this.side()]: chosen }));
  }

  protected unlink(id: string): void {
    this.choose(this.linkedIds().filter((one) => String(one) !== id));
  }
}
