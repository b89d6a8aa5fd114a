import { Component, inject } from '@angular/core';
import { CommonService } from '#core/common.service';

/** An empty stop: navigation passes it so that the next page is built anew. */
@Component({ selector: 'app-clearcomponentcache-component', template: '' })
export class ClearComponentCacheComponent {
  constructor() {
    inject(CommonService).showMainUI(true); // for those who open it directly
  }
}
