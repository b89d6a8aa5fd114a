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
  /** Such as "en". */
  readonly code?: string;
}

/** What a template draws. */
interface TextContext {
  /** The form field of the language on view. */
  readonly $implicit: FieldTree<unknown> | undefined;
  readonly language: TextLanguage;
}

/**
 * One content a language, such as a text or a picture, drawn by the template between the tags. Only
 * the language on view is drawn, since editors are heavy. Says which languages are still empty, and
 * leads to them when the form is refused.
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
  /** The contents, in the order of the languages; each is written by a field of its own. */
  readonly value = model.required<Content[]>();
  /** Texts and files are judged without it. */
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
  /** More of them are chosen from a list. */
  protected readonly mostTabs = 8;
  /** Hosts may make the list anew with each letter; the same languages leave the view as it is. */
  private readonly ids = computed(() =>
    this.languages()
      .map(({ id }) => id)
      .join(),
  );
  /** The language on view, by its key: at first one that has a text, the page's own if it can be. */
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

  /** Leads to the place that a fault names, such as "2.body", else to the first gap. */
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
