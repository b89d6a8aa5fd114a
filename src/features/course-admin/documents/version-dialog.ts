/*
 * Adds a version to a document or changes one, depending on whether `version` is set. Saving
 * stores the file first, then reads the document again, lays the typed values over the latest
 * version and posts document and version as one record. A refusal ends up in `fault` and leaves
 * the dialog open; `closed` is emitted after a successful save or when the frame itself closes.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import type { PageVisit } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import { readReply } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import type { StoredVersion } from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { documentRule, savedWord, saveReplies } from './document-files';
import {
  type LoadedDocument,
  shownFileName,
  sizeOf,
  type VersionForm,
  versionRecord,
  versionsOf,
} from './document-form';
import { LibraryDocumentService } from './library-document.service';

/**
 * Without an argument this gives the start of a new version, with an empty name and file. Saving
 * uses it too, to bring stored versions into the shape of the form so that they can be compared
 * with what was typed.
 */
const readVersion = (version?: StoredVersion): VersionForm => ({
  name: version?.Document_Name ?? '',
  file: version?.FilePath ?? '',
  isActive: isOn(version?.Active_Flag),
  sendsMail: isOn(version?.Send_Mail),
});

/** The dialog for a version of a document. A new one needs a file. */
@Component({
  selector: 'app-version-dialog',
  template: `
    <app-dialog-frame
      id="addVersion_pop"
      button="SAVE"
      [title]="version() ? 'CHANGE_VERSION' : 'ADD_VERSION'"
      [busy]="page().busy()"
      [fault]="page().busy() ? '' : fault()"
      [form]="form"
      (closed)="closed.emit()"
    >
      <app-form-row needed for="version-name" label="NAME" [field]="form.name">
        <input class="ant-input" id="version-name" autocomplete="off" [formField]="form.name" />
      </app-form-row>
      @if (version(); as one) {
        <p>{{ fileName(one.FilePath) }}</p>
      } @else {
        <app-form-row needed for="version-file" label="DOCUMENT_FILE" [field]="form.file">
          <app-file-field id="version-file" [formField]="form.file" [rule]="rule()" />
        </app-form-row>
      }
      <div class="choices">
        <label>
          <input type="checkbox" [formField]="form.isActive" />
          {{ 'VERSION_ACTIVE' | translate }}
        </label>
        <label>
          <input type="checkbox" [formField]="form.sendsMail" />
          {{ 'DOCUMENT_MAIL' | translate }}
        </label>
      </div>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, FileField, FormField, FormRow, TranslatePipe],
})
export class VersionDialog {
  private readonly documentService = inject(LibraryDocumentService);
  private readonly fileStore = inject(FileStore);

  readonly page = input.required<PageVisit>();
  /**
   * Serves only for its id when saving, because the content is read afresh by then.
   */
  readonly document = input.required<LoadedDocument>();
  /** The version; undefined for a new one. */
  readonly version = input<StoredVersion>();
  readonly closed = output();

  protected readonly fileName = shownFileName;
  /**
   * The template hides this while the page is busy, and each save clears it first, so an old
   * message doesn't come back after a new attempt.
   */
  protected readonly fault = signal('');
  /**
   * The model is linked to `version`: typing changes only the form's own copy, while another
   * version from the parent starts the form anew and drops what was typed.
   */
  protected readonly form = form(
    linkedSignal(() => readVersion(this.version())),
    (path) => {
      needed(path.name, 'Please Enter Document Name.');
      validate(path.file, ({ value }) =>
        value() ? undefined : { kind: 'required', message: 'Please Select Document File.' },
      );
    },
    { submission: { action: () => this.addNewVersion() } },
  );
  /** The rule for the file, which can be chosen only once the version has a name. */
  protected readonly rule = computed((): FileRule => {
    // Spaces alone are no name: "  " is trimmed to "", and every file is then turned down with
    // ENTER NAME. Reading the field's signal here makes the rule change as soon as a name is
    // typed.
    const isNamed = this.form.name().value().trim() !== '';
    return isNamed
      ? documentRule
      : { ...documentRule, accepts: () => false, otherType: 'ENTER NAME' };
  });

  /** The document as colleagues have left it, since it is saved with the version. */
  private async latest(): Promise<LoadedDocument> {
    const id = numberOf(this.document().Ref_Document_ID);
    const request = this.documentService.getModifyDocument(this.page().visitor.domainID, id);
    // A null reply counts as an empty list. Both leave `latest` undefined and end in NotThere, so
    // a version is never posted without its document.
    const [latest] = (await ask<readonly LoadedDocument[] | null>(request)) ?? [];
    if (!latest) throw new NotThere('There is no such document');
    return latest;
  }

  private async addNewVersion(): Promise<void> {
    // Values and version are taken once, before the first wait, so that the whole save works with
    // the same state even if the inputs change meanwhile.
    const typed = this.form().value();
    const version = this.version();
    const replies = saveReplies(!version);
    this.fault.set('');
    const save = async () => {
      // Storing comes before reading the document, so the time a large file takes doesn't widen
      // the gap in which a colleague's change could be overwritten. A refused file stops here,
      // with nothing posted about the version.
      const stored = await this.fileStore.store(typed.file, documentRule);
      if (stored.refusal !== undefined) {
        this.fault.set(stored.refusal);
        return false;
      }
      const document = await repeatable(this.latest());
      // Ids are compared as numbers, so "7" and 7 are the same version.
      const latest = versionsOf(document).find(
        (one) => numberOf(one.Ref_VersionLog_ID) === numberOf(version?.Ref_VersionLog_ID),
      );
      // overLatest needs all three states, typed, as opened and as stored now, to tell the user's
      // changes from a colleague's. If the version isn't found in the document, the typed values
      // are used as they are.
      const values = latest ? overLatest(typed, readVersion(version), readVersion(latest)) : typed;
      // A newly chosen file brings its own path and size. Otherwise the field holds the stored
      // path, and the size comes from the latest version, then from the opened one, then is left
      // empty.
      const file =
        typed.file instanceof File
          ? { FilePath: stored.path, FileSize: sizeOf(typed.file) }
          : { FilePath: values.file as string, FileSize: (latest ?? version)?.FileSize ?? '' };
      const record = versionRecord(
        { ...values, name: typedText(values.name, latest?.Document_Name) },
        document,
        file,
        numberOf(version?.Ref_VersionLog_ID),
        this.page().visitor.domainID,
      );
      const reply = await firstValueFrom(this.documentService.addDocument(record));
      const { meaning, word } = readReply(savedWord(reply), replies);
      // What `tell` returns becomes the result of the save, and so decides below whether the
      // dialog closes.
      if (meaning.type === 'success') return this.page().tell(word, replies);
      this.fault.set(meaning.text ?? word);
      return false;
    };
    // `adding` carries this dialog only for a new version; for a change it is false.
    const isSaved = await this.page().run('addNewVersion', save, { adding: !version && this });
    if (isSaved) this.closed.emit();
  }
}
