import { Component, inject, input, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { AudienceUserFilterComponent, noCriteria } from './audience-user-filter.component';

/**
 * The first step of assigning something to people: whom to look for. The search goes, encrypted,
 * to the page whose words the route has in `data.next`. What stands inside adds further criteria.
 */
@Component({
  selector: 'app-user-search-page',
  template: `
    @if (heading()) {
      <div class="page-head global_header">
        <h1 class="adminglobal_page_header">{{ heading() | translate }}</h1>
      </div>
    }
    <form
      class="ant-form ant-form-vertical"
      novalidate
      (submit)="$event.preventDefault(); search()"
    >
      <app-globalfilter
        isMasterVisible
        isDOJVisible
        isUserCrVisible
        [(open)]="open"
        [(ticked)]="ticked"
        [(typed)]="typed"
      />
      <ng-content />
      <div class="action-bar btn-container">
        <button
          class="ant-btn ant-btn-primary defalut_btn"
          [disabled]="!filter().isValid() || isLocked()"
        >
          {{ 'SEARCH' | translate }}
        </button>
      </div>
    </form>
  `,
  imports: [AudienceUserFilterComponent, TranslatePipe],
})
export class UserSearchPage extends BaseComponent {
  private readonly next = inject(ActivatedRoute).snapshot.data['next'] as readonly string[];

  /** The title; "" where the search stands inside a page that has a title. */
  readonly heading = input('SEARCH_USERS');
  /** Ids of values that the page itself has ticked; they go with those of the filter. */
  readonly moreMasterData = input<readonly string[]>([]);
  /** Whether these are still to come. */
  readonly isLocked = input(false);

  protected readonly filter = viewChild.required(AudienceUserFilterComponent);
  // What is chosen is kept while the people who were found show.
  protected readonly typed = kept('typed', noCriteria);
  protected readonly ticked = kept<ReadonlySet<string>>('ticked', new Set());
  protected readonly open = kept<ReadonlySet<string>>('open', new Set());

  protected search(): void {
    const { criteria, isValid } = this.filter();
    if (!isValid()) return; // Enter may follow the last key before the button is locked
    const chosen = criteria();
    const MasterData = [chosen.MasterData, ...this.moreMasterData()].filter(Boolean).join();
    const text = this._base._encryptedStorage.encrypt(JSON.stringify({ ...chosen, MasterData }));
    void this._base._navigation.navigate([...this.next, text]);
  }
}
