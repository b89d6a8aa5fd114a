import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { ModalService } from '#core/modal.service';
import { reasonOf } from '#core/reason-of';
import { OpenDialog } from '../dialog-frame/open-dialog';
import { QuestionDialog } from './question-dialog';

/** What lies over every page: the one message that waits, and questions. */
@Component({
  selector: 'app-modal',
  templateUrl: './modal.component.html',
  imports: [OpenDialog, QuestionDialog, TranslatePipe],
})
export class ModalComponent {
  protected readonly modal = inject(ModalService);
  protected readonly dialogs = inject(ConfirmDialogService);

  /** None or one; each message gets a dialog of its own. */
  protected readonly messages = computed(() => {
    const message = this.modal.latest();
    if (!message) return [];
    const { text } = message;
    return typeof text === 'string'
      ? [{ ...message, title: '', text }]
      : [{ ...message, title: 'SOMETHING_WENT_WRONG', text: reasonOf(text) }];
  });
}
