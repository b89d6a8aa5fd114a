/*
 * Shows the room section of the batch editor and warns when the chosen room has too few seats or
 * is booked during a session. The room's id comes from the form that BatchPage shares. It is used
 * both to request the room's details and to pick its rows from the list of bookings. The warnings
 * and the closed section's line are computed from signals, so they follow each change to the room,
 * the seats or the sessions.
 */
import { Component, computed, inject } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import type { VenueDetails } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { BatchPage, inShort } from './batch-page';
import { bookingClashes } from './booking-clashes';
import { MomentRow } from './moment-row';
import { PlusButton } from './plus-button';

/** The section for the batch's room, and its number of seats. */
@Component({
  selector: 'app-batch-place',
  templateUrl: './batch-place.html',
  imports: [
    ChoiceField,
    FormField,
    FormRow,
    FormSection,
    MomentRow,
    NumbersDirective,
    PlusButton,
    TranslatePipe,
  ],
})
export class BatchPlace {
  protected readonly batch = inject(BatchPage);
  private readonly say = injectSay();
  private readonly service = inject(AddModifyTrainingService);

  protected readonly form = this.batch.form;
  /**
   * An unset room counts as 0, for which no details are requested.
   */
  private readonly roomID = computed(() => numberOf(this.form.venueDetail_ID().value() ?? 0));
  /** The chosen room, loaded for its seats, which the list of bookings lacks. */
  private readonly room = load<VenueDetails | undefined>(
    ['classroomtraining', 'TMSAdminViewComponent', 'getModifyVenueList'],
    () => {
      const id = this.roomID();
      const { domainID } = this.batch.page.visitor;
      return id
        ? this.service.getModifyVenueList(id, domainID).pipe(map(([room]) => room))
        : undefined;
    },
    undefined,
  );
  protected readonly warnings = computed(() => [
    ...this.seatWarning(),
    ...this.venuAvailability(this.roomID()),
  ]);
  /**
   * inShort drops falsy parts, so an unknown room, 0 seats or an empty list of warnings leaves no
   * gap in the line.
   */
  protected readonly holds = computed(() => {
    const rooms = this.batch.lists.venueListDataUnique.value();
    const seats = this.form.capacity().value();
    return inShort(
      rooms.find(({ id }) => id === this.roomID())?.text,
      seats && this.say('SEAT_COUNT', { count: seats }),
      this.warnings().length && this.say('PLACE_WARNINGS'),
    );
  });

  /**
   * A missing or unreadable capacity becomes 0 and gives no warning. With 10 seats in the room, a
   * batch of 12 gets the message with count 10, while a batch of 10 gets none.
   */
  private seatWarning(): string[] {
    const seats = Number(this.room.value()?.capacity) || 0;
    const isTooSmall = seats > 0 && Number(this.form.capacity().value()) > seats;
    return isTooSmall ? [this.say('ROOM_TOO_SMALL', { count: seats })] : [];
  }

  /** The other bookings of a room at the time of the sessions, as messages. */
  private venuAvailability(venueDetailID: number): string[] {
    // Needs the full rows, since the list without duplicates keeps just the first booking of a
    // room.
    const rows = this.batch.lists.venueListData
      .value()
      .filter((row) => numberOf(row.venueDetailID) === venueDetailID);
    // The batch's id keeps its own stored bookings from counting as clashes. With the id 0 no
    // booking is left out on that ground. Sessions without a complete start and end clash with
    // nothing.
    const { sessions, trainingBatchID } = this.form().value();
    return bookingClashes(rows, sessions, trainingBatchID).map(
      ({ batchID = '', sessionName = '' }) =>
        `Venue is occupied with ${batchID} batch for ${sessionName} session on this duration.`,
    );
  }
}
