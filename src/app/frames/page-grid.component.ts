import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The ground of a frame; tenants' stylesheets know it by these classes. */
@Component({
  selector: 'app-page-grid',
  template: '<router-outlet />',
  imports: [RouterOutlet],
  host: { class: 'm-grid m-grid--hor m-grid--root m-page' },
})
export class PageGridComponent {}

/** The ground of the portal's frame. */
@Component({
  selector: 'app-b2c-page-grid',
  template: '<router-outlet />',
  imports: [RouterOutlet],
})
export class B2cPageGridComponent extends PageGridComponent {}
