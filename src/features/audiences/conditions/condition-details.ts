/*
 * Shows the events of one condition in a dialog, read-only, and leaves every action to the parent
 * through `edited` and `closed`. The condition's code and domain go into a request, whose rows are
 * turned into events for the grid. The description comes with those rows, not from the `condition`
 * input.
 */
import { Component, inject, input, output } from '@angular/core';
import { map } from 'rxjs';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import { readConditionEvent } from '#protocol/audiences/conditions';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { dayOrder } from '#ui/day-field/day-input';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { eventColumns } from './event-columns';

/** A condition's name up to the first "|", as lists show it. The record keeps the whole name. */
export const shortName = ({ Rule_Condition_Name: name = '' }: Partial<RuleCondition>) =>
  name.replace(/\|.*/s, '').trim();

/** The dialog with the events of a condition. */
@Component({
  selector: 'app-condition-details',
  template: `
    <app-dialog-frame
      title="CONDITION_DETAILS"
      [params]="{ name: shortName(condition()) }"
      [button]="canEdit() ? 'EDIT' : ''"
      [holds]="false"
      (acted)="edited.emit()"
      (closed)="closed.emit()"
    >
      @if (events.value()[0]?.about; as about) {
        <p>{{ about }}</p>
      }
      <app-admin-grid [hasFilters]="false" [rows]="events" [columns]="columns" />
    </app-dialog-frame>
  `,
  imports: [AdminGrid, DialogFrame],
})
export class ConditionDetails {
  private readonly conditionService = inject(RuleConditionService);

  readonly condition = input.required<RuleCondition>();
  readonly domainID = input.required<number>();
  /**
   * Without this right the button text is empty; the dialog itself doesn't check rights.
   */
  readonly canEdit = input(false);
  readonly edited = output();
  readonly closed = output();

  /**
   * Templates reach only members of the class, so the function needs a field.
   */
  protected readonly shortName = shortName;
  protected readonly columns = eventColumns(dayOrder(), injectSay());
  /**
   * The required inputs are read inside the callback because Angular throws if one is read before
   * it is bound. Each row carries the condition's description as `about`, and the template takes
   * it from the first row, so a condition without events shows no description.
   */
  protected readonly events = load(
    ['AudienceManagement', 'RuleCondition', 'getRuleConditionEventList'],
    () =>
      this.conditionService
        .getRuleConditionEventList(this.condition().Rule_Condition_Code, this.domainID())
        .pipe(
          map((rows) =>
            rows.map((row) => ({
              ...readConditionEvent(row),
              about: row.Rule_Condition_Description,
            })),
          ),
        ),
    [],
  );
}
