import { Component, inject } from '@angular/core';
import { NoPageHere } from './no-page-here';
import { NotFoundText } from './not-found-text';

/** An address of the B2C portal that names no page, or no partner. */
@Component({
  selector: 'app-not-found-b2c',
  template: '@if (showContent) { <app-not-found-text /> }',
  imports: [NotFoundText],
  host: { class: 'global_container_area remove_Green_Back' }, // for tenants' stylesheets
})
export class NotFoundb2cComponent {
  protected readonly showContent = inject(NoPageHere).leave(true);
}
