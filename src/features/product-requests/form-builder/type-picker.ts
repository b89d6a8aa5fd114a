/*
 * Draws one button for each control type that the parent has loaded, and hands the type behind a
 * pressed button back through `chosen`. The parent owns the load; if it failed, the message takes
 * the place of the whole group and gets the same load object.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import type { ControlTypeInfo } from '#protocol/product-requests/forms';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { lookOf } from './question-draft';

/** The choice of a type for a new question. */
@Component({
  selector: 'app-type-picker',
  template: `
    @if (types().error()) {
      <app-load-failed [of]="types()" />
    } @else {
      <div role="group" [attr.aria-label]="'HOW_ANSWERED' | translate">
        <p>{{ 'HOW_ANSWERED' | translate }}</p>
        @for (type of types().value(); track type.ControlTypeCode) {
          @let look = lookOf(type);
          <button type="button" class="ant-btn {{ look.className }}" (click)="chosen.emit(type)">
            {{ look.title | translate }}
          </button>
        }
      </div>
    }
  `,
  styles: `
    @layer page {
      div {
        display: flex;
        flex-wrap: wrap;
        gap: var(--s1);
        max-width: 880px;
        margin-block: var(--s2);
      }
      p {
        flex: 1 0 100%;
      }
    }
  `,
  imports: [LoadFailed, TranslatePipe],
})
export class TypePicker {
  readonly types = input.required<Loaded<readonly ControlTypeInfo[]>>();
  readonly chosen = output<ControlTypeInfo>();

  /**
   * A template sees only the members of its class, so the imported function needs this field to be
   * callable there.
   */
  protected readonly lookOf = lookOf;
}
