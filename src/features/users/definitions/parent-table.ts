/*
 * Draws the masters against two columns of boxes and keeps the ticks in the parents model, which
 * is shared with the surrounding form. A box in a row and the box in a column's heading both end
 * in tick, which replaces the sets and never alters them. The heading's state is computed from the
 * same sets, so it follows single ticks without a state of its own.
 */
import { Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { DefinitionRow } from './definition-rows';
import type { Parents } from './definition-record';

/**
 * The table of masters on which a definition can depend. Each has two boxes: for a mandatory value,
 * and for an optional one.
 */
@Component({
  selector: 'app-parent-table',
  template: `
    <table>
      <thead>
        <tr>
          <th>{{ 'MASTER' | translate }}</th>
          @for (column of columns; track column.member) {
            <th>
              <label>
                <input
                  type="checkbox"
                  #all
                  [checked]="isFull(column.member)"
                  (change)="tickAll(column.member, all.checked)"
                />
                {{ column.title | translate }}
              </label>
            </th>
          }
        </tr>
      </thead>
      <tbody>
        @for (master of masters(); track master.id) {
          <tr>
            <td>{{ master.name }}</td>
            @for (column of columns; track column.member) {
              <td>
                <input
                  type="checkbox"
                  #box
                  [attr.aria-label]="master.name + ': ' + (column.title | translate)"
                  [disabled]="master.id === own() && !parents()[column.member].has(master.id)"
                  [checked]="parents()[column.member].has(master.id)"
                  (change)="tick(column.member, [master.id], box.checked)"
                />
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    @layer page {
      :host {
        display: block;
        max-height: 320px;
        overflow: auto;
      }
      table {
        width: 100%;
      }
      th {
        position: sticky;
        top: 0;
        background: var(--sheet);
        text-align: start;
      }
      td {
        height: 32px;
        border-top: 1px solid var(--line);
      }
    }
  `,
  imports: [TranslatePipe],
})
export class ParentTable {
  readonly masters = input.required<readonly DefinitionRow[]>();
  /** The id of the master in the form, which can't depend on itself. */
  readonly own = input('');
  /**
   * Holds one set of ids for each column. The columns are independent: a tick in one leaves the
   * other as it is.
   */
  readonly parents = model.required<Parents>();

  protected readonly columns = [
    { member: 'mandatory', title: 'MANDATORY_PARENT' },
    { member: 'others', title: 'OTHER_PARENT' },
  ] as const;
  /**
   * Leaves out the master in the form, so that ticking a whole column can't make it its own
   * parent.
   */
  private readonly others = computed(() =>
    this.masters()
      .map(({ id }) => id)
      .filter((id) => id !== this.own()),
  );

  protected isFull(member: keyof Parents): boolean {
    const ticked = this.parents()[member];
    // The check of the length is needed because every is true for an empty list. With masters 1, 2
    // and 3, of which 3 is the own one, the ticks 1 and 2 make the column full.
    return this.others().length > 0 && this.others().every((id) => ticked.has(id));
  }

  protected tickAll(member: keyof Parents, isTicked: boolean): void {
    this.tick(member, this.others(), isTicked);
  }

  protected tick(member: keyof Parents, ids: readonly string[], isTicked: boolean): void {
    this.parents.update((parents) => {
      // Taking the ids out first serves both directions. With 1 and 2 in the set and the ids 2 and
      // 3, only 1 is left; ticking then gives 1, 2 and 3, unticking just 1.
      const left = [...parents[member]].filter((id) => !ids.includes(id));
      return { ...parents, [member]: new Set(isTicked ? [...left, ...ids] : left) };
    });
  }
}
