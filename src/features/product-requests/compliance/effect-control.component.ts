/*
 * Loads the barometers of a subsidiary for one year and shows each with a needle, a name and a
 * status. The context comes from the session; if it lacks a value, the page names what is missing
 * and loads nothing. Otherwise the reply is unwrapped to a plain list, and each status is turned
 * into a rotation for the face. The status text shows below the face, so a status without an angle
 * can still be read.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { Barometer } from '#protocol/product-requests/compliance';
import { asList } from '#protocol/product-requests/strategy-tree';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BarometerFace } from './barometer-face';
import { BrenholtCmsService } from './brenholt-cms.service';
import { readComplianceContext } from './compliance-context';
import { enterComplianceTrail } from './compliance-trail';
import { LackingMasters } from './lacking-masters';

/** The angle of the needle for each status; at 0 it points to the left. */
const angles = new Map([
  ['NOT FOUND', -40],
  ['RED', 0],
  ['RED/YELLOW', 45],
  ['YELLOW', 90],
  ['YELLOW/GREEN', 134],
  ['GREEN', 220],
]);

/** The page with the status of each area of compliance. */
@Component({
  selector: 'app-effect-control',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'EFFECT_CONTROL' | translate }}</h1>
        <p>{{ 'EFFECT_CONTROL_TEXT' | translate }}</p>
      </div>
    </div>
    @if (context.lacks.length) {
      <app-lacking-masters [names]="context.lacks" />
    } @else if (barometers.error()) {
      <app-load-failed [of]="barometers" />
    } @else if (!barometers.isReady()) {
      <span class="bones" aria-busy="true"><span class="bone picture"></span></span>
    } @else {
      <ul class="barometers">
        @for (barometer of barometers.value(); track $index) {
          <li>
            <app-barometer-face [pointer]="getBarometerpointer(barometer.Status)" />
            <h2>{{ barometer.Name }}</h2>
            <p>{{ barometer.Status }}</p>
          </li>
        } @empty {
          <li class="instead">
            <strong>{{ 'NO_BAROMETERS' | translate }}</strong>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    @layer page {
      .barometers {
        display: grid;
        grid-template-columns: repeat(auto-fill, minmax(176px, 1fr));
        gap: var(--s5) var(--s4);
        :is(li, h2, p) {
          text-align: center; /* on each text itself, or it would begin on the right in Arabic */
        }
      }
      h2 {
        font: var(--type-strong);
      }
      p {
        color: var(--ink-soft);
      }
      .instead {
        grid-column: 1 / -1;
      }
      @media (max-width: 767px) {
        .barometers {
          grid-template-columns: repeat(2, minmax(0, 1fr));
          gap: var(--s4) var(--s2);
        }
      }
    }
  `,
  imports: [BarometerFace, LackingMasters, LoadFailed, TranslatePipe],
})
export class EffectControlComponent extends BaseComponent {
  private readonly cms = inject(BrenholtCmsService);

  protected readonly page = openPage('EffectControlModule', {
    component: 'EffectControlComponent',
  });
  /**
   * Has to be set before the loader below can run, as the loader takes the ids and the year from
   * it.
   */
  protected readonly context = readComplianceContext(this._base._appSessionObject);
  protected readonly barometers = this.page.load(
    'LoadBarometer',
    () => {
      const { lacks, levelID, subsidiaryID, userID, year } = this.context;
      if (lacks.length) return undefined;
      // A missing reply, or one whose `Barometers` is empty, gives `asList` undefined. The `map`
      // keeps this wrapping out of the template, which shows its own message for an empty list.
      return this.cms
        .LoadBarometer(userID, subsidiaryID, levelID, year)
        .pipe(map((reply) => asList((reply?.Barometers || undefined)?.Barometer)));
    },
    [] as readonly Barometer[],
  );

  /**
   * `enterComplianceTrail` calls `inject`, which works only while the component is being
   * constructed. Moved to a later hook such as ngOnInit, it would throw.
   */
  constructor() {
    super();
    enterComplianceTrail(['EFFECT_CONTROL', '/effectcontrol']);
  }

  /** The angle of the needle; "" for an unknown status. */
  getBarometerpointer(status: string): string {
    // The match is exact, including case. RED has the angle 0, which is falsy, so the test must be
    // for undefined: RED gives "rotate(0deg)", while an unknown status gives "".
    const angle = angles.get(status);
    return angle === undefined ? '' : `rotate(${angle}deg)`;
  }
}
