import { Component, inject } from '@angular/core';
import { ModalService } from '#core/modal.service';

/** The one dialog of the app. */
@Component({
  selector: 'app-modal',
  template: `
    @if (modal.latest(); as message) {
      <dialog open id="m_modal_message">
        <p>{{ message.text }}</p>
        <button type="button" (click)="modal.close()">OK</button>
      </dialog>
    }
  `,
})
export class ModalComponent {
  protected readonly modal = inject(ModalService);
}
