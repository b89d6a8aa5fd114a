import { Component, input } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { showControl } from './first-fault';

/** All that a long form still lacks, above it. Each fault leads to its control. */
@Component({
  selector: 'app-fault-list',
  template: `
    @if (form()().errorSummary(); as faults) {
      @if (faults.length) {
        <div class="ant-alert ant-alert-error" role="alert">
          <div class="ant-alert-content">
            <ul>
              @for (fault of faults; track $index) {
                <li>
                  <button type="button" class="link" (click)="showControl(fault.fieldTree)">
                    {{ fault.message ?? '' | translate }}
                  </button>
                </li>
              }
            </ul>
          </div>
        </div>
      }
    }
  `,
  imports: [TranslatePipe],
})
export class FaultList {
  readonly form = input.required<FieldTree<unknown>>();

  protected readonly showControl = showControl;
}
