import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, output, TemplateRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';

/** A list that shows its first rows, and more when somebody asks. */
@Component({
  selector: 'app-growing-list',
  template: `
    <ul class="rows" [class.wide]="wide()">
      @for (row of rows(); track $index) {
        <li [class]="classOf()(row)">
          <ng-container *ngTemplateOutlet="layout(); context: { $implicit: row }" />
        </li>
      }
    </ul>
    @if (hasMore()) {
      <button
        nz-button
        nzType="text"
        type="button"
        class="more"
        [nzLoading]="isGrowing()"
        (click)="grow.emit()"
      >
        {{ 'SHOW_MORE' | translate }}
      </button>
    }
  `,
  imports: [NgTemplateOutlet, NzButtonModule, TranslatePipe],
})
export class GrowingList<Row> {
  readonly rows = input.required<readonly Row[]>();
  readonly hasMore = input(false);
  /** Whether more rows are on their way. */
  readonly isGrowing = input(false);
  readonly wide = input(false);
  /** A row's classes, for tenants' stylesheets that tell rows apart. */
  readonly classOf = input<(row: Row) => string>(() => '');
  readonly grow = output();

  protected readonly layout = contentChild.required(TemplateRef);
}
