/*
 * Shows the rooms that match a search, with links to the editor and actions for the ticked rows.
 * The search has two states: the words being typed, and the words last searched for. Only the
 * second feeds the request, and find() copies the first into it. Both are kept, so that coming
 * back from the editor shows the same list.
 */
import { Component, inject } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { openPage } from '#core/open-page';
import type { Replies } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { MasterAction, VenueRow } from '#protocol/classroom/masters';
import { isOff, isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { PageLink } from '#ui/page-link';
import { AddModifyTrainingService } from '../add-modify-training.service';

const replies: Replies = {
  field: 'response',
  words: {
    '': { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true },
    '*': { type: 'success', keep: true },
  },
};

/** The list of venues, with a row for each room. */
@Component({
  selector: 'app-venuelist',
  templateUrl: './venue-list.component.html',
  imports: [FormField, FormRow, ListPage, PageLink, TranslatePipe],
})
export class VenueListComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(AddModifyTrainingService);

  protected readonly page = openPage('venuelist');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly search = form(kept('criteria', { name: '', room: '' }));
  private readonly wanted = kept('search', { name: '', room: '' });
  /**
   * Blanks around the words are dropped only for the request. The fields keep what was typed.
   */
  protected readonly venues = this.page.load(
    'getVenueList',
    () => {
      const { name, room } = this.wanted();
      return this.service.getVenueList(this.domainID, name.trim(), room.trim());
    },
    [],
  );
  protected readonly importAddress = this._base._navigation.addressOf(['venueimport']);
  /**
   * Seats become numbers, and a count of 0 or one that is no number leaves the cell empty.
   */
  protected readonly columns: readonly GridColumn<VenueRow>[] = [
    {
      field: 'name',
      title: 'VENUE_NAME',
      opens: ({ venueDetailID }) => this.editor(venueDetailID),
    },
    { field: 'detailName', title: 'VENUE_ROOM' },
    { field: 'capacity', title: 'SEATS', value: ({ capacity }) => Number(capacity) || undefined },
    {
      field: 'venueType',
      title: 'VENUE_TYPE',
      isSpare: true,
      // Any type but Internal is shown as external, which agrees with how readVenue fills the
      // form.
      text: ({ venueType }) =>
        this.say(venueType === 'Internal' ? 'VENUE_INTERNAL' : 'VENUE_EXTERNAL'),
    },
    {
      field: 'activeFlag',
      title: 'STATUS',
      // A flag that is neither on nor off gets no status text, instead of being taken for
      // inactive.
      text: ({ activeFlag }) =>
        this.say(isOn(activeFlag) ? 'ACTIVE' : isOff(activeFlag) ? 'INACTIVE' : ''),
    },
  ];
  protected readonly actions: ListActions<VenueRow, MasterAction> = {
    name: 'venueManage',
    // Gives for example “Gatehouse, room 3”. An empty part is left out together with its comma.
    nameOf: ({ name, detailName }) => [name, detailName].filter(Boolean).join(', '),
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_VENUES' },
    ],
    // All chosen rows go in one request, with their IDs joined by commas: rooms 2 and 3 are sent
    // as '2,3'.
    send: (rows, Action) =>
      this.service.venueManage({
        domainID: this.domainID,
        Action,
        response: '',
        venueDetailIDs: rows.map(({ venueDetailID }) => venueDetailID).join(),
      }),
    replies,
  };

  /**
   * The copy is a new object, so by the default comparison of signals even unchanged words count
   * as a new search.
   */
  protected find(): void {
    this.wanted.set({ ...this.search().value() });
  }

  /**
   * The ID is encrypted for the address. The editor turns it back with addressedID, so a plain
   * number must not be put here.
   */
  private editor(id: number): readonly string[] {
    return ['addvenue', this._base._encryptedStorage.addressId(id)];
  }
}
