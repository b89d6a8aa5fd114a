import { Component, input } from '@angular/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/**
 * An icon in the rows of a list that may be long. Whenever a picture arrives, `nz-icon` draws the
 * component around it anew, which would be the whole list, row after row.
 */
@Component({
  selector: 'app-row-icon',
  template: '<nz-icon aria-hidden="true" [class]="look()" [nzType]="type()" />',
  styles: `
    @layer page {
      :host {
        display: contents;
      }
      nz-icon {
        flex: none;
      }
    }
  `,
  imports: [NzIconModule],
})
export class RowIcon {
  readonly type = input.required<string>();
  /** Classes of the icon. */
  readonly look = input('');
}
