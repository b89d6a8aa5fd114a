import { Component, inject } from '@angular/core';
import { PageExit } from '#core/page-address';

/** Leads to the page that plays a downloaded film or recording, with what is to be played. */
@Component({ selector: 'app-launchmedia', template: '' })
export class LaunchMediaComponent {
  constructor() {
    inject(PageExit).leave(`/assets/LaunchMedia/Launch.html${location.search}`);
  }
}
