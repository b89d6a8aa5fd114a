import { Component } from '@angular/core';
import { NotFoundText } from './not-found-text';

/** An address of the B2C portal that names no page, or no partner. */
@Component({
  selector: 'app-not-found-b2c',
  template: '<app-not-found-text />',
  imports: [NotFoundText],
})
export class NotFoundb2cComponent {}
