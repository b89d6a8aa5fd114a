import { Component } from '@angular/core';

/** Empty tiles that show while topics load. */
@Component({
  selector: 'app-waiting-tiles',
  template: `
    <ul class="cards" aria-busy="true">
      @for (card of [1, 2, 3]; track card) {
        <li>
          <span class="card bones">
            <span class="bone picture"></span>
            <span class="bone short"></span>
          </span>
        </li>
      }
    </ul>
  `,
})
export class WaitingTiles {}
