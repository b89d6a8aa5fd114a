import { Component, inject } from '@angular/core';
import { NoPageHere } from './no-page-here';
import { NotFoundText } from './not-found-text';

/** An address of a learner that names no page. */
@Component({
  selector: 'app-not-found',
  template: '@if (showContent) { <app-not-found-text /> }',
  imports: [NotFoundText],
})
export class NotFoundComponent {
  protected readonly showContent = inject(NoPageHere).leave(false);
}
