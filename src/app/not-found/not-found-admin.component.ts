import { Component, inject } from '@angular/core';
import { NoPageHere } from './no-page-here';
import { NotFoundText } from './not-found-text';

/** An address of the administration that names no page. */
@Component({
  selector: 'notfoundadmincomponent',
  template: '<app-not-found-text />',
  imports: [NotFoundText],
  host: { class: 'global_container_area remove_Green_Back' }, // for tenants' stylesheets
})
export class NotFoundAdminComponent {
  constructor() {
    inject(NoPageHere).leave(true);
  }
}
