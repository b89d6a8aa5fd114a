import { Component, inject, input, output } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { UserSearchService } from '#data/users/user-search.service';
import { openMasters } from '../master-picker/masters-page';
import { MasterTicks } from './master-ticks';

/** Lets an administrator tick values of the user masters, as part of a form. */
@Component({
  selector: 'app-global-master',
  template: `
    <app-master-ticks
      clearsLater
      [inputKeys]="inputKeys()"
      [masters]="masters"
      (checkedKeys)="checkedKeys.emit($event)"
    />
  `,
  imports: [MasterTicks],
})
export class GlobalMasterComponent extends BaseComponent {
  private readonly userSearchService = inject(UserSearchService);

  /** Ids of the values that start ticked, joined by ","; later changes don't count. */
  readonly inputKeys = input<string | null>('');
  /** Ids of the ticked values of all masters, joined by ",", after every change. */
  readonly checkedKeys = output<string>();

  private readonly page = openMasters();
  readonly masters = load(
    ['Training List', 'TrainingListComponent', 'bindMasterData'],
    () => {
      const { domainID, id } = this.page.visitor;
      return this.userSearchService.getUserMaster(domainID, id);
    },
    [],
    { retries: 2 },
  );
}
