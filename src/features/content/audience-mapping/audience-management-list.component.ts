/*
 * Assigns one object, named by the inputs, to several audiences in two steps. First the user ticks
 * audiences and marks those that get it only once; then `checkGuidence` makes a row for each
 * ticked audience, and the form edits the days and counts in these rows. `getAssignmentData`
 * checks the form, makes sure that the audiences still exist and posts all rows together. Ticks,
 * marks and rows count as unsaved until a success clears them, so a failed attempt can be
 * repeated.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { applyEach, form, FormField, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Entered, untaken } from '#core/leaving';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { AudienceManagementService } from '#data/audiences/audience-management.service';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import type { AudienceMaster } from '#protocol/audiences/audiences';
import { type AudienceMappingRow, ruleDetails } from '#protocol/audiences/mapping';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import { AudienceMembers } from '#ui/audience-members/audience-members';
import { DayField } from '#ui/day-field/day-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { injectFindGone } from '#ui/lists/gone-rows';
import { ticksAmong } from '#ui/lists/ticks';
import { LoadFailed } from '#ui/load-failed/load-failed';

/**
 * Only this word counts as a success, and only a success clears the entries. The page's own
 * "TICKED_GONE" falls to `*` and is shown as an error.
 */
const replies: ReplyTable = {
  OBJECTMAPPED: { type: 'success', text: 'Module Assigned Successfully' },
  '*': { type: 'error' },
};

/** The list that assigns something new, such as a banner, to audiences. */
@Component({
  selector: 'app-AudienceManagement-List',
  templateUrl: './audience-management-list.component.html',
  styles: `
    @layer page {
      /* Keeps the list's action bar away from the form above. */
      :host {
        display: block;
      }
      form {
        margin-top: var(--s4);
      }
      fieldset {
        margin-bottom: var(--s4);
      }
      legend {
        margin-bottom: var(--s2);
        border: 0;
        color: var(--ink);
        font: var(--type-strong);
      }
      .fields + button {
        margin-top: var(--s2);
      }
    }
  `,
  imports: [
    AdminGrid,
    AudienceMembers,
    DayField,
    FormField,
    FormRow,
    LoadFailed,
    Lock,
    TranslatePipe,
  ],
})
export class AudienceManagementListComponent extends BaseComponent {
  private readonly audienceService = inject(AudienceManagementService);
  private readonly conditionService = inject(RuleConditionService);

  readonly moduleCode = input.required<string>();
  readonly amObjectCode = input.required<string>();
  /** The object's name, which becomes a part of the rules' names. */
  readonly elementName = input.required<string>();

  protected readonly page = openPage('AudienceManagement', {
    component: 'Index',
    menuRights: false,
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly audiences = lastingRows(
    this.page.load(
      'AudienceMasterList',
      () => this.audienceService.AudienceMasterList(this.domainID),
      [],
    ),
  );
  private readonly findGone = injectFindGone(this.audiences, 'Audience_Code');
  protected readonly ticked = ticksAmong(() =>
    this.audiences.value().map(({ Audience_Code }) => Audience_Code),
  );
  /**
   * The codes marked for a single assignment. They are kept apart from the ticks, so a mark can be
   * set before its audience is ticked and outlasts the tick's removal.
   */
  private readonly onlyOnce = signal<ReadonlySet<string>>(new Set());
  protected readonly columns = computed((): readonly GridColumn<AudienceMaster>[] => {
    // Read here and not first inside `value`, so the columns depend on it and are made anew after
    // each change of a mark.
    const onlyOnce = this.onlyOnce();
    return [
      { field: 'Audience_Name', title: 'AUDIENCE_NAME' },
      { field: 'Audience_Description', title: 'DESCRIPTION', isSpare: true },
      {
        field: 'Audience_Code',
        title: 'MAPPING_ONCE',
        value: ({ Audience_Code }) => onlyOnce.has(Audience_Code),
        change: ({ Audience_Code }, isOn) => this.toggleAssignment(Audience_Code, isOn === true),
      },
    ];
  });
  protected readonly commands: readonly RowCommand<AudienceMaster>[] = [
    {
      title: 'MEMBERS_INCLUDED',
      icon: 'team',
      right: 'view',
      act: (audience) => this.shown.set(audience),
    },
  ];
  /** The audience whose people show in the dialog. */
  protected readonly shown = signal<AudienceMaster | undefined>(undefined);
  /**
   * Depends on `shown`, so choosing another audience makes a new request for its members.
   */
  protected readonly members = computed(() =>
    this.audienceService.getTargetAudience({
      Ref_Domain_ID: this.domainID,
      AudienceMaster_Code: this.shown()?.Audience_Code ?? '',
      flag: 'Inc',
    }),
  );

  /** Whether the user has chosen the audiences, and now sets their days. */
  protected readonly isChosen = signal(false);
  /**
   * Gives no request until the audiences are chosen. Reading `isChosen` in here ties the load to
   * it, so setting that signal starts the loading.
   */
  protected readonly conditions = load(
    ['AudienceManagement', 'Audiencerule', 'getRuleConditionList'],
    () => (this.isChosen() ? this.conditionService.getRuleConditionList(this.domainID) : undefined),
    [],
  );
  protected readonly mapping = signal<readonly AudienceMappingRow[]>([]);
  /**
   * The form works on `mapping` itself, so the rows there hold what the fields have taken, and
   * replacing the rows replaces the form's content.
   */
  protected readonly form = form(this.mapping, (rows) => {
    applyEach(rows, (row) => {
      // The counts are text. No entry is allowed, and so is " 12 " because of the trim, but "-1"
      // and "1.5" are refused.
      for (const count of [row.ExpiresIn, row.No_Of_Assignments]) {
        validate(count, ({ value }) =>
          /^\d*$/.test(value().trim()) ? undefined : { kind: 'number', message: 'NO_NUMBER' },
        );
      }
      // Compares the days as text, which follows the calendar only if they are written from year
      // to day with leading zeros. An end on the first day itself passes, and so does a row that
      // lacks the end or the start.
      for (const end of [row.Valid_UpTo, row.ExpiresOn]) {
        validate(end, ({ value, valueOf }) =>
          value() && value() < valueOf(row.Valid_From)
            ? { kind: 'backwards', message: 'RANGE_BACKWARDS' }
            : undefined,
        );
      }
    });
  });
  protected readonly days = [
    { name: 'Valid_From', label: 'MAPPING_FROM' },
    { name: 'Valid_UpTo', label: 'MAPPING_UNTIL' },
    { name: 'ExpiresOn', label: 'MAPPING_EXPIRES_ON' },
  ] as const;
  protected readonly counts = [
    { name: 'ExpiresIn', label: 'MAPPING_EXPIRES_IN' },
    { name: 'No_Of_Assignments', label: 'MAPPING_COUNT' },
  ] as const;

  /**
   * All that the user could lose. A new signal for entries belongs in here too, and among those
   * that `getAssignmentData` clears.
   */
  private readonly entered = new Entered(() => [
    this.ticked(),
    this.onlyOnce(),
    this.mapping(),
    untaken(this.form),
  ]);

  private toggleAssignment(code: string, isOn: boolean): void {
    // Takes the code out first, so it can't be held twice, and sets a new set, since a signal
    // wouldn't notice a change inside the old one.
    const others = [...this.onlyOnce()].filter((one) => one !== code);
    this.onlyOnce.set(new Set(isOn ? [...others, code] : others));
  }

  /** Goes on to the days of the ticked audiences. Earlier entries for them stay. */
  protected checkGuidence(): void {
    const before = new Map(this.mapping().map((row) => [row.Audience_Code, row]));
    const chosen = this.audiences
      .value()
      .filter(({ Audience_Code }) => this.ticked().has(Audience_Code));
    // The order of the spread matters: blank values first, then the earlier row, then the mark. An
    // audience that had "30" in `ExpiresIn` keeps it, a newly ticked one starts blank, one no
    // longer ticked drops out, and the mark always follows the list and not the earlier row.
    this.mapping.set(
      chosen.map(({ Audience_Code, Audience_Name }) => ({
        Rule_Name: Audience_Name,
        Audience_Code,
        TriggerCode: '',
        IsCatalog: false,
        ExpiresIn: '',
        ExpiresOn: '',
        Valid_From: '',
        Valid_UpTo: '',
        No_Of_Assignments: '',
        ...before.get(Audience_Code),
        One_Time_Assignment: this.onlyOnce().has(Audience_Code),
      })),
    );
    // With nothing ticked, the rows are empty by now, and the user gets a message and doesn't go
    // on.
    if (!chosen.length) {
      this.page.tell('', { '*': { type: 'error', text: 'RULE_NOTHING' } });
      return;
    }
    // The first time, setting the signal starts the load. Later it is true already and setting it
    // changes nothing, so the conditions have to be reloaded by hand.
    if (this.isChosen()) this.conditions.reload();
    this.isChosen.set(true);
  }

  protected deleteAudience(index: number): void {
    // Removes the row but not the tick, so going on from the list again brings the audience back
    // with blank fields.
    this.mapping.update((rows) => rows.filter((_, i) => i !== index));
  }

  /** Leaves out audiences that a colleague has deleted since. Resolves with whether any was. */
  private async leaveOutGone(): Promise<boolean> {
    const gone = await this.findGone();
    const left = this.mapping().filter(({ Audience_Code }) => !gone.includes(Audience_Code));
    // Rows are only ever taken out here, so an equal length means that none has gone, and the form
    // is left alone.
    if (left.length === this.mapping().length) return false;
    this.mapping.set(left);
    return true;
  }

  protected async getAssignmentData(): Promise<void> {
    // The action does nothing, so `submit` serves as the check alone: it resolves with false if a
    // field is invalid. The request itself is made below, where the page can report on it.
    if (!(await submit(this.form, { action: () => Promise.resolve() }))) {
      showFirstFault(this.form);
      return;
    }
    // Built from the rows as they are before the check for deleted audiences. That is enough,
    // because this body isn't sent if any has gone; the next attempt builds a new one.
    const body = {
      DomainID: this.domainID,
      ModuleCode: this.moduleCode(),
      AMObjectCode: this.amObjectCode(),
      RuleDetails: ruleDetails(this.mapping(), this.conditions.value(), this.elementName()),
      Response: '',
    };
    const save = async () => {
      // Posts nothing if an audience has gone. The user sees the shorter list first and can then
      // send what is left.
      if (await this.leaveOutGone()) return { text: 'TICKED_GONE' };
      return { text: await firstValueFrom(this.audienceService.getObjectMapping(body)) };
    };
    const reply = await this.entered.send(() =>
      this.page.run('getObjectMapping', save, { adding: this }),
    );
    // Without a reply, or with one that isn't a success, every entry stays for another try.
    if (reply && (await this.page.tellInDialog(reply.text, replies))) {
      this.mapping.set([]);
      // Else the next assignment would repeat them.
      this.ticked.set(new Set());
      this.onlyOnce.set(new Set());
      this.isChosen.set(false);
      this.entered.forget();
    }
  }
}
