import { Component, inject } from '@angular/core';
import { NoPageHere } from './no-page-here';
import { NotFoundText } from './not-found-text';

/** An address of the administration that names no page. */
@Component({
  selector: 'notfoundadmincomponent',
  template: '<app-not-found-text />',
  imports: [NotFoundText],
})
export class NotFoundAdminComponent {
  constructor() {
    inject(NoPageHere).leave(true);
  }
}
