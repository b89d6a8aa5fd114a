/*
 * Keeps the rooms of each tenant, and serves their list, bookings, details, saving and status
 * changes. Sessions refer to a room by the text that placeOf makes, not by id. Bookings, the check
 * before a room is switched off or deleted, and the renaming of sessions all rest on that text.
 * The rooms are one shared array that is changed in place, so each request sees the changes of
 * those before it.
 */
import { perTenant } from '#demo-server/memory';
import {
  batchesOf,
  type DemoBatch,
  type DemoSession,
} from '#demo-server/subjects/classroom/batches';
import { store, withOutcome } from '#demo-server/subjects/classroom/masters';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { workbook, workbookType } from '#demo-server/workbook';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  type BookedSession,
  newVenue,
  type Outcome,
  type VenueActionRecord,
  type VenueBookingRow,
  type VenueDetails,
  type VenueRecord,
  type VenueRow,
} from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { dayText } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';

const pages = [
  page('venuelist', 'Venues', 'Venues'),
  page('addvenue', 'Venues', 'New venue'),
  page('venueimport', 'Venues', 'Import venues'),
];

/** A room of a venue. */
export interface DemoRoom {
  /**
   * Identifies the single room, while venueID is shared by the rooms of one venue.
   */
  readonly id: number;
  readonly venueID: number;
  readonly record: VenueRecord;
  readonly isActive: boolean;
}

/**
 * Columns are venue, room, capacity, contact and phone. Room ids follow the order of the rows, so
 * a row put in between shifts the ids after it.
 */
const rooms = [
  ['Gatehouse', 'room 1', '12', 'Rosa Blom', '+31-10-5550101'],
  ['Gatehouse', 'room 2', '24', 'Rosa Blom', '+31-10-5550101'],
  ['Gatehouse', 'room 3', '8', 'Rosa Blom', '+31-10-5550101'],
  ['Quay', 'berth 2', '15', 'Ivo Smit', '+31-10-5550144'],
  ['Quay', 'berth 4', '20', 'Ivo Smit', '+31-10-5550144'],
  ['Yard', 'gate 1', '60', 'Ivo Smit', '+31-10-5550144'],
  ['Yard', 'gate 3', '60', 'Ivo Smit', '+31-10-5550144'],
  ['Training tower', 'ground floor', '16', 'Nadia Kerr', '0181/555-0190'],
  ['Canteen', 'back room', '40', 'Nadia Kerr', '0181/555-0190'],
  ['Seafarers House', 'hall', '120', 'Tom Hale', '+31-10-5550177'],
];

export const roomsOf = perTenant((): DemoRoom[] => {
  // Venues are numbered by first appearance: Gatehouse is 1 and Quay is 2, so 'berth 2' is room 4
  // of venue 2.
  const venues = [...new Set(rooms.map(([name]) => name))];
  return rooms.map(
    ([name = '', detailName = '', capacity = '', contactPerson = '', phone = ''], i) => {
      const isOurs = name !== 'Seafarers House';
      const record: VenueRecord = {
        ...newVenue,
        name,
        detailName,
        capacity,
        contactPerson,
        phone,
        company: isOurs ? 'Port Training' : 'Seafarers Welfare',
        email: `${contactPerson.toLowerCase().replace(' ', '.')}@example.com`,
        address: isOurs ? 'Quay 7, 2511 The Hague' : 'Pilot Street 3, 2513 The Hague',
        googleaddress: isOurs ? 'Quay 7, 2511 The Hague' : 'Pilot Street 3, 2513 The Hague',
        description: 'Ring at the gate.',
        latitude: isOurs ? '52.0705' : '52.0761',
        longitude: isOurs ? '4.3007' : '4.3122',
        venueType: isOurs ? 'Internal' : 'External',
      };
      return { id: i + 1, venueID: venues.indexOf(name) + 1, record, isActive: true };
    },
  );
});

/** A room's name in trainings. */
export const placeOf = ({ record }: DemoRoom) => `${record.name}, ${record.detailName}`;

/**
 * The first eight characters are the local time with seconds, such as '09:00:00'.
 */
const clock = (time: Date) => time.toTimeString().slice(0, 8);

export const bookingOf = (batch: DemoBatch, { end, name, start }: DemoSession): BookedSession => ({
  batchID: batch.id,
  sessionName: name,
  sessionStartDate: dayText(start),
  sessionStartTime: clock(start),
  sessionEndDate: dayText(end),
  sessionEndTime: clock(end),
});

/** The rooms that trainings can have, each with its bookings. */
function bookings(tenant: Tenant): VenueBookingRow[] {
  return roomsOf(tenant)
    .filter(({ isActive }) => isActive)
    .flatMap((room) => {
      // The name is also the key by which sessions are matched below. A room without sessions is
      // returned as this bare row.
      const row = { venueDetailID: room.id, name: placeOf(room) };
      const booked = batchesOf(tenant).flatMap((batch) =>
        batch.sessions
          .filter(({ venue }) => venue === row.name)
          .map((session) => ({ ...row, ...bookingOf(batch, session) })),
      );
      return booked.length ? booked : [row];
    });
}

/** Saves a venue if the request has a name. Returns all in any case. */
function answerVenues({ body, tenant }: Call): VenueBookingRow[] {
  const sent = body as Partial<VenueRecord>;
  // A request without a name is a plain query for the list.
  if (!sent.name?.trim()) return bookings(tenant);
  const all = roomsOf(tenant);
  const id = numberOf(sent.venueDetailID);
  const known = all.find((room) => room.id === id);
  // Later spreads win: defaults, then the stored record, then what was sent. Fields that the
  // request leaves out therefore keep their stored values.
  const record: VenueRecord = { ...newVenue, ...known?.record, ...sent };
  // Rooms join a venue by its name in any case: 'gatehouse' goes to venue 1. With the six venues
  // from the start, a new name gets 7.
  const ids = new Map(all.map((room) => [room.record.name.toLowerCase(), room.venueID]));
  const room: DemoRoom = {
    id,
    venueID: ids.get(record.name.toLowerCase()) ?? Math.max(0, ...ids.values()) + 1,
    record,
    isActive: sent.activeFlag ?? known?.isActive ?? true,
  };
  const place = placeOf(room).toLowerCase();
  // Another room with the same venue and room name stops the save before anything is stored. The
  // room itself is left out, so it can keep its name.
  if (all.some((one) => one.id !== id && placeOf(one).toLowerCase() === place))
    return withOutcome(bookings(tenant), 'Venue Detail Already Exists');
  store(all, room);
  // Sessions hold the old text and would lose their room without this. It has to run before the
  // list below is made, so that the bookings appear under the new name.
  if (known) rename(tenant, placeOf(known), placeOf(room));
  const done = known ? 'Venue Detail Modified Successfully' : 'Venue added successfully!!';
  return withOutcome(bookings(tenant), done);
}

/**
 * Replaces matching sessions with copies and leaves the others as they are. The match is exact, so
 * the old text has to be passed as it was stored.
 */
function rename(tenant: Tenant, before: string, place: string): void {
  for (const batch of batchesOf(tenant)) {
    batch.sessions = batch.sessions.map((session) =>
      session.venue === before ? { ...session, venue: place } : session,
    );
  }
}

function venueRows({ query, tenant }: Call): VenueRow[] {
  // A missing or blank parameter becomes '', which every text contains, so that filter lets all
  // rooms through.
  const holds = (text: string, name: string) =>
    text.toLowerCase().includes((query.get(name) ?? '').trim().toLowerCase());
  return roomsOf(tenant)
    .filter(({ record }) => holds(record.name, 'VenueName'))
    .filter(({ record }) => holds(record.detailName, 'VenueDetailName'))
    .map(({ id, isActive, record, venueID }) => ({
      venueID,
      venueDetailID: id,
      name: record.name,
      detailName: record.detailName,
      capacity: record.capacity,
      venueType: record.venueType,
      activeFlag: isActive,
    }));
}

/**
 * Returns a list with the one room, or an empty list if the id is unknown.
 */
function venueDetails({ query, tenant }: Call): VenueDetails[] {
  const id = Number(query.get('VenueDetailID'));
  return roomsOf(tenant)
    .filter((room) => room.id === id)
    .map(({ isActive, record, venueID }) => ({ ...record, venueID, activeFlag: isActive }));
}

/** Acts on rooms. One that a future training needs can't be deleted. */
function changeVenues({ body, tenant }: Call): Outcome[] {
  const { Action, venueDetailIDs } = body as VenueActionRecord;
  // Empty parts are dropped first, as Number would turn them into 0.
  const ids = venueDetailIDs.split(',').filter(Boolean).map(Number);
  const all = roomsOf(tenant);
  const places = all.filter(({ id }) => ids.includes(id)).map(placeOf);
  if (!places.length) return [{ response: 'No venue was changed' }];
  // Sessions count until they end, so one under way still holds its room.
  const isNeeded = batchesOf(tenant).some(({ sessions }) =>
    sessions.some(({ end, venue }) => end.getTime() > Date.now() && places.includes(venue)),
  );
  // Deactivating is refused as well as deleting, and a single needed room stops the whole request.
  // Activating is let through.
  if (isNeeded && Action !== 'ACTIVE') return [{ response: 'Venue is linked with trainings' }];
  // A delete drops the chosen rooms; the other actions copy them with a new flag, true only for
  // 'ACTIVE'.
  const changed = all
    .filter(({ id }) => Action !== 'DELETE' || !ids.includes(id))
    .map((room) => (ids.includes(room.id) ? { ...room, isActive: Action === 'ACTIVE' } : room));
  // Refills the shared array, so that the next request sees the change.
  all.splice(0, all.length, ...changed);
  const done = { ACTIVE: 'activated', DEACTIVE: 'deactivated', DELETE: 'deleted' }[Action];
  return [{ response: `Venue ${done} successfully` }];
}

/**
 * The keys become the heading row and the values the row below, in the same order, so each example
 * stays under its heading.
 */
const sample = {
  'Venue Name': 'Old Mill',
  'Seating Capacity': '14',
  Email: 'rosa.blom@example.com',
  Phone: '+31-10-5550101',
  'Venue Detail Name': 'attic',
  'Contact Person': 'Rosa Blom',
  Address: 'Mill Lane 2, The Hague',
  Company: 'Port Training',
};
/**
 * Makes the workbook anew for each request; it is served under two paths, one of which starts with
 * a double slash.
 */
const template = () => ({
  type: workbookType,
  bytes: workbook('Venues', [Object.keys(sample), Object.values(sample)]),
});

export const venues: Subject = {
  pages,
  administrators: {
    // One route both lists and saves. Only a request with a name needs the edit right, so this
    // test must stay the same as the one in answerVenues; otherwise a save could pass without the
    // right.
    [`POST ${paths.venueListDetails}`]: (call) =>
      (call.body as Partial<VenueRecord>).name?.trim()
        ? onPages('edit', pages, answerVenues)(call)
        : answerVenues(call),
    [`GET ${paths.getVenueList}`]: onPages('view', pages, venueRows),
    [`GET ${paths.getModifyVenueList}`]: venueDetails,
    // Deleting needs its own right; activating and deactivating count as edits.
    [`POST ${paths.venueManage}`]: (call) => {
      const right = (call.body as VenueActionRecord).Action === 'DELETE' ? 'delete' : 'edit';
      return onPages(right, pages, changeVenues)(call);
    },
  },
  beside: {
    'GET /Download/ImportVenueDetails.xlsx': template,
    'GET //Download/ImportVenueDetails.xlsx': template,
  },
};
