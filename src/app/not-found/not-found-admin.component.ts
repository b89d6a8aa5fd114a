import { Component } from '@angular/core';
import { NotFoundText } from './not-found-text';

/** An address of the administration that names no page. */
@Component({
  selector: 'notfoundadmincomponent',
  template: '<app-not-found-text />',
  imports: [NotFoundText],
})
export class NotFoundAdminComponent {}
