import { Component, DOCUMENT, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The first stop of the keyboard: past header and menu, to the page. */
@Component({
  selector: 'app-skip-link',
  template: `
    <a class="skip" href="#content" (click)="skip($event)">{{ 'SKIP_TO_CONTENT' | translate }}</a>
  `,
  imports: [TranslatePipe],
})
export class SkipLink {
  private readonly document = inject(DOCUMENT);

  protected skip(event: Event): void {
    event.preventDefault(); // the address belongs to the page, not to its parts
    this.document.getElementById('content')?.focus();
  }
}
