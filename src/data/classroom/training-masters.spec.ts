import { masterRecord, trainingMasters } from './training-masters';

it.each([
  ['GET', trainingMasters.certificates, { certificateID: 0, name: '', response: '', note: 'x' }],
  ['GET', trainingMasters.venues, { certificateID: 7, name: 'Old', note: 'x' }],
  ['get', trainingMasters.certificates, { certificateID: 7, name: 'Old', note: 'x' }],
  ['POST', trainingMasters.certificates, { certificateID: 7, name: 'Old', note: 'x' }],
])('in mode "%s" leaves the caller’s record as it is sent', (mode, master, sent) => {
  const record = { certificateID: 7, name: 'Old', note: 'x' };
  expect(masterRecord(master, mode, record)).toBe(record);
  expect(record).toEqual(sent);
});
