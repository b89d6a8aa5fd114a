import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** What a frame holds below its header; tenants' stylesheets know it by these classes. */
@Component({
  selector: 'app-page-body',
  template: '<router-outlet />',
  imports: [RouterOutlet],
  host: {
    class: 'm-grid__item m-grid__item--fluid m-grid m-grid--ver-desktop m-grid--desktop m-body',
  },
})
export class PageBodyComponent {}
