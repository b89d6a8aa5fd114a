/*
 * Shows either a search form or its results, and the `asked` signal decides which. Submitting a
 * valid form copies the entered values into `asked`; that swaps the form for the list page and
 * makes `usertempData` request the rows, from which the columns are derived. Going back clears
 * `asked`, which brings the form back and leaves the loader with nothing to ask for. The entered
 * values live in `fields`, outside the template, so the chosen type outlasts the swap.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { TempUserRow } from '#protocol/audiences/rule-modules';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { ListPage } from '#ui/list-page/list-page';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { AudienceRuleService } from '../audience-rule.service';

const searchTypes = [
  { id: 1, text: 'ARN No' },
  { id: 2, text: 'Name' },
  { id: 3, text: 'Email ID ' },
];

/** The search in the server's temporary user table. */
@Component({
  selector: 'app-usertemptabledata-list',
  template: `
    @if (asked()) {
      <app-list-page
        title="TEMP_USERS"
        about="TEMP_USERS_TEXT"
        exportedBy="ARN_No"
        [columns]="columns()"
        [page]="page"
        [rows]="usertempData"
        [sortedBy]="{ field: 'ARN_No' }"
      >
        <div class="search-fields">
          <button class="ant-btn" type="button" (click)="back()">
            {{ 'BACK_TO_SEARCH' | translate }}
          </button>
        </div>
      </app-list-page>
    } @else {
      <div class="page-head global_header">
        <div>
          <h1 class="adminglobal_page_header">{{ 'TEMP_USERS' | translate }}</h1>
          <p>{{ 'TEMP_USERS_TEXT' | translate }}</p>
        </div>
      </div>
      <form
        id="userTempForm"
        novalidate
        class="ant-form ant-form-vertical search-fields"
        (submit)="getData($event)"
      >
        <div class="fields">
          <app-form-row label="SEARCH_BY" for="type">
            <app-choice-field id="type" [formField]="form.selectedTypeValue" [list]="searchTypes" />
          </app-form-row>
          <app-form-row label="SEARCH_TEXT" for="text" [field]="form.userSearch">
            <input class="ant-input" id="text" type="search" [formField]="form.userSearch" />
          </app-form-row>
        </div>
        <button class="ant-btn ant-btn-primary">{{ 'FIND_PEOPLE' | translate }}</button>
      </form>
    }
  `,
  imports: [ChoiceField, FormField, FormRow, ListPage, TranslatePipe],
})
export class UserTempTableDataListComponent extends BaseComponent {
  private readonly ruleService = inject(AudienceRuleService);
  private readonly say = injectSay();

  protected readonly page = openPage('usertemptabledata');
  protected readonly searchTypes = searchTypes;
  private readonly fields = signal({ selectedTypeValue: 1, userSearch: '' });
  /**
   * A search without a text doesn't reach `action`: `needed` finds the field at fault and
   * `onInvalid` takes over.
   */
  protected readonly form = form(this.fields, (field) => needed(field.userSearch), {
    submission: {
      action: () => {
        // The values must be taken before the reset below. In the other order the search would go
        // out with an empty text.
        this.asked.set(this.fields());
        // Empties the text and clears its touched state for the next time the form shows. The type
        // isn't reset, so after a search by name 2 is still chosen.
        this.form.userSearch().reset('');
        return Promise.resolve();
      },
      onInvalid: showFirstFault,
    },
  });
  /** The last search; undefined while the form shows. */
  protected readonly asked = signal<{ selectedTypeValue: number; userSearch: string } | undefined>(
    undefined,
  );
  protected readonly usertempData = this.page.load<readonly TempUserRow[]>(
    'getUserTempTableData',
    () => {
      const asked = this.asked();
      // Without a search there is no request. `asked` is a signal, so setting it is what starts
      // the next one.
      if (!asked) return undefined;
      const { selectedTypeValue, userSearch } = asked;
      const { domainID } = this.page.visitor;
      // The text comes before the type here: a search for "Tom" by name passes the domain, "Tom"
      // and 2.
      return this.ruleService.getUserTempTableData(domainID, userSearch, selectedTypeValue);
    },
    [],
  );
  /**
   * The columns are read from the rows, so they are worked out anew when other rows arrive. Until
   * then they come from the empty list.
   */
  protected readonly columns = computed(() => columnsAsSent(this.usertempData.value(), this.say));

  protected getData(event: Event): void {
    // Keeps the browser from sending the form itself, which would load the whole application
    // again.
    event.preventDefault();
    void submit(this.form);
  }

  protected back(): void {
    this.asked.set(undefined);
  }
}
