import { HttpErrorResponse } from '@angular/common/http';
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cutQueries } from '#protocol/page-address';
import { replyText } from '#protocol/reply-text';
import { ModalService } from '#core/modal.service';

/** The one dialog of the app. The browser keeps the focus in it and gives it back afterwards. */
@Component({
  selector: 'app-modal',
  templateUrl: './modal.component.html',
  imports: [TranslatePipe],
})
export class ModalComponent {
  protected readonly modal = inject(ModalService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  protected readonly message = computed(() => {
    const message = this.modal.latest();
    if (!message) return null;
    const { text } = message;
    return typeof text === 'string'
      ? { ...message, title: '', text }
      : { ...message, title: 'SOMETHING_WENT_WRONG', text: reasonOf(text) };
  });

  constructor() {
    afterRenderEffect(() => {
      const { nativeElement } = this.dialog();
      if (this.message() && !nativeElement.open) nativeElement.showModal();
    });
  }
}

/** What the server or the error itself says to people; a server's error page says nothing. */
function reasonOf(error: object): string {
  const reply: unknown = error instanceof HttpErrorResponse ? error.error : error;
  const reason = replyText(reply);
  return reason.trimStart().startsWith('<') ? '' : cutQueries(reason);
}
