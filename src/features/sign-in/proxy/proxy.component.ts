import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Shown at the address "/" until `LoginGuard` has found the page to open. */
@Component({
  selector: 'app-proxy-component',
  template: "{{ 'Please Wait' | translate }}",
  imports: [TranslatePipe],
})
export class ProxyComponent {}
