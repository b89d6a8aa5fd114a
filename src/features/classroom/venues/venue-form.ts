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

/** The fields of a venue with one of its rooms, and its place on the map where the tenant has one. */
@Component({
  selector: 'app-venue-form',
  templateUrl: './venue-form.html',
  imports: [FormField, FormRow, NumbersDirective, PlaceMap, Tabs, TranslatePipe],
  host: { class: 'fields' },
})
export class VenueForm {
  private readonly settings = inject(AppSessionObject).readSettings('rbtMapEnable', 'tfMailTo');

  readonly form = input.required<FieldTree<VenueDraft>>();
  /** Whether the venue begins at the tenant's own address. */
  readonly isNew = input(false);
  /** Whether the map offers the place where one is. */
  readonly locates = input(false, { transform: booleanAttribute });
  /** Whether there may be a map at all. */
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
  /** The tenant's own place, as long as nobody has set another. */
  protected readonly begun = signal<Place>(noPlace);
  protected readonly placeFault = computed(() => {
    const place = this.form().place();
    return place.touched() ? place.errors()[0]?.message : undefined;
  });

  /** Other houses don't lie where the tenant does. */
  protected setVenueType(type: VenueType): void {
    const { place, venueType } = this.form();
    venueType().value.set(type);
    const begun = this.begun();
    const { address, latitude, longitude } = place().value();
    const isBegun = latitude === begun.latitude && longitude === begun.longitude;
    if (type !== 'External' || !isBegun) return;
    // An address that was typed since is the house's own, though the map hasn't shown it yet.
    place().value.set({ ...noPlace, address: address === begun.address ? '' : address });
  }
}
