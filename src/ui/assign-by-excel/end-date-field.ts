/*
 * Edits one `EndDate` that belongs to the parent. The switch shows or hides the other fields, and
 * `by` decides whether a day or a number of days is asked for. Each field passes its own part to
 * `change`, which puts a new whole value into the model, and the template draws itself from that.
 * Whether the end is complete or in the past is not judged here; only `isReadable` tells about the
 * typed day.
 */
import { booleanAttribute, Component, computed, input, model, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DayField } from '../day-field/day-field';
import { NumbersDirective } from '../fields/numbers.directive';
import type { EndDate } from './end-date';

/** A switch and fields for the end of an assignment: on a day, or after so many days. */
@Component({
  selector: 'app-end-date-field',
  template: `
    <label>
      <input type="checkbox" #on [checked]="value().isOn" (change)="change({ isOn: on.checked })" />
      {{ label() | translate }}
    </label>
    @if (value().isOn) {
      <div class="fields">
        <label>
          {{ 'END_BY' | translate }}
          <select
            class="ant-input"
            #by
            (change)="change({ by: by.value === 'days' ? 'days' : 'date' })"
          >
            <option value="date" [selected]="value().by === 'date'">
              {{ 'END_ON_DATE' | translate }}
            </option>
            <option value="days" [selected]="value().by === 'days'">
              {{ 'END_AFTER_DAYS' | translate }}
            </option>
          </select>
        </label>
        @if (value().by === 'date') {
          <label [for]="id() + '-date'">
            {{ 'DAY' | translate }}
            <app-day-field
              alone
              [earliest]="earliest()"
              [id]="id() + '-date'"
              [latest]="latest()"
              [onlyChosen]="onlyChosen()"
              [value]="value().date"
              (valueChange)="change({ date: $event })"
            />
          </label>
        } @else {
          <label>
            {{ 'END_DAYS' | translate }}
            <input
              class="ant-input"
              Numbers
              [allowDecimals]="false"
              [value]="value().days"
              (valueChange)="change({ days: $event })"
            />
          </label>
        }
        <label>
          {{ 'END_TIME' | translate }}
          <input
            class="ant-input"
            type="time"
            #time
            [value]="value().time"
            (input)="change({ time: time.value })"
          />
        </label>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--s1);
    }
  `,
  imports: [DayField, NumbersDirective, TranslatePipe],
  host: { '[attr.id]': 'null' }, // only the day inside has an id, made from this one
})
export class EndDateField {
  /**
   * The day field gets this with "-date" added, so "due" becomes "due-date", and the label around
   * it points there.
   */
  readonly id = input.required<string>();
  readonly label = input.required<string>();
  /** What the calendar offers. */
  readonly earliest = input('');
  /**
   * Both limits are only passed on to the day field, and "" stands for not given. The value is not
   * compared with them here.
   */
  readonly latest = input('');
  /** Whether nobody can type the day. */
  readonly onlyChosen = input(false, { transform: booleanAttribute });
  /**
   * Two-way and required: the fields have nothing to draw from until the parent binds it.
   */
  readonly value = model.required<EndDate>();

  /**
   * Undefined while the switch is off or days are counted, as no day field is drawn then.
   * `isReadable` falls back to true, so a field that isn't there never counts as unreadable.
   */
  private readonly day = viewChild(DayField);
  /** Whether the day that was typed is one. */
  readonly isReadable = computed(() => this.day()?.isReadable() ?? true);

  /**
   * Leaves the other members as they were. Days "7" survive a change to 'date' and back, and do no
   * harm meanwhile, since `endDays` gives "0" unless `by` is 'days'.
   */
  protected change(part: Partial<EndDate>): void {
    // Makes a new object, because a signal compares by identity: changing the old one in place
    // would redraw nothing and tell the parent nothing.
    this.value.update((value) => ({ ...value, ...part }));
  }
}
