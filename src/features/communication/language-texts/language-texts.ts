import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  contentChild,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  TemplateRef,
  untracked,
} from '@angular/core';
import { type FieldTree, FormField, type FormValueControl } from '@angular/forms/signals';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { FaultFocus } from '#ui/form-row/first-fault';
import { Tabs } from '#ui/tabs/tabs';

export interface TextLanguage {
  readonly id: number | string;
  readonly name: string;
  /** The language's code, such as "en". */
  readonly code?: string;
}

/** The data that the template gets. */
interface TextContext {
  /** The form field for the language that shows. */
  readonly $implicit: FieldTree<unknown> | undefined;
  readonly language: TextLanguage;
}

/**
 * Fields with one content for each language, such as a text or picture, which the template inside
 * draws. Only one language shows at a time, since editors are heavy. It says which languages are
 * still empty, and shows one of them when the form is refused.
 */
@Component({
  selector: 'app-language-texts',
  template: `
    @if (languages().length > mostTabs) {
      <label>
        <span>{{ 'LANGUAGE' | translate }}</span>
        <select #choice class="ant-input" (change)="chosen.set(choice.value)">
          @for (tab of tabs(); track tab.key) {
            <option [selected]="$index === at()" [value]="tab.key">
              {{ tab.text }}{{ tab.progress === 'done' ? ' ✓' : '' }}
            </option>
          }
        </select>
      </label>
      @if (missing().length) {
        <p>{{ 'TEXTS_EMPTY' | translate: { count: missing().length, all: tabs().length } }}</p>
      }
    } @else {
      @if (languages().length > 1) {
        <app-tabs
          asWritten
          [shown]="tabs()[at()]?.key"
          [tabs]="tabs()"
          (chosen)="chosen.set($event.key)"
        />
      }
      @if (missing().length) {
        <p>{{ 'STILL_EMPTY' | translate: { names: missing().join(', ') } }}</p>
      }
    }
    @for (one of views(); track one.language.id) {
      <div
        [attr.role]="languages().length > 1 ? 'group' : null"
        [attr.aria-label]="languages().length > 1 ? one.language.name : null"
      >
        <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="one" />
      </div>
    }
  `,
  styleUrl: './language-texts.css',
  imports: [NgTemplateOutlet, Tabs, TranslatePipe],
})
export class LanguageTexts<Content> implements FormValueControl<Content[]> {
  private readonly injector = inject(Injector);
  private readonly bound = inject<FormField<Content[]>>(FormField);

  readonly languages = input.required<readonly TextLanguage[]>();
  /** The contents in the order of the languages. Each has its own form field. */
  readonly value = model.required<Content[]>();
  /** Returns whether a content is empty. By default it is for texts and files. */
  readonly isEmpty = input((content: Content) =>
    typeof content === 'string' ? content.trim() === '' : !content,
  );

  private readonly page = inject(TranslateService);
  private readonly fields = computed(() => this.bound.field() as FieldTree<Content[]>);
  protected readonly template = contentChild.required<TemplateRef<TextContext>>(TemplateRef);
  protected readonly tabs = computed(() =>
    this.languages().map(({ id, name }, i) => {
      const field = this.fields()[i];
      const isEmpty = !field || this.isEmpty()(field().value());
      return { key: String(id), text: name, progress: isEmpty ? 'open' : 'done' } as const;
    }),
  );
  protected readonly missing = computed(() =>
    this.tabs()
      .filter(({ progress }) => progress === 'open')
      .map(({ text }) => text),
  );
  /** How many languages have tabs. If there are more, they stand in a drop-down. */
  protected readonly mostTabs = 8;
  /** The languages' ids. Computed, so that another list with the same languages changes nothing. */
  private readonly ids = computed(() =>
    this.languages()
      .map(({ id }) => id)
      .join(),
  );
  /** The key of the language that shows: at first one with a text, if possible that of the page. */
  protected readonly chosen = linkedSignal({
    source: this.ids,
    computation: () => {
      const written = untracked(this.tabs).filter(({ progress }) => progress === 'done');
      const own = untracked(this.languages).find(({ code }) => code === this.page.getCurrentLang());
      const key = String(own?.id ?? '');
      return written.some((one) => one.key === key) ? key : (written[0]?.key ?? key);
    },
  });
  protected readonly at = computed(() =>
    Math.max(
      0,
      this.tabs().findIndex(({ key }) => key === this.chosen()),
    ),
  );
  protected readonly views = computed((): TextContext[] => {
    const language = this.languages()[this.at()];
    return language ? [{ $implicit: this.fields()[this.at()], language }] : [];
  });

  /** Shows the place of a fault, such as "2.body", else the first empty language. */
  focus({ fault = '' }: FaultFocus = {}): void {
    const [at, ...words] = /^\d/.test(fault) ? fault.split('.') : [];
    const wrong = at
      ? this.tabs()[Number(at)]
      : this.tabs().find(({ progress }) => progress === 'open');
    if (wrong) this.chosen.set(wrong.key);
    const lead = () => {
      const own = this.fields()[this.at()] as FieldTree<unknown> | undefined;
      const place = words.reduce(
        (field, word) => (field as Record<string, FieldTree<unknown>> | undefined)?.[word],
        own,
      );
      place?.().focusBoundControl();
    };
    afterNextRender({ write: lead }, { injector: this.injector });
  }
}
