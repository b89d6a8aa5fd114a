import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';

/** Sign-in by name and password. */
@Component({ selector: 'app-auth', template: `<h1>{{ page.visitor.domainID }}</h1>` })
export class AuthComponent extends BaseComponent {
  protected readonly page = openPage('login', { side: 'anybody' });
}
