import { linkedSignal } from '@angular/core';
import { type FieldTree, form, required, validate, validateTree } from '@angular/forms/signals';
import { typedText } from '#core/typed-text';
import {
  newVenue,
  type VenueDetails,
  type VenueRecord,
  type VenueType,
} from '#protocol/classroom/masters';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { needed } from '#ui/form-row/needed';
import { type Place, positionOf } from '../place-map/places';

/** The values of the form. Numbers are kept as typed. */
export interface VenueDraft {
  readonly venueType: VenueType;
  readonly name: string;
  readonly detailName: string;
  readonly capacity: string;
  readonly contactPerson: string;
  readonly company: string;
  readonly email: string;
  readonly phone: string;
  readonly address: string;
  readonly meters: string;
  readonly place: Place;
}

/** The form's values for a stored room, or for a new one. */
export function readVenue(stored?: VenueDetails): VenueDraft {
  const venue = { ...newVenue, ...stored };
  const { address, company, contactPerson, detailName, email, name, phone } = venue;
  return {
    // Any other type counts as external, but a new venue is internal.
    venueType: !stored || venue.venueType === 'Internal' ? 'Internal' : 'External',
    name,
    detailName,
    capacity: String(venue.capacity),
    contactPerson,
    company,
    email,
    phone,
    address,
    meters: String(venue.meters),
    place: {
      address: venue.googleaddress,
      latitude: String(venue.latitude),
      longitude: String(venue.longitude),
    },
  };
}

/** The room as the server takes it. */
export function venueRecord(
  { meters, place, ...draft }: VenueDraft,
  own: Pick<VenueRecord, 'domainID' | 'venueDetailID' | 'venueID'>,
  stored?: VenueDetails,
): VenueRecord {
  const { activeFlag, description, detailType, trainingLinked } = { ...newVenue, ...stored };
  return {
    ...newVenue,
    ...{ description, detailType, trainingLinked, activeFlag: !isOff(activeFlag) },
    ...draft,
    ...own,
    name: typedText(draft.name, stored?.name),
    detailName: typedText(draft.detailName, stored?.detailName),
    // The service accepts no blanks in numbers. A stored one stays as it is.
    phone: draft.phone === stored?.phone ? draft.phone : draft.phone.replace(/\s/g, ''),
    meters: numberOf(meters),
    googleaddress: place.address,
    latitude: place.latitude,
    longitude: place.longitude,
  };
}

const isPhone = (text: string) => /^[\d\s+,/()-]*$/.test(text);
const isCount = (text: string) => Number(text) > 0;
const isMail = (text: string) => !text.trim() || /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim());

/** The rules for the form of a venue. `save` is called when it is submitted. */
export function venueForm(
  start: () => VenueDraft,
  save: () => Promise<void>,
): FieldTree<VenueDraft> {
  return form(
    linkedSignal(start),
    (field) => {
      needed(field.name);
      needed(field.detailName);
      required(field.capacity, { message: 'SEATS_MISSING' });
      required(field.meters, { message: 'METERS_MISSING' });
      validateTree(field, ({ fieldTree, value }) => {
        const { capacity, email, meters, phone } = value();
        const faults = [
          [fieldTree.capacity, isCount(capacity) ? '' : 'SEATS_MISSING'],
          [fieldTree.phone, isPhone(phone) || phone === start().phone ? '' : 'VENUE_PHONE_WRONG'],
          [fieldTree.email, isMail(email) ? '' : 'VENUE_EMAIL_WRONG'],
          [fieldTree.meters, isCount(meters) ? '' : 'METERS_MISSING'],
        ] as const;
        return faults.flatMap(([one, message]) =>
          message ? { kind: 'venue', message, fieldTree: one } : [],
        );
      });
      validate(field.place, ({ value }) => {
        const { latitude, longitude } = value();
        // The stored place is allowed, since it can't be corrected without a map.
        const stored = start().place;
        const isStored = latitude === stored.latitude && longitude === stored.longitude;
        return isStored || !(latitude + longitude).trim() || positionOf(value())
          ? undefined
          : { kind: 'place', message: 'NO_POSITION' };
      });
    },
    { submission: { action: save } },
  );
}

/** A postal address in one line. Tenants write theirs as HTML. */
export const oneLine = (html: string) =>
  html
    .split(/<[^>]*>|\n/)
    .map((line) => line.trim())
    .filter(Boolean)
    .join(', ');
