import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { of, retry } from 'rxjs';
import { load, type LogPlace } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { MasterTicks } from '#ui/global-master/master-ticks';
import type { ListSource } from './path-lists';

const place: LogPlace = ['Audience Management', 'AudeinceManagement', 'bindMasterData'];

/** To whom a path is recommended: users who belong to one of the ticked values. */
@Component({
  selector: 'app-path-audience',
  template: `
    <h3>{{ 'RECOMMENDED_TO' | translate }}</h3>
    <app-master-ticks
      [inputKeys]="value()"
      [masters]="masters"
      (checkedKeys)="valueChange.emit($event)"
    />
  `,
  imports: [MasterTicks, TranslatePipe],
})
export class PathAudience {
  readonly source = input.required<ListSource>();
  readonly page = input.required<PageVisit>();
  /** Ids joined by ",", as they are stored. */
  readonly value = input.required<string>();
  readonly valueChange = output<string>();

  /** Three tries, of which each failure is logged. */
  protected readonly masters = load(place, () => {
    const { domainID, service } = this.source();
    const again = (error: unknown) => {
      this.page().report(error, place);
      return of(true);
    };
    return service
      .getMasterData(domainID, this.page().visitor.id)
      .pipe(retry({ count: 2, delay: again }));
  }, []);
}
