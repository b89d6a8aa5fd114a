import { Component, computed, input, linkedSignal, output } from '@angular/core';
import type { FieldTree, ValidationError } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon/icon';
import { showControl } from './first-fault';

/** All that a long form still lacks, above it. Each fault leads to its control, whose row says it aloud. */
@Component({
  selector: 'app-fault-list',
  template: `
    @if (faults().length) {
      <div class="ant-alert ant-alert-error">
        <app-icon class="ant-alert-icon" name="close-circle" />
        <div class="ant-alert-content">
          <ul>
            @for (fault of faults(); track $index) {
              <li>
                <button
                  type="button"
                  class="link"
                  (click)="showControl(fault.fieldTree, fault.kind)"
                >
                  {{ fault.message ?? '' | translate }}
                </button>
              </li>
            }
          </ul>
        </div>
        <button
          type="button"
          class="ant-alert-close-icon"
          [attr.aria-label]="'CLOSE' | translate"
          (click)="closed.emit()"
        >
          <app-icon name="close" />
        </button>
      </div>
    }
  `,
  imports: [Icon, TranslatePipe],
})
export class FaultList {
  readonly form = input.required<FieldTree<unknown>>();
  /** The messages that come first, in their order; all others follow as the form has them. */
  readonly order = input<readonly string[]>([]);
  readonly isTyping = input(false);
  readonly closed = output();

  private readonly present = computed(() => {
    const places = new Map(this.order().map((message, at) => [message, at]));
    const placeOf = ({ message = '' }) => places.get(message) ?? places.size;
    const all = this.form()().errorSummary();
    // A field with unreadable input is also empty: only the first fault is listed.
    const unread = new Set(all.flatMap((one) => (one.formField ? [one.fieldTree] : [])));
    return all
      .filter(({ fieldTree, formField }) => formField || !unread.has(fieldTree))
      .toSorted((one, other) => placeOf(one) - placeOf(other));
  });
  /** The faults on show. While the user types, corrected ones go, but no new ones come. */
  protected readonly faults = linkedSignal<
    ValidationError.WithFieldTree[],
    ValidationError.WithFieldTree[]
  >({
    source: this.present,
    computation: (now, before) =>
      before && this.isTyping()
        ? now.filter((one) =>
            before.value.some(
              ({ fieldTree, message }) => fieldTree === one.fieldTree && message === one.message,
            ),
          )
        : now,
  });

  protected readonly showControl = showControl;
}
