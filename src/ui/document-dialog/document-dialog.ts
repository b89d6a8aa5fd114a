import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { OpenDialog } from '../dialog-frame/open-dialog';
import { SafePipe } from './safe.pipe';

/** A document over the page that it belongs to. */
@Component({
  selector: 'app-document-dialog',
  template: `
    <dialog
      #dialog
      appOpenDialog
      class="document"
      [attr.aria-label]="name()"
      (close)="closed.emit()"
    >
      <header>
        <h2>{{ name() }}</h2>
        <button nz-button type="button" (click)="dialog.close()">{{ 'CLOSE' | translate }}</button>
      </header>
      <iframe [src]="address() | safe" [title]="name()"></iframe>
    </dialog>
  `,
  imports: [NzButtonModule, OpenDialog, SafePipe, TranslatePipe],
})
export class DocumentDialog {
  readonly address = input.required<string>();
  readonly name = input.required<string>();
  readonly closed = output();
}
