/*
 * Checks which samples, statuses and boxes several kinds of users get, and how ticked stages
 * narrow the list. The service is made with `new`, since it injects nothing.
 */
import { XrqRequestDataService } from './xrq-request-data.service';

// `requests` and `boxes` list stages, while `statuses` is a count.
it.each([
  { type: 'CMS', designation: 'PGM', requests: [1, 2], statuses: 2, boxes: [1, 2] },
  { type: 'CMS', designation: 'pgm', requests: [], statuses: 2, boxes: [1, 2] },
  { type: 'CMS', designation: 'CM', requests: [2, 3], statuses: 3, boxes: [2, 4] },
  { type: 'CMS', designation: 'Clerk', requests: [], statuses: 3, boxes: [2, 4] },
  { type: 'XRQ', designation: 'PGM', requests: [1, 2, 3], statuses: 3, boxes: [1, 2, 4] },
  { type: 'Dealer', designation: '', requests: [3], statuses: 1, boxes: [4] },
])('gives $type, "$designation" their samples', ({ type, designation, ...expected }) => {
  const service = new XrqRequestDataService();
  expect({
    requests: service.getRequestData(type, designation).map(({ stage }) => stage),
    statuses: service.getStatusFilter(type, designation).length,
    boxes: service.getFilters(type, designation).map(({ stage }) => stage),
  }).toEqual(expected);
});

// No sample has stage 4, so ticking 1 and 4 leaves stage 1. Ticking 1, 2 and 4 covers all the
// boxes, which lifts the filter and brings back stage 3 too.
it.each([
  { ticked: [], stages: [1, 2, 3] },
  { ticked: [1, 4], stages: [1] },
  { ticked: [1, 2, 4], stages: [1, 2, 3] },
])('narrows samples to the stages $ticked', ({ ticked, stages }) => {
  const rows = new XrqRequestDataService().basicFilters('XRQ', '', new Set(ticked));
  expect(rows.map(({ stage }) => stage)).toEqual(stages);
});
