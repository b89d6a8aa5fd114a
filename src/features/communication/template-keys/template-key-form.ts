import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { load } from '#core/load';
import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';
import type { LanguageRow } from '#protocol/tenant-settings/paths';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import type { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { isParent } from '../masters/global-parent';
import type { OpenMaster } from '../masters/master';
import { savedReplies, unsaved } from '../masters/master-form';
import { TemplateKeysService } from './template-keys.service';

/** A language with the key's value in it. */
type LanguageDetail = LanguageRow & { readonly keyValue?: string };
type KeyRow = Omit<MasterRow, 'languageDetails'> & {
  readonly languageDetails?: readonly LanguageDetail[] | null;
};

const texts = ['identifier', 'name', 'description', 'sampleData', 'extras'] as const;
const switches = ['valueFetchFromStaticKey', 'keyValueEncrypted', 'isEmbeddedImage'] as const;

/** A key, and its value in each language where that is always the same. */
@Component({
  selector: 'app-template-key-form',
  templateUrl: './template-key-form.html',
  imports: [ChoiceField, EditForm, FormField, FormRow, LoadFailed, TranslatePipe],
})
export class TemplateKeyForm {
  private readonly service = inject(TemplateKeysService);

  readonly list = input.required<FormHost>();
  readonly of = input.required<OpenMaster>();
  readonly row = input<MasterRow>();

  protected readonly switches = switches;
  protected readonly contentTypes = ['HTML', 'PLAIN'].map((text) => ({ id: text, text }));
  private readonly key = computed(() => (this.row() ?? {}) as KeyRow);

  protected readonly form = form(
    linkedSignal(() => {
      const row = this.key();
      const of = (names: readonly string[]) => names.map((name) => [name, String(row[name] ?? '')]);
      const flags = ['isActive', 'isGlobal', 'staticKey', ...switches];
      return {
        ...(Object.fromEntries(of(texts)) as Record<(typeof texts)[number], string>),
        contentType: String(row['contentType'] ?? ''),
        ...(Object.fromEntries(
          flags.map((name) => [name, isOn(row[name] ?? name === 'isActive')]),
        ) as Record<'isActive' | 'isGlobal' | 'staticKey' | (typeof switches)[number], boolean>),
      };
    }),
    (path) => {
      required(path.identifier, { message: 'FIELD_MISSING' });
      required(path.name, { message: 'FIELD_MISSING' });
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
  protected readonly languages = load(
    ['templatekeys', 'TemplateKeysComponent', 'GetLanguage'],
    () =>
      this.service.GetLanguage(this.form.isGlobal().value() ? 0 : this.of().page.visitor.domainID),
    [],
  );
  /** By language; a switch empties them all. */
  protected readonly values = signal<Readonly<Record<string, string>> | undefined>(undefined);
  protected readonly details = computed((): readonly LanguageDetail[] => {
    const stored = this.key().languageDetails ?? [];
    const typed = this.values();
    return this.languages.value().map((language) => {
      const id = language.Ref_Language_ID;
      const own = stored.find((one) => String(one.Ref_Language_ID) === String(id));
      return { ...language, keyValue: typed?.[String(id)] ?? (typed ? '' : (own?.keyValue ?? '')) };
    });
  });

  protected setValue(language: LanguageDetail, value: string): void {
    const all = this.details().map((one) => [String(one.Ref_Language_ID), one.keyValue ?? '']);
    this.values.set({
      ...(Object.fromEntries(all) as Record<string, string>),
      [String(language.Ref_Language_ID)]: value,
    });
  }

  protected staticKeyChange(isStatic: boolean): void {
    if (isStatic) for (const name of switches) this.form[name]().value.set(false);
    this.values.set({});
  }

  private createNewRecord(): Promise<void> {
    const { master, page, save } = this.of();
    const { domainID: refDomainID, id: refUserID } = page.visitor;
    const { blank, logs, says } = master;
    const record = {
      ...blank,
      ...this.row(),
      ...this.form().value(),
      contentType: this.form.contentType().value() || null,
      createdBy: '',
      createdDateTime: '',
      modifiedBy: '',
      modifiedDateTime: '',
      domainName: '',
      refUserID,
      refDomainID,
      languageDetails: this.details(),
    };
    return this.list().save(logs.save, save(record), savedReplies(says), unsaved);
  }
}
