import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { defer, firstValueFrom, type Observable, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { packTexts } from '#protocol/communication/packed-texts';
import type { MasterRow } from '#protocol/communication/records';
import type { LayoutDetailRow, TemplateLayoutRecord } from '#protocol/communication/templates';
import { isOff, isOn } from '#protocol/is-on';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { textsOverLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LanguageTexts, type TextLanguage } from '../language-texts/language-texts';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { RichText } from '#ui/rich-text/rich-text';
import { mailTools } from '#ui/rich-text/text-tools';
import { MailTemplateService } from '../mail-template.service';
import { injectTellGaps } from '../tell-gaps';
import { textFault } from '../texts/check-texts';
import { EmptyingBox } from '../texts/emptying-box';
import { KeyList, type TextChange } from '../texts/key-list';
import { blankLayout, templateReplies } from '../texts/template-record';
import { openLanguages } from '../texts/text-languages';
import { readUserAccount } from '../texts/user-account';

interface LayoutSource {
  readonly rows: readonly LayoutDetailRow[];
  readonly languages: readonly TextLanguage[];
}
interface LayoutValues {
  readonly identifier: string;
  /** Codes of the ticked keys, which aren't stored. */
  readonly keys: readonly string[];
  readonly texts: string[];
}

/** The form of a layout, with a text for each language. */
@Component({
  selector: 'app-layout-form',
  templateUrl: './layout-form.html',
  imports: [
    EditForm,
    EmptyingBox,
    FormField,
    FormRow,
    KeyList,
    LanguageTexts,
    LoadFailed,
    RichText,
    Waiting,
  ],
})
export class LayoutForm {
  private readonly alerts = inject(AlertService);
  private readonly list = inject(FormHost);
  private readonly say = injectSay();
  private readonly service = inject(MailTemplateService);
  private readonly tellGaps = injectTellGaps();
  private readonly accountID = readUserAccount();
  private readonly page = this.list.page();

  /** The layout; undefined for a new one. */
  readonly row = input<MasterRow>();

  protected readonly tools = mailTools;
  /** The stored texts, a row for each language. */
  protected readonly details = this.page.load(
    'GetTemplateLayoutDetails',
    () =>
      this.loadDetails()?.pipe(
        tap((rows) => {
          if (rows.length) return;
          this.alerts.error('SOMETHING_WENT_WRONG');
          this.list.leave();
        }),
      ),
    [],
  );
  protected readonly isOpened = computed(() => !this.row() || this.details.isReady());
  protected readonly isGlobal = linkedSignal(() =>
    this.isOpened() ? isOn(this.details.value()[0]?.isGlobal) : undefined,
  );
  /** Whether the layout was changed to other languages, so that it has no texts yet. */
  protected readonly isSwitched = signal(false);
  protected readonly languages = openLanguages(this.page, this.service, this.isGlobal);
  protected readonly keys = this.page.load(
    'GetTemplateKeyList',
    () => this.service.GetTemplateKeys(this.page.visitor.domainID),
    [],
  );
  protected readonly offeredKeys = computed(() =>
    this.keys
      .value()
      .filter((row) => isOn(row['isActive']) && !isOn(row['isDeleted']))
      .map((row) => ({
        id: String(row['templateKeyCode']).toUpperCase(),
        text: String(row['name']),
      })),
  );
  protected readonly isReady = computed(() => this.isOpened() && this.languages.rows.isReady());

  protected readonly form = form(
    linkedSignal<LayoutSource, LayoutValues>({
      source: () => ({ rows: this.details.value(), languages: this.languages.tabs() }),
      computation: ({ languages, rows }, before) => {
        const typed = before?.source.rows === rows ? before.value : undefined;
        const stored = this.isSwitched() ? [] : rows;
        return {
          identifier: typed?.identifier ?? rows[0]?.identifier ?? '',
          keys: typed?.keys ?? [],
          texts: languages.map(({ id }) => textIn(stored, id)),
        };
      },
    }),
    (path) => {
      needed(path.identifier);
      validate(path.texts, ({ value }) =>
        textFault(
          value().map((text) => ({ needed: { '': text } })),
          this.languages.tabs(),
          this.say,
        ),
      );
    },
    {
      submission: {
        action: () => this.createNewRecord(),
        onInvalid: () => this.tellGaps(),
      },
    },
  );

  protected globalChange(isGlobal: boolean): void {
    this.isSwitched.set(isGlobal !== isOn(this.details.value()[0]?.isGlobal));
    this.isGlobal.set(isGlobal);
  }

  protected write(change: TextChange): void {
    this.form.texts().value.update((texts) => texts.map(change));
  }

  private loadDetails(): Observable<LayoutDetailRow[]> | undefined {
    const code = this.row()?.['templateLayoutCode'];
    if (code === undefined) return undefined;
    const { domainID } = this.page.visitor;
    return this.service.GetTemplateLayoutDetails(
      domainID,
      this.accountID,
      String(code).toUpperCase(),
    );
  }

  private createNewRecord(): Promise<void> {
    const request = defer(async () => {
      const details = this.loadDetails();
      const latest = (details && (await ask(details))) ?? [];
      if (details && !latest.length) throw new NotThere('There is no such layout');
      const record = this.recordOver(latest);
      return firstValueFrom(this.service.ManageTemplateLayout(record));
    });
    return this.list.save('createNewRecord', request, {
      ...templateReplies(this.say, 'TEMPLATELAYOUT'),
      '*': { type: 'error', text: 'SOMETHING_WENT_WRONG', stays: 5000 },
    });
  }

  /** The record: the rows as colleagues have left them, with what was changed here. */
  private recordOver(rows: readonly LayoutDetailRow[]): TemplateLayoutRecord {
    const { visitor } = this.page;
    const [stored] = rows;
    const languages = this.languages.tabs().map(({ id }) => String(id));
    const textsIn = (of: readonly LayoutDetailRow[]) => [
      of[0]?.identifier ?? '',
      ...languages.map((id) => textIn(of, id)),
    ];
    const { identifier: name, texts: own } = this.form().value();
    const [identifier = '', ...texts] = textsOverLatest(
      [name, ...own],
      textsIn(this.details.value()),
      textsIn(rows),
    );
    const flag = stored ? 'UPDATE' : 'INSERT';
    const others = this.isSwitched()
      ? []
      : rows.filter(({ language_ID }) => !languages.includes(String(language_ID)));
    return {
      ...blankLayout(visitor),
      ...stored,
      identifier,
      TemplateIdentifier: identifier,
      templateLayoutCode: (stored?.templateLayoutCode ?? '').toUpperCase(),
      refDomainID: visitor.domainID,
      refUserID: visitor.id,
      isGlobal: stored && !this.isSwitched() ? isOn(stored.isGlobal) : Boolean(this.isGlobal()),
      active_Flag: !isOff(stored?.isActive), // stored layouts have only `isActive`
      language_ID: [...languages, ...others.map(({ language_ID }) => language_ID)].join(),
      body: packTexts([...texts, ...others.map(({ layout }) => layout ?? '')]),
      flag,
    };
  }
}

const textIn = (rows: readonly LayoutDetailRow[], language: number | string) =>
  rows.find((row) => String(row.language_ID) === String(language))?.layout ?? '';
