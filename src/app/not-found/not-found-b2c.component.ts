import { Component, inject } from '@angular/core';
import { NoPageHere } from './no-page-here';
import { NotFoundText } from './not-found-text';

/** An address of the B2C portal that names no page, or no partner. */
@Component({
  selector: 'app-not-found-b2c',
  template: '<app-not-found-text />',
  imports: [NotFoundText],
})
export class NotFoundb2cComponent {
  constructor() {
    inject(NoPageHere).leave(true);
  }
}
