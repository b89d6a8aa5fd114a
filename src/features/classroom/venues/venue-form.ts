import { booleanAttribute, Component, computed, inject, input, signal } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import type { VenueType } from '#protocol/classroom/masters';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { PlaceMap } from '../place-map/place-map';
import { noPlace, type Place } from '../place-map/places';
import { Tabs } from '#ui/tabs/tabs';
import { oneLine, type VenueDraft } from './venue-draft';

/** The fields of a room with its venue. If the tenant has a map, they include the place on it. */
@Component({
  selector: 'app-venue-form',
  templateUrl: './venue-form.html',
  imports: [FormField, FormRow, NumbersDirective, PlaceMap, Tabs, TranslatePipe],
  host: { class: 'fields' },
})
export class VenueForm {
  private readonly settings = inject(AppSessionObject).readSettings('rbtMapEnable', 'tfMailTo');

  readonly form = input.required<FieldTree<VenueDraft>>();
  /** Whether it is a new venue, which begins with the tenant's address. */
  readonly isNew = input(false);
  /** Whether the map has a button for the user's own position. */
  readonly locates = input(false, { transform: booleanAttribute });
  /** Whether there may be a map. */
  readonly mayHaveMap = input(true);

  protected readonly types = [
    { key: 'Internal', text: 'VENUE_INTERNAL' },
    { key: 'External', text: 'VENUE_EXTERNAL' },
  ] as const;
  readonly hasMap = computed(
    () => this.mayHaveMap() && this.settings.rbtMapEnable.toUpperCase() === 'YES',
  );
  protected readonly start = computed(() =>
    this.isNew() && this.form().venueType().value() === 'Internal'
      ? oneLine(this.settings.tfMailTo)
      : '',
  );
  /** The tenant's own place, until the user chooses another one. */
  protected readonly begun = signal<Place>(noPlace);
  protected readonly isBegun = computed(() => {
    const { latitude, longitude } = this.form().place().value();
    const begun = this.begun();
    return latitude !== '' && latitude === begun.latitude && longitude === begun.longitude;
  });
  protected readonly placeFault = computed(() => {
    const place = this.form().place();
    return place.touched() ? place.errors()[0]?.message : undefined;
  });

  /** Changes the type. An external venue doesn't have the tenant's place. */
  protected setVenueType(type: VenueType): void {
    const { place, venueType } = this.form();
    venueType().value.set(type);
    if (type !== 'External' || !this.isBegun()) return;
    // An address that was typed since is kept, even if the map doesn't show it yet.
    const { address } = place().value();
    place().value.set({ ...noPlace, address: address === this.begun().address ? '' : address });
  }
}
