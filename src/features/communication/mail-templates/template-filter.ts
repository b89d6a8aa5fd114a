/*
 * Shows a folded form of search fields and turns what is entered into the filter that the template
 * request takes. The caller supplies the lists on offer, while the form itself holds only the
 * chosen ids, the words and the checkbox. The computed criteria follow each change, but are
 * emitted only on submit. They can also be read from outside at any time, without a submit.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import type { TemplateFilter } from '#protocol/communication/templates';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';

/**
 * What the user has entered. The four lists hold the ids of choices, and they become
 * comma-separated strings only in the criteria.
 */
interface Criteria {
  readonly modes: readonly string[];
  readonly modules: readonly string[];
  readonly keys: readonly string[];
  readonly versions: readonly string[];
  readonly words: string;
  readonly isCompulsory: boolean;
}
const nothing: Criteria = {
  modes: [],
  modules: [],
  keys: [],
  versions: [],
  words: '',
  isCompulsory: false,
};

/**
 * The name must be that of a list in Criteria, as the template uses it to find the form field with
 * form[list.name]. It also forms the element id and tracks the row, so each name may occur only
 * once.
 */
export interface FilterList {
  readonly name: 'modes' | 'modules' | 'keys' | 'versions';
  readonly label: string;
  readonly choices: Loaded<readonly Choice[]>;
}

/** The filters for standard templates. */
@Component({
  selector: 'app-template-filter',
  template: `
    <details>
      <summary>{{ 'FIND_TEMPLATES' | translate }}</summary>
      <form
        class="search-fields ant-form ant-form-vertical"
        novalidate
        (submit)="$event.preventDefault(); applied.emit(criteria())"
      >
        <div class="fields">
          @for (list of lists(); track list.name) {
            <app-form-row [label]="list.label" [for]="'find-' + list.name">
              <app-choice-field
                [id]="'find-' + list.name"
                [formField]="form[list.name]"
                [list]="list.choices"
              />
            </app-form-row>
          }
          <app-form-row label="WORDS_IN_TEXT" for="find-words">
            <input class="ant-input" autocomplete="off" id="find-words" [formField]="form.words" />
          </app-form-row>
          <div>
            <label>
              <input
                type="checkbox"
                aria-describedby="find-compulsory-hint"
                [formField]="form.isCompulsory"
              />
              {{ 'COMPULSORY_TEMPLATES' | translate }}
            </label>
            <p class="hint" id="find-compulsory-hint">
              {{ 'COMPULSORY_TEMPLATES_HINT' | translate }}
            </p>
          </div>
        </div>
        <button class="ant-btn">{{ 'SEARCH' | translate }}</button>
      </form>
    </details>
  `,
  styles: `
    @layer page {
      :host {
        display: block;
        margin-block: var(--s2) var(--s3);
      }
    }
  `,
  imports: [ChoiceField, FormField, FormRow, TranslatePipe],
})
export class TemplateFilterForm {
  readonly domainID = input.required<number>();
  readonly lists = input.required<readonly FilterList[]>();
  /** Called with the filters; undefined shows all templates. */
  readonly applied = output<TemplateFilter | undefined>();

  protected readonly form = form(signal(nothing));

  /** The present values of the filters; undefined while all are empty. */
  readonly criteria = computed((): TemplateFilter | undefined => {
    const { isCompulsory, keys, modes, modules, versions, words } = this.form().value();
    // Spreading 0 or an empty string adds no member, so an empty filter leaves no trace here. Keys
    // are wrapped in percent signs one by one: NAME and CITY become %NAME%,%CITY%. The other lists
    // are joined as they are, so two modes MAIL and SMS give MAIL,SMS.
    const criteria = {
      ...(modes.length && { mode_Code: modes.join() }),
      ...(modules.length && { module_Codes: modules.join() }),
      ...(keys.length && { templateKeys: keys.map((name) => `%${name}%`).join() }),
      ...(words && { searchInBody: words }),
      ...(versions.length && { versions: versions.join() }),
    };
    // This counts the members before the domain and the checkbox are added, since those two are
    // present in every filter. The checkbox is therefore sent along with another filter, but does
    // not make one by itself.
    const isUsed = Object.keys(criteria).length > 0;
    const refDomainID = this.domainID();
    return isUsed ? { refDomainID, isCompulsory, ...criteria } : undefined;
  });
}
