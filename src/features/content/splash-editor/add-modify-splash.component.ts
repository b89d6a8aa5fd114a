/*
 * Loads one splash page, or an empty record for a new one, into a signal form and saves it. A save
 * first checks the length of a text, then sees to the file, puts the entered values over the
 * latest stored record and sends the result. The word in the reply decides what follows: a taken
 * name keeps the editor open, a success is logged and leads back to the list. An ID that is falsy
 * means a new page throughout.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { form, FormField, type SchemaPath, validate } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { FileStore } from '#core/file-store';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { typedText } from '#core/typed-text';
import type { SplashRecord, SplashUpload } from '#protocol/content/splash';
import { dayText } from '#protocol/dates';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { afterUploads } from '#ui/edit-form/after-uploads';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { RichText } from '#ui/rich-text/rich-text';
import { AddModifySplashService } from './add-modify-splash.service';
import {
  fileOf,
  filmRule,
  frequencies,
  isTooLong,
  newSplash,
  pictureRule,
  readSplash,
  splashFaults,
  uploads,
} from './splash-form';

/**
 * These names must match the keys that splashFaults returns, since the validators look up their
 * message by them.
 */
const fields = ['name', 'upload', 'text', 'picture', 'film', 'frequency', 'expiry'] as const;
/** What learners see goes by its kind. */
const contentParts = ['upload', 'text', 'picture', 'film'] as const;

/**
 * The editor for a splash page, which learners see after the sign-in: a text, a picture or a film.
 */
@Component({
  selector: 'app-admin-addmodifysplash',
  templateUrl: './add-modify-splash.component.html',
  imports: [ChoiceField, DayField, EditForm, FileField, FormField, FormRow, LoadFailed, RichText],
})
export class AddModifySplashComponent extends BaseComponent {
  private readonly splashService = inject(AddModifySplashService);
  private readonly fileStore = inject(FileStore);

  protected readonly page = openPage('splashmodule', { component: 'addmodifysplash.component' });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly splashID = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['Ref_Splash_ID'] as string | undefined,
  );
  protected readonly uploads = uploads;
  protected readonly frequencies = frequencies;
  protected readonly pictureRule = pictureRule;
  protected readonly filmRule = filmRule;

  /**
   * A new page needs no request: its empty record comes from newSplash.
   */
  protected readonly stored = this.page.load(
    'getModifySplashListData',
    () => (this.splashID ? this.loadSplash() : of(newSplash(this.domainID))),
    newSplash(this.domainID),
  );
  /**
   * The values start from the stored record and are derived again when that changes, which
   * replaces what was typed.
   */
  protected readonly form = form(
    linkedSignal(() => readSplash(this.stored.value())),
    (path) => {
      for (const field of fields) {
        // Each field is judged with the whole form, because a fault can depend on another field: a
        // missing text matters only when the kind is "Text". An empty message means that there is
        // no fault.
        validate(path[field] as SchemaPath<unknown>, ({ valueOf }) => {
          const message = splashFaults(valueOf(path), dayText(new Date()))[field];
          return message ? { kind: 'splash', message } : undefined;
        });
      }
    },
    { submission: { action: () => this.save() } },
  );

  /**
   * The order is that of the keys in splashFaults. Fields without a fault are included as "".
   */
  protected readonly faultOrder = computed(() =>
    Object.values(splashFaults(this.form().value(), dayText(new Date()))),
  );

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['modifydeletesplash']);
  }

  /**
   * The values are read once at the start, so what is typed during an upload doesn't get into this
   * save. A text that is too long ends it before anything is sent.
   */
  private async save(): Promise<void> {
    const entered = this.form().value();
    if (entered.upload === 'Text' && isTooLong(entered.text)) {
      await this._base._modalService.error('Max 500 Character Allowed!');
      return;
    }
    // Asks for the stored page again instead of relying on the one from the opening, so that a
    // change made by someone else meanwhile isn't overwritten. For a new page, or without an
    // answer, the opened record serves as the latest.
    const withFile = async () => {
      const opened = this.stored.value();
      const latest = (this.splashID && (await ask(this.loadSplash()))) || opened;
      const value = overLatest(entered, readSplash(opened), readSplash(latest), contentParts);
      // The rule goes by the merged kind, not the entered one. filmRule is also what a text gets,
      // for which fileOf gives "".
      const rule = value.upload === 'Image' ? pictureRule : filmRule;
      const { path, refusal } = await this.fileStore.store(fileOf(value), rule);
      // A refusal is shown here and gives undefined. That ends `save` before its request, and
      // without a word `tell` isn't called.
      if (refusal === undefined) return { latest, path, value };
      this._base._alertService.error(refusal, true);
      return undefined;
    };
    const save = async () => {
      const sent = await afterUploads([fileOf(entered)], withFile);
      if (!sent) return undefined;
      const { latest, path, value } = sent;
      const { name, upload, text, frequency, expiry } = value;
      // assignmentType is taken out of the stored record because it is sent only for a new page.
      // The other stored values go along first, so that the form's values below them win and those
      // that the form lacks, such as the status, are kept.
      const { assignmentType, ...stored } = latest;
      const reply = await firstValueFrom(
        this.splashService.addModifySplash({
          ...stored,
          splashID: this.splashID,
          splashName: typedText(name, stored.splashName),
          uploadType: upload as SplashUpload,
          splashText: upload === 'Text' ? text : '',
          uploadAttachment: path,
          frequency,
          splashExpiry: expiry.replaceAll('-', '/'),
          ...(!this.splashID && { assignmentType }),
          domain_ID: this.domainID,
        }),
      );
      // A reply without a word becomes an error text, which `tell` handles by its "*" entry.
      return reply?.[0]?.Response || 'SOMETHING_WENT_WRONG';
    };
    const word = await this.page.run('SaveData()', save, { adding: !this.splashID && this });
    if (word) await this.tell(word);
  }

  /**
   * A taken name is reported on the page itself, which scrolls up to show it, so that the name can
   * be corrected. Other words go to a dialog.
   */
  private async tell(word: string): Promise<void> {
    if (word === 'Splash Name Already Exists.') {
      this._base._alertService.error(word, true);
      window.scrollTo({ top: 0 });
      return;
    }
    const isDone = await this.page.tellInDialog(word, {
      'Splash Added Successfully.': { type: 'success' },
      'Splash Modified Successfully.': { type: 'success' },
      '*': { type: 'error' },
    });
    // After an error the editor stays as it is. Only the two successes are logged and followed by
    // leaving.
    if (!isDone) return;
    const isNew = word === 'Splash Added Successfully.';
    const result = isNew ? 'SPLASHSUCCESS' : 'MODIFYSPLASHSUCCESS';
    this.page.log({
      module: isNew ? 'ADDSPLASH' : 'MODIFYSPLASH',
      section: 'SPLASHMANAGEMENT',
      action: isNew ? 'ADDSPLASHCLICK' : 'MODIFYSPLASHCLICK',
      message: result,
      result,
    });
    await leaveAfter(this.page, 0, () => this.leave());
  }

  /**
   * Takes over named fields only, so whatever else the server sends with the page, an
   * assignmentType for instance, isn't sent back by a save.
   */
  private loadSplash() {
    return this.splashService.getSelectedSplashList(this.domainID, this.splashID).pipe(
      map((splashes): SplashRecord => {
        const [splash] = splashes ?? [];
        // An empty list and a null reply both end here, so the editor never shows an empty form
        // for a page that doesn't exist.
        if (!splash) throw new NotThere(`No splash page ${this.splashID}`);
        const { splashID, uploadType, splashName, splashType, status, frequency } = splash;
        const { splashText = '', uploadAttachment = '', splashExpiry } = splash;
        const taken = { splashID, uploadType, splashName, splashType, status, frequency };
        const content = { splashText, uploadAttachment, splashExpiry };
        return { ...taken, ...content, domain_ID: this.domainID };
      }),
    );
  }
}
