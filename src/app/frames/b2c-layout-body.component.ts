import { Component } from '@angular/core';
import { LayoutBodyComponent } from './layout-body.component';

/** The B2C portal's face of the one body. */
@Component({
  selector: 'app-b2c-layout-body',
  template: `<app-layout-body />`,
  imports: [LayoutBodyComponent],
  host: { class: 'm-body' },
})
export class B2cLayoutBodyComponent {}
