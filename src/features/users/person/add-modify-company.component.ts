/*
 * Finds companies and opens them in the editor that is shared with users. A search sets
 * userDetails, which feeds found; its reply gives the rows through companies and part of the
 * headings through columns. The chosen master type adds its fields to the columns and is the first
 * type offered in the form, but it doesn't narrow the search. The subject object translates
 * between the editor's terms and the company requests, so a change in the shape of either side has
 * to be made there.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import type { ReportSearchObject } from '#protocol/reports/paths';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { ListPage } from '#ui/list-page/list-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { companyWord } from '../company-word';
import { personWords } from '../opening-words';
import { AddModifyCompanyService } from './add-modify-company.service';
import { PersonEditor } from './person-editor';
import { personReplies } from './person-replies';
import { askedRows, personColumns, type PersonRow, personRows } from './person-rows';
import { PersonSearch } from './person-search';
import type { PersonSubject } from './person-subject';

/** The page that finds companies, and edits them in a form with the fields of their type. */
@Component({
  selector: 'app-addmodifycompanycomponent',
  template: `
    <app-list-page
      rowKey="personID"
      [title]="say('COMPANY_EDITOR', word)"
      [emptyTitle]="say('COMPANY_NOT_FOUND', word)"
      [emptyText]="say('COMPANY_NOT_FOUND_TEXT', word)"
      [add]="subject.titles.add"
      [page]="page"
      [rows]="companies"
      [columns]="columns()"
      [commands]="commands"
    >
      <div class="search-fields ant-form-vertical fields">
        <app-form-row label="MASTER_TYPE" for="selectedMasterType">
          <app-choice-field
            id="selectedMasterType"
            [list]="masterTypes"
            [(value)]="selectedMasterType"
          />
        </app-form-row>
      </div>
      <app-person-search
        moduleCode="CompanyManagement"
        reportName="CompanyManagement"
        [isBusy]="companies.isLoading()"
        (searched)="userDetails.set($event)"
      />
      @if (fields.error()) {
        <app-load-failed [of]="fields" />
      }
      <ng-template #form let-row>
        <app-person-editor
          [id]="row?.personID ?? 0"
          [subject]="subject"
          [firstType]="selectedMasterType()"
        />
      </ng-template>
    </app-list-page>
  `,
  imports: [ChoiceField, FormRow, ListPage, LoadFailed, PersonEditor, PersonSearch],
})
export class AddModifyCompanyComponent extends BaseComponent {
  private readonly companyService = inject(AddModifyCompanyService);
  protected readonly say = injectSay();

  protected readonly page = openPage('addModifyCompanyService', {
    component: 'addModifyCompanyService.component',
  });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Fills the type placeholder in the titles and messages below. It is translated once, when the
   * page is created, and must stand above subject, which reads it while the fields are set up.
   */
  protected readonly word = { type: this.say(companyWord(this._base._appSessionObject)) };
  protected readonly userDetails = signal<ReportSearchObject | undefined>(undefined);
  protected readonly selectedMasterType = signal('');

  /**
   * A type without a name is shown by its code, and a null reply gives an empty list.
   */
  protected readonly masterTypes = this.page.load(
    'getMastersType()',
    () =>
      this.companyService.getMastersType(this.domainID).pipe(
        map((rows) =>
          (rows ?? []).map(({ masterTypeCode, masterTypeName }) => ({
            id: masterTypeCode,
            text: masterTypeName ?? masterTypeCode,
          })),
        ),
      ),
    [],
  );
  /**
   * Until a type is chosen this makes no request and stays an empty list, so the columns then come
   * from the found companies alone.
   */
  protected readonly fields = this.page.load(
    'getUsersFields()',
    () => {
      const type = this.selectedMasterType();
      return type ? this.config(type).pipe(map((rows) => askedRows(rows).fields)) : undefined;
    },
    [],
  );
  private readonly found = this.page.load(
    'searchUserList()',
    () => {
      const search = this.userDetails();
      // No request goes out before the first search.
      if (!search) return undefined;
      // The search is made by MasterDataIDs; the other criteria are sent as empty texts. The
      // chosen master type is left out, so companies of other types are found as well.
      return this.companyService.getUsersSearchList({
        DomainID: this.domainID,
        SearchBy: '',
        SearchValue: '',
        CompanyFieldCode: '',
        CompanyFieldValue: '',
        MasterDataIDs: search.MasterDataIDs,
      });
    },
    null,
  );
  /**
   * Keeps the loading state of found but replaces its value with table rows. The raw reply stays
   * available in found, because the columns need its field names.
   */
  protected readonly companies = {
    ...this.found,
    value: computed(() => personRows(this.found.value())),
  };
  /** The columns: the fields of the chosen type, then those of other types. */
  protected readonly columns = computed(() => {
    const own = this.fields.value().map(({ UserMasterAndFieldName: name }) => name);
    const others = (this.found.value()?.Users ?? []).map(({ UserFieldName: name }) => name);
    // A Set keeps the first place of a repeated name. With Name and Fleet size from the chosen
    // type and Name and Supplier since from the result, the columns are Name, Fleet size, Supplier
    // since.
    return personColumns([...new Set([...own, ...others])]);
  });

  /** Companies have no rights, but the service expects this request from their page, too. */
  private readonly authorities = this.page.load(
    'getAuthorityList()',
    () => this.companyService.getAuthorityList(this.domainID),
    [],
  );

  /**
   * A required view child can't be read before the view exists. The command below reads it when
   * the button is pressed, which is late enough.
   */
  private readonly list = viewChild.required<ListPage<PersonRow>>(ListPage);
  /** The first column may be empty, so the row also has a button that opens it. */
  protected readonly commands: readonly RowCommand<PersonRow>[] = [
    { title: 'EDIT', icon: 'edit', act: (row) => this.list().open(row) },
  ];

  /**
   * The texts and types are read while this object is built, so say, word and masterTypes have to
   * be declared above it. The functions run later, when the editor calls them. The two replies
   * after the spread override the shared ones of the same name.
   */
  protected readonly subject: PersonSubject = {
    titles: {
      add: this.say('NEW_COMPANY', this.word),
      change: this.say('CHANGE_COMPANY', this.word),
      who: 'COMPANY_WHO',
      place: 'COMPANY_PLACE',
    },
    replies: {
      ...personReplies,
      USERADDED: { type: 'success', text: this.say('COMPANY_ADDED', this.word), keep: true },
      USERMODIFIED: { type: 'success', text: this.say('COMPANY_CHANGED', this.word), keep: true },
    },
    types: this.masterTypes,
    config: (type) => this.config(type),
    master: (name) => this.companyService.masterManagement(this.domainID, name),
    // The reply is a list of which the first record counts. An empty or null reply becomes
    // NotThere instead of an empty form. The company code takes the place of id, and save later
    // sends it back as ref_Company_ID.
    details: (id) =>
      this.companyService.getUserDetailsDynamic(this.domainID, id).pipe(
        map((found) => {
          const [record] = found ?? [];
          if (!record) throw new NotThere(`No company ${id}`);
          return { ...record, id: record.companyCode };
        }),
      ),
    // Renames the editor's user fields to the company fields that the request expects. A new
    // company has the id 0, and each save marks the company as active and registered. Companies
    // have no rights, so access level and authorities go out empty.
    save: ({ id, masterDataIDs, fields }) =>
      this.companyService
        .addModifyUser({
          ref_Domain_ID: this.domainID,
          ref_Company_ID: id,
          isRegistrationDone: true,
          companyActive: true,
          companyAccessLevel: '',
          authorityIDs: '',
          companyMasterDataIDs: masterDataIDs,
          companyFieldMapping: fields.map((row) => ({
            companyFieldCode: row.userFieldCode,
            companyFieldStartValue: row.userFieldStartValue,
            companyFieldEndValue: row.userFieldEndValue,
            isEncrypted: row.isEncrypted,
          })),
        })
        .pipe(tap(() => this.authorities.reload())),
  };

  constructor() {
    // Field initializers run when super returns, so page exists by the time the opening is logged.
    super();
    this.page.log(personWords);
  }

  /**
   * Serves both the table columns and the editor's form, so the two work from the same field
   * definitions for a type.
   */
  private config(type: string) {
    return this.companyService.getUserFields(this.domainID, type, 'AddCompany');
  }
}
