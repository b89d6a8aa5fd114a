/*
 * Edits one room with its venue, or takes in a new one, and sends the result to the service. The
 * ID in the route decides which: 0 stands for a new venue, another number is loaded first, and
 * anything else ends in a not-found error. The template shows the form only once the load is
 * ready, so the draft starts from real values. Saving loads the room a second time, lays the typed
 * values over it, and goes back to the list after a success.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, map, of, throwError } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import type { Replies } from '#core/reply-table';
import type { VenueDetails } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { addressedID } from '#core/addressed-id';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { readVenue, venueForm, venueRecord } from './venue-draft';
import { VenueForm } from './venue-form';

/**
 * Only these two sentences, spelled exactly like this, count as a success. Any other answer falls
 * to the last entry and is shown as an error.
 */
const replies: Replies = {
  field: 'response',
  words: {
    'Venue added successfully!!': { type: 'success', keep: true },
    'Venue Detail Modified Successfully': { type: 'success', keep: true },
    '*': { type: 'error', keep: true },
  },
};

/** The editor for a room with its venue. */
@Component({
  selector: 'app-tms-addvenue',
  template: `
    @if (stored.error()) {
      <app-load-failed [of]="stored" />
    } @else if (stored.isReady()) {
      <app-edit-form
        [title]="detailID ? 'CHANGE_VENUE' : 'NEW_VENUE'"
        [form]="form"
        [hasWayBack]="!!detailID"
        [page]="page"
        (left)="venuelistBack()"
      >
        <app-venue-form [form]="form" [isNew]="!detailID" />
      </app-edit-form>
    }
  `,
  imports: [EditForm, LoadFailed, VenueForm],
})
export class VenueEditorComponent extends BaseComponent {
  private readonly service = inject(AddModifyTrainingService);

  protected readonly page = openPage('classroomtraining', { component: 'tms-addmodifyvenue' });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly detailID = addressedID(
    this._base._encryptedStorage,
    inject(ActivatedRoute).snapshot.params['venueDetailID'] as string | undefined,
  );
  /**
   * A new venue has nothing to fetch, yet it still goes through the load, so that the page becomes
   * ready in the same way.
   */
  protected readonly stored = this.page.load<VenueDetails | undefined>(
    'getModifyVenueList',
    () => {
      if (this.detailID === 0) return of(undefined);
      return this.loadVenue();
    },
    undefined,
  );
  /**
   * The first function reads the loaded room, so the draft is set anew when that value changes.
   */
  protected readonly form = venueForm(
    () => readVenue(this.stored.value()),
    () => this.addVenue(),
  );

  protected venuelistBack(): Promise<boolean> {
    return this._base._navigation.navigate(['venuelist']);
  }

  private loadVenue() {
    const unknown = () => new NotThere('No such venue');
    if (!this.detailID) return throwError(unknown);
    return this.service.getModifyVenueList(this.detailID, this.domainID).pipe(
      map(([room]) => {
        // The service answers with a list. An empty one gives the same error as an ID that can't
        // be read.
        if (!room) throw unknown();
        return room;
      }),
    );
  }

  private async addVenue(): Promise<void> {
    const save = async () => {
      // The room is read again right before saving. The typed values, those the form began with
      // and those stored now are all needed to tell the user's changes from changes made
      // elsewhere.
      const stored = this.detailID ? await ask(this.loadVenue()) : undefined;
      const entered = this.form().value();
      const draft = stored
        ? overLatest(entered, readVenue(this.stored.value()), readVenue(stored))
        : entered;
      // A new venue gets venueID 0 as a number but venueDetailID '0' as text.
      const own = {
        venueID: numberOf(stored?.venueID),
        venueDetailID: this.detailID || '0',
        domainID: this.domainID,
      };
      const record = venueRecord(draft, own, stored ?? undefined);
      return this.page.tell(
        await firstValueFrom(this.service.getSetVenue('POST', record)),
        replies,
      );
    };
    // This is false for a stored room and the component itself for a new one, where a second save
    // would add another venue.
    const adding = !this.detailID && this;
    const isSaved = await this.page.run('addmodifyvenue', save, { adding });
    scrollTo({ top: 0 });
    // After a failed save the user stays in the form.
    if (isSaved) await leaveAfter(this.page, 1500, () => this.venuelistBack());
  }
}
