import { Component, inject } from '@angular/core';
import { PageExit } from '#core/page-address';

/** Opens the page that plays a downloaded audio or video. */
@Component({ selector: 'app-launchmedia', template: '' })
export class LaunchMediaComponent {
  constructor() {
    inject(PageExit).leave(`/assets/LaunchMedia/Launch.html${location.search}`);
  }
}
