import { Component } from '@angular/core';

/** Shows while the guard before it decides where the visitor goes. */
@Component({ selector: 'app-proxy-component', template: 'Please wait' })
export class ProxyComponent {}
