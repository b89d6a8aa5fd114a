/*
 * Checks the text that ruleDetails builds from mapping rows, field by field. All rows derive from
 * one untouched row, so a difference in the output comes from the members that a case overrides.
 */
import { type AudienceMappingRow, ruleDetails } from '#protocol/audiences/mapping';

const untouched: AudienceMappingRow = {
  Rule_Name: 'Sales',
  Audience_Code: 'a1',
  TriggerCode: '',
  IsCatalog: false,
  ExpiresIn: '',
  ExpiresOn: '',
  Valid_From: '',
  Valid_UpTo: '',
  No_Of_Assignments: '',
  One_Time_Assignment: true,
};
const conditions = [{ Rule_Condition_Code: 'c1', Rule_Condition_Name: 'On Login' }];

// The element's name counts only when a trigger is found, so "Spring" leaves no trace in the
// second case. "|" and "~" separate rows and fields, and therefore turn into "-" inside names. An
// unticked flag is written as 0, not as "null".
it.each([
  [[], 'Spring', ''],
  [[untouched], 'Spring', 'Sales~a1~null~0~null~null~null~null~null~1'],
  [
    [{ ...untouched, TriggerCode: 'c1' }],
    'Spr|ing~',
    'Sales__On Login__Spr-ing-~a1~c1~0~null~null~null~null~null~1',
  ],
  [
    [untouched, { ...untouched, Rule_Name: 'A~B|C', ExpiresIn: '7', Valid_From: '2026-03-09' }],
    '',
    'Sales~a1~null~0~null~null~null~null~null~1|A-B-C~a1~null~0~7~null~03-09-2026~null~null~1',
  ],
])('writes %j for "%s"', (rows, name, text) => {
  expect(ruleDetails(rows, conditions, name)).toBe(text);
});
