import { Component } from '@angular/core';

/** What the header opens at the side of the page: notifications, or the account's entries. */
@Component({
  selector: 'app-quick-sidebar',
  template: '<ng-content />',
  host: { class: 'pop-over', role: 'region' },
})
export class QuickSidebarComponent {}
