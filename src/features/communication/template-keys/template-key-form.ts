/*
 * Shows the form of one template key and builds the record that is saved for it. `readKey` turns
 * the row into form values, while the values by language stay outside the form model: `stored` has
 * those from the row, `typed` those that differ, and `details` lays both over the loaded
 * languages. On submit, `createNewRecord` gives the list a function that merges all this over the
 * latest stored row.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { load } from '#core/load';
import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';
import type { LanguageRow } from '#protocol/tenant-settings/paths';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import type { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { isParent } from '../masters/global-parent';
import type { OpenMaster } from '../masters/master';
import { savedReplies, unsaved } from '../masters/master-form';
import { EmptyingBox } from '../texts/emptying-box';
import { TemplateKeysService } from './template-keys.service';

/** A language with the key's value. */
type LanguageDetail = LanguageRow & { readonly keyValue?: string };
/**
 * The details can be absent or null in a row, so readers fall back to an empty list.
 */
type KeyRow = Omit<MasterRow, 'languageDetails'> & {
  readonly languageDetails?: readonly LanguageDetail[] | null;
};

const texts = ['identifier', 'name', 'description', 'sampleData', 'extras'] as const;
const switches = ['valueFetchFromStaticKey', 'keyValueEncrypted', 'isEmbeddedImage'] as const;
/**
 * Contains `switches`, so those three are read and saved like the other flags; the shorter list
 * serves to reset them together.
 */
const flags = ['isActive', 'isGlobal', 'staticKey', ...switches] as const;

type Ticks = Record<(typeof flags)[number], boolean>;

/** The form's values for a stored key; undefined for a new one. */
function readKey(row?: KeyRow) {
  // A missing or null text becomes an empty string. `isActive` falls back to true without a row,
  // but to false for a stored row that lacks it.
  return {
    ...(Object.fromEntries(texts.map((name) => [name, String(row?.[name] ?? '')])) as Record<
      (typeof texts)[number],
      string
    >),
    contentType: String(row?.['contentType'] ?? ''),
    ...(Object.fromEntries(
      flags.map((name) => [name, isOn(row?.[name] ?? (name === 'isActive' && !row))]),
    ) as Ticks),
  };
}

/**
 * Ids are compared as strings, so 7 and '7' are the same language. One without an entry has an
 * empty value.
 */
const valueIn = (details: readonly LanguageDetail[], id: string) =>
  details.find((one) => String(one.Ref_Language_ID) === id)?.keyValue ?? '';

/** The form of a key for texts. If its value is always the same, it has one for each language. */
@Component({
  selector: 'app-template-key-form',
  templateUrl: './template-key-form.html',
  imports: [ChoiceField, EditForm, EmptyingBox, FormField, FormRow, LoadFailed, TranslatePipe],
})
export class TemplateKeyForm {
  private readonly service = inject(TemplateKeysService);

  readonly list = input.required<FormHost>();
  readonly of = input.required<OpenMaster>();
  readonly row = input<MasterRow>();

  protected readonly switches = switches;
  protected readonly contentTypes = ['HTML', 'PLAIN'].map((text) => ({ id: text, text }));
  private readonly key = computed((): KeyRow | undefined => this.row());

  /**
   * The linked signal lets the user edit the values, and computes them anew when another row comes
   * in.
   */
  protected readonly form = form(
    linkedSignal(() => readKey(this.key())),
    (path) => {
      needed(path.identifier);
      needed(path.name);
    },
    { submission: { action: () => this.createNewRecord() } },
  );

  private readonly domains = load(
    ['templatekeys', 'TemplateKeysComponent', 'GetDomain'],
    () => this.service.GetDomain(),
    [],
  );
  protected readonly isGlobalVisible = computed(() => {
    return isParent(this.domains.value(), this.of().page.visitor.domainID);
  });
  /**
   * For a global key, the languages of domain 0 are requested instead of those of the visitor's
   * domain.
   */
  protected readonly languages = load(
    ['templatekeys', 'TemplateKeysComponent', 'GetLanguage'],
    () =>
      this.service.GetLanguage(this.form.isGlobal().value() ? 0 : this.of().page.visitor.domainID),
    [],
  );
  /** The stored values. They are cleared when the key is changed to other languages. */
  protected readonly stored = linkedSignal(() => this.key()?.languageDetails ?? []);
  /** Changed values by language. */
  private readonly typed = signal<Readonly<Record<string, string>>>({});
  protected readonly values = computed(() => [this.stored(), this.typed()]);
  /**
   * `??` keeps a typed empty string: with 'Quay' stored and '' typed, the value is '', not 'Quay'.
   */
  protected readonly details = computed((): readonly LanguageDetail[] =>
    this.languages.value().map((language) => {
      const id = String(language.Ref_Language_ID);
      return { ...language, keyValue: this.typed()[id] ?? valueIn(this.stored(), id) };
    }),
  );

  protected readonly writtenValues = computed(() =>
    this.details().map(({ keyValue = '' }) => keyValue),
  );

  /**
   * Typing the stored value again removes the entry. With 'A' stored for language 7, 'B' gives {
   * 7: 'B' } and then 'A' gives {}, so `typed` has nothing but differences.
   */
  protected setValue({ Ref_Language_ID }: LanguageDetail, value: string): void {
    const id = String(Ref_Language_ID);
    const { [id]: _, ...others } = this.typed();
    this.typed.set(value === valueIn(this.stored(), id) ? others : { ...others, [id]: value });
  }

  /**
   * Both signals have to be emptied, as a typed value would otherwise still cover the cleared one.
   * The form can't notice this by itself, since the values aren't in its model; hence the mark.
   */
  private empty(): void {
    this.stored.set([]);
    this.typed.set({});
    this.form().markAsDirty();
  }

  protected globalChange(isGlobal: boolean): void {
    this.empty();
    this.form.isGlobal().value.set(isGlobal);
  }

  /**
   * Turning this on switches the three dependent flags off; turning it off leaves them as they
   * are.
   */
  protected staticKeyChange(isStatic: boolean): void {
    this.empty();
    this.form.staticKey().value.set(isStatic);
    if (isStatic) for (const name of switches) this.form[name]().value.set(false);
  }

  private createNewRecord(): Promise<void> {
    const { master, save } = this.of();
    const { logs, says } = master;
    // The record is built when this function runs, not on submit, so it can start from the row
    // that is passed in then.
    const request = (latest?: KeyRow) => save(this.recordOver(latest));
    return this.list().save(logs.save, request, savedReplies(says), unsaved);
  }

  private recordOver(latest: KeyRow | undefined) {
    const { master, page } = this.of();
    const { domainID: refDomainID, id: refUserID } = page.visitor;
    const values = overLatest(this.form().value(), readKey(this.key()), readKey(latest));
    // Tells values that the user has cleared from a key that had none. Without it, the latest row
    // would bring the cleared values back.
    const isCleared = !this.stored().length && Boolean(this.key()?.languageDetails?.length);
    // An empty list in the latest row counts as its answer, as it is truthy; false, null and
    // undefined lead to `stored`.
    const stored = (!isCleared && latest?.languageDetails) || this.stored();
    const details = this.details().map((one) => {
      const id = String(one.Ref_Language_ID);
      return { ...one, keyValue: this.typed()[id] ?? valueIn(stored, id) };
    });
    // Values of languages that weren't loaded are kept: with 1 and 2 loaded and 1 and 5 stored, 1,
    // 2 and 5 are saved.
    const listed = details.map((one) => String(one.Ref_Language_ID));
    const others = stored.filter((one) => !listed.includes(String(one.Ref_Language_ID)));
    // Later entries win: the latest row over the blank record, the form's values over both, and
    // the fixed ones below over everything.
    return {
      ...master.blank,
      ...latest,
      ...values,
      contentType: values.contentType || null,
      createdBy: '',
      createdDateTime: '',
      modifiedBy: '',
      modifiedDateTime: '',
      domainName: '',
      refUserID,
      refDomainID,
      languageDetails: [...details, ...others],
    };
  }
}
