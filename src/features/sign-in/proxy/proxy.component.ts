import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Shows while the guard before it decides where the visitor goes. */
@Component({
  selector: 'app-proxy-component',
  template: "{{ 'Please Wait' | translate }}",
  imports: [TranslatePipe],
})
export class ProxyComponent {}
