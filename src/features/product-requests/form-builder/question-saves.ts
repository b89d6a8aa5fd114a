import { inject, Injectable } from '@angular/core';
import { defer, lastValueFrom, type Observable, of, switchMap, tap } from 'rxjs';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { isUnanswered } from '#core/refusal';
import { workflowEnvelope } from '#protocol/product-requests/administration';
import type { FieldSetting } from '#protocol/product-requests/forms';
import { OrderedSaves } from '../saving/ordered-saves';
import { type OptionDraft, optionRecord, type QuestionDraft } from './question-draft';
import { XrqAdminService } from './xrq-admin.service';

/** The names under which failed saves are logged. */
const operations = {
  question: 'saveQuestions()',
  option: 'addUpdateOptions()',
  setting: 'updateSetting()',
} as const;

/**
 * The error of an option that isn't sent again, since the user doesn't want to risk a second one.
 */
const declined = new Error('Not sent again');

type Kind = keyof typeof operations;

const keyOf = (kind: Kind, code: string) => `${kind}/${code}`;
export const settingKey = (one: FieldSetting) =>
  keyOf('setting', `${one.FormCreatorFieldCode}/${one.SettingCode}/${one.FieldSettingConfigCode}`);

const contentOf = ({ jumpsTo, selected, text }: OptionDraft) => ({ jumpsTo, selected, text });

/** The keys under which saves of a question and its parts are remembered. */
export function keysOf({ code, options, settings }: QuestionDraft): readonly string[] {
  return [
    keyOf('question', code),
    ...options.map(({ record }) => keyOf('option', record)),
    ...settings.map(settingKey),
  ];
}

/** Saves the changes to a form's questions. */
@Injectable()
export class QuestionSaves {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly service = inject(XrqAdminService);

  readonly page = openPage('createfromscratch', { component: 'createfromscratch.component' });
  readonly saves = new OrderedSaves<string>((error, key) => {
    if (error === declined) return;
    this.page.report(
      error,
      this.deleted.has(key) ? 'removeOption()' : operations[key.split('/')[0] as Kind],
    );
  });
  /** Options whose deletion is under way. */
  private readonly deleted = new Set<string>();
  /** Options that may have been created though no answer came. */
  private readonly unsure = new Set<string>();
  private asking?: Promise<boolean>;
  /** The last option that is being created, by question. */
  private readonly adding = new Map<string, Promise<unknown>>();
  /** What was last sent for each question and option. */
  private readonly told = new Map<string, string>();

  envelope<Content extends object>(content: Content) {
    return workflowEnvelope(this.page.visitor, content);
  }

  private isNews(key: string, content: object): boolean {
    const text = JSON.stringify(content);
    const isNew = this.told.get(key) !== text;
    this.told.set(key, text);
    return isNew;
  }

  async saveQuestions(question: QuestionDraft, Sequence: number): Promise<boolean> {
    const key = keyOf('question', question.code);
    const objFormCreatorFieldInfo = {
      FormCreatorFieldCode: question.code,
      FormSectionCode: question.sectionCode,
      ControlTypeCode: question.type.ControlTypeCode,
      FormCreatorFieldName: question.text,
      Description: question.text,
      PageBreakIndex: question.page,
      Sequence,
    };
    if (!this.isNews(key, objFormCreatorFieldInfo)) return true;
    const request = this.envelope({ objFormCreatorFieldInfo });
    return this.saves.save(key, () => this.service.saveQuestions(request));
  }

  /** Whether an option is being deleted. One whose deletion has failed stays like all others. */
  isDeleted(record: string): boolean {
    const key = keyOf('option', record);
    return this.deleted.has(key) && this.saves.stateOf(key) !== 'failed';
  }

  /**
   * Saves an option as it is when its turn comes. If that creates a record, `last` tells which option
   * it has to hold, and `place` is told its code.
   */
  async saveOption(
    question: string,
    record: string,
    find: () => OptionDraft | undefined,
    last: () => OptionDraft | undefined,
    place: (code: string) => void,
  ): Promise<boolean> {
    const key = keyOf('option', record);
    const draft = find();
    const isBlank = !draft?.code && !draft?.text && !this.told.has(key);
    if (!draft || isBlank || !this.isNews(key, contentOf(draft))) return true;
    this.deleted.delete(key);
    const requestFor = (option: OptionDraft) =>
      this.envelope({ Option: optionRecord(question, option) });
    return this.saves.save(key, () => {
      const option = find();
      if (!option) return of(null);
      if (option.code) {
        this.isNews(key, contentOf(option)); // it may have changed since
        return this.service.updateOption(requestFor(option));
      }
      const adding = this.inTurn(question, () => {
        const held = this.deleted.has(key) ? undefined : last();
        if (!held) return of(null);
        const wasOnline = navigator.onLine;
        return this.service.addOption(requestFor({ ...held, code: '' })).pipe(
          tap({ error: (error) => wasOnline && isUnanswered(error) && this.unsure.add(key) }),
          tap((reply) => {
            const given = reply?.Option?.FieldDefaultValueCode;
            if (!given) throw new Error('The server has created no option');
            this.isNews(key, contentOf(held));
            place(given);
          }),
        );
      });
      return this.unsure.has(key) ? this.onceMore(adding) : adding;
    });
  }

  /** Creates a question's options one after another, since the server lists them by age. */
  private inTurn<Reply>(question: string, add: () => Observable<Reply>): Observable<Reply> {
    return defer(() => {
      const send = () => lastValueFrom(add());
      const adding = (this.adding.get(question) ?? Promise.resolve()).then(send, send);
      this.adding.set(question, adding);
      return adding;
    });
  }

  /** Asks the user once before several uncertain options are sent again. */
  private onceMore<Reply>(adding: Observable<Reply>): Observable<Reply> {
    this.asking ??= this.dialogs
      .confirm('DO_ONCE_MORE', { button: 'TRYAGAIN' })
      .finally(() => (this.asking = undefined));
    const { asking } = this;
    return defer(() => asking).pipe(
      switchMap((isSure) => {
        if (!isSure) throw declined;
        return adding;
      }),
    );
  }

  /** Deletes an option. If the server doesn't have it, no request is needed. */
  deleteOption(
    record: string,
    codeOf: () => string | undefined,
    forget: () => void,
  ): Promise<boolean> {
    const { domainID, userCode } = this.page.visitor;
    const key = keyOf('option', record);
    this.deleted.add(key);
    return this.saves.save(key, () => {
      const code = codeOf();
      const deleting = code ? this.service.deleteOptions(code, userCode, domainID) : of(null);
      return deleting.pipe(tap(forget));
    });
  }

  saveSetting(setting: FieldSetting): Promise<boolean> {
    const request = this.envelope({ objFormFieldSettingConfigInfo: setting });
    return this.saves.save(settingKey(setting), () => this.service.updateSettings(request));
  }
}
