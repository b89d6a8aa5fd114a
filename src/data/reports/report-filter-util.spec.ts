/*
 * Follows one small form through the rules for report filters: rows become fields, answers become
 * the form's value, and that value becomes requests, words or a saved filter that is read back
 * into answers. The fields are built once and shared by the tests, which only read them. The last
 * tests leave the form and check how users and their records turn into rows.
 */
import type { ReportFilterRow, UserFilterField } from '#protocol/reports/paths';
import { type Answer, type FormValue, offeredEntries } from './filter-answers';
import { type PreviewReply, previewRows } from './preview-rows';
import { ReportFilterUtil } from './report-filter-util';
import { savedMasterIDs, ticksAmongMasters } from './saved-answers';

const row = (FilterType: string, FilterKey: string, FilterName: string, items?: object[]) =>
  ({
    FilterUseBy: 'LI',
    FilterType,
    FilterID: 0,
    FilterKey,
    FilterName,
    FilterValue: items ? JSON.stringify(items) : '',
    Placeholder: null,
    Sequence: 1,
  }) satisfies ReportFilterRow;

/**
 * Keys differ from labels, so an id of Passed rather than k0 shows that requests tell the label.
 */
const options = (...labels: string[]) => labels.map((label, i) => ({ key: `k${i}`, label }));

/**
 * The last two rows give no field: "constructor" must not be found among what every object
 * inherits, and slider is no known type.
 */
const rows = [
  row('text', 'UserName', 'User name'),
  row('text', 'Name', 'Name'),
  row('datepicker', 'Accessed', 'Last access'),
  row('text-range', 'Score', 'Score', [{ key: 'ScoreFrom' }, { key: 'ScoreTo' }]),
  row('tag-chips', 'Words', 'Words'),
  row('dropdown', 'ViewMode', 'View Mode', options('Normal', 'History')),
  row('dropdown', 'Level', 'Level', options('Beginner')),
  row('switch-control', 'Mandatory', 'Mandatory', options('Yes', 'No')),
  row('treeview', 'TopicIDs', 'Course Topic'),
  row('inputlist', 'CourseIDs', 'COURSE NAME'),
  row('inputlist', 'Status', 'Status', options('Passed', 'Failed')),
  row('inputlist', 'Nothing', 'constructor'),
  row('slider', 'Unknown', 'Unknown'),
];

/**
 * Ids come both as numbers and as digits, so matches have to hold across the two. Ticked topics
 * narrow the courses by topicID, the member that both records have.
 */
const fields = ReportFilterUtil.dynamicFieldsCreate(
  rows,
  {
    'Course Topic': {
      entries: [
        { topicID: 1, name: 'Safety', parentID: 0 },
        { topicID: '2', name: 'Fire', parentID: '1' },
      ],
      text: 'name',
      id: 'topicID',
      parent: 'parentID',
      narrows: 'CourseIDs',
    },
    'COURSE NAME': {
      entries: [
        { ref_CourseID: 10, courseName: 'Exits', topicID: 1 },
        { ref_CourseID: 11, courseName: 'Hoses', topicID: 2 },
        { ref_CourseID: 12, courseName: 'Of no topic' },
      ],
      text: 'courseName',
      id: 'ref_CourseID',
    },
  },
  { first: { '*': 'All', 'View Mode': 'Normal' } },
);

/**
 * The answers also go into offeredEntries, since ticks in one field can hide entries of another.
 */
function valueOf(answers: Readonly<Record<string, Answer>>): FormValue {
  const given = new Map(Object.entries(answers));
  return ReportFilterUtil.createFormControl(fields, given, offeredEntries(fields, given));
}

it('makes fields of filter rows, each with its entries and what it begins with', () => {
  expect(
    fields.map(({ name, value, data }) => [name, value, data.map(({ id }) => id).join()]),
  ).toEqual([
    ['UserName', undefined, ''],
    ['Name', undefined, ''],
    ['datepicker-#Accessed', undefined, ''],
    ['Score-textrange', undefined, 'ScoreFrom,ScoreTo'],
    ['Words', undefined, ''],
    ['ViewMode', 'Normal', 'Normal,History'],
    ['Level', 'All', 'All,Beginner'],
    ['Mandatory', 'Yes', 'Yes,No'],
    ['TopicIDs', undefined, '1,2'],
    ['CourseIDs', undefined, '10,11,12'],
    ['Status', undefined, 'Passed,Failed'],
  ]);
});

/**
 * Has things to tidy: spaces around the name, ticks out of order, and 99, which no course has.
 */
const whole = {
  Name: ' An* ',
  'datepicker-#Accessed': { from: '2019-01-05', to: '2019-02-10' },
  'Score-textrange': { from: '0', to: '20' },
  Words: new Set(['a', 'b']),
  Level: 'Beginner',
  CourseIDs: new Set(['11', '10', '99']),
} satisfies Record<string, Answer>;

/** What is sent whatever somebody fills in. */
const untouched = { ViewMode: 'Normal', Level: 'All', Mandatory: 'Yes' };
/**
 * Dates, ranges and ticks are sent as "" when empty, while an empty text such as UserName has no
 * member at all.
 */
const empty = { TopicIDs: '', Status: '', CourseIDs: '', Accessed: '', ScoreFrom: '', ScoreTo: '' };

// Each case gives the answers, the request with joined texts, and the one that keeps the form's
// shapes. An empty list of chips is "" in the first request and missing from the second. In the
// last case a range with one end sends neither, and topic 2 hides course 10, which belongs to
// topic 1.
it.each<[string, Readonly<Record<string, Answer>>, object, object]>([
  ['nothing', {}, { ...untouched, ...empty, Words: '' }, { ...untouched, ...empty }],
  [
    'all kinds',
    whole,
    {
      ...untouched,
      ...empty,
      Name: 'An*',
      Accessed: '2019/01/05~#2019/02/10',
      ScoreFrom: '0',
      ScoreTo: '20',
      Words: 'a,b',
      Level: 'Beginner',
      CourseIDs: '10,11',
    },
    {
      ...untouched,
      ...empty,
      Name: 'An*',
      Accessed: '2019/01/05 - 2019/02/10',
      ScoreFrom: '0',
      ScoreTo: '20',
      Words: [{ value: 'a' }, { value: 'b' }],
      Level: 'Beginner',
      CourseIDs: '10,11',
    },
  ],
  [
    'half a range, and ticks that another list hides',
    {
      'Score-textrange': { from: '5', to: '' },
      TopicIDs: new Set(['2']),
      CourseIDs: whole.CourseIDs,
    },
    { ...untouched, ...empty, Words: '', TopicIDs: '2', CourseIDs: '11' },
    { ...untouched, ...empty, TopicIDs: '2', CourseIDs: '11' },
  ],
])('sends %s in both ways', (_, answers, joined, asItIs) => {
  const value = valueOf(answers);
  expect(ReportFilterUtil.transactionAndLiObjectData(value)).toEqual(joined);
  expect(ReportFilterUtil.createObjectForFilter(value)).toEqual(asItIs);
});

const usersOf = (value: FormValue) =>
  ReportFilterUtil.createObjectForFiletr(value, 7, 'R', ['Status']);

it('describes users by keys and values in the same order, with the wildcards that the server knows', () => {
  // Region is no field of this form, but its ticks are a group like any other, so 101 joins the
  // ids of the courses. Status is an extra key and gets a member of its own.
  const value = { ...valueOf(whole), Status: { Passed: true }, Region: { '101': true } };
  // Eight names stand against eight values. Values are parted by "~#", since one like "a,b" has
  // commas itself, and the two days by a single "#". Empty entries are missing from both lists, or
  // later values would slip to the wrong name.
  expect(usersOf(value)).toEqual({
    DomainID: '7',
    ReportName: 'R',
    SearchBy: 'Name,Accessed,ScoreFrom,ScoreTo,Words,ViewMode,Level,Mandatory',
    SearchValue: 'An%~#2019/01/05#2019/02/10~#0~#20~#a,b~#Normal~#Beginner~#Yes',
    MasterDataIDs: '10,11,101',
    Status: 'Passed',
  });
  expect(usersOf({ Name: '' })).toEqual({
    DomainID: '7',
    ReportName: 'R',
    SearchBy: '',
    SearchValue: '',
    MasterDataIDs: '',
  });
});

const saved = (filedName: string, filedValue: unknown): UserFilterField => ({
  filedId: 0,
  filedName,
  filedValue,
  filedFlag: true,
  isMasterData: true,
});

it('gives back from a saved filter what was in the form, however it was saved', () => {
  const value = valueOf(whole);
  const one = saved(usersOf(value).SearchBy, usersOf(value).SearchValue);
  const flat = ReportFilterUtil.transactionAndLiObjectData(value);
  const forms = {
    entries: ReportFilterUtil.saveUserFilter(value),
    dialog: [one, saved('CourseIDs', '10,11')],
    flat: Object.entries(flat).map(([name, text]) => saved(name, text)),
  };
  for (const [form, entries] of Object.entries(forms)) {
    const answers = ReportFilterUtil.updateFormFieldControl(
      fields,
      JSON.parse(JSON.stringify(entries)) as UserFilterField[],
    );
    expect([form, valueOf(Object.fromEntries(answers))]).toEqual([form, value]);
  }
});

// The year may come last or first, and zeros may be missing; 05/01/2019 is the fifth of January. A
// text that is no date leaves the field empty.
it.each([
  ['datepicker-#Accessed', '05/01/2019-10/02/2019', '2019/01/05 - 2019/02/10'],
  ['datepicker-#Accessed', '2019/1/5 - 2019/2/10', '2019/01/05 - 2019/02/10'],
  ['datepicker-#Accessed', 'soon', ''],
])('reads the saved days %s: "%s"', (name, text, formatted) => {
  const value = valueOf(
    Object.fromEntries(ReportFilterUtil.updateFormFieldControl(fields, [saved(name, text)])),
  );
  expect(value[name]).toEqual({ formatted });
});

it('fills only the field of that very name, and finds ticks with and without their master', () => {
  const entries = [
    saved('Name', 'An'),
    saved('', 'x'),
    saved('Region', '101'),
    saved('MasterDataIDs', '7'),
  ];
  // UserName ends in "Name" but stays unfilled, and the entry without a name fills nothing.
  expect([...ReportFilterUtil.updateFormFieldControl(fields, entries)]).toEqual([['Name', 'An']]);
  const words = ReportFilterUtil.updateFormFieldControl(fields, [saved('Words', 'An%,x')]).get(
    'Words',
  );
  expect(words).toEqual(new Set(['An*', 'x']));
  // Ids kept without their master come first, though they are saved last here.
  expect(savedMasterIDs(['Region', 'City'], entries)).toEqual(['7', '101']);
});

it('finds the ticks of a list among those of the masters, where a filter keeps both together', () => {
  // Passed is an entry of Status and is found there; 7 and 99 belong to no field, and the courses
  // already have their answer.
  const entries = [saved('MasterDataIDs', '7,Passed,99'), saved('CourseIDs', '10')];
  const answers = ReportFilterUtil.updateFormFieldControl(fields, entries);
  expect([...ticksAmongMasters(fields, answers, entries)]).toEqual([
    ['Status', new Set(['Passed'])],
  ]);
});

// The start day itself counts as within. A range that ends before it starts, or has no start,
// doesn't match.
it.each([
  ['2020/1/1', '2020/6/1', '2021/1/1', true],
  ['2020-01-01', '2020-01-01', '2021-01-01', true],
  ['2020/1/1', '2021/1/2', '2021/1/1', false],
  ['2021/1/1', '2020/6/1', '2020/1/1', false],
  ['', '2020/6/1', '2021/1/1', false],
])('knows whether in the range from "%s" "%s" comes before "%s"', (start, day, end, isWithin) => {
  expect(ReportFilterUtil.checkTwoDateBetween(start, day, end)).toBe(isWithin);
});

it('names today without leading zeros', () => {
  // Months count from 0 in Date, so 2 is March. At a minute before midnight local time, a reading
  // in UTC would already give the 6th west of Greenwich.
  vi.useFakeTimers({ now: new Date(2020, 2, 5, 23, 59), toFake: ['Date'] });
  const formatted = '2020/3/5';
  expect(ReportFilterUtil.currentDate()).toEqual({ year: 2020, month: 3, day: 5, formatted });
});

it('tells what was chosen in words', () => {
  expect(ReportFilterUtil.getFormData(fields, valueOf(whole))).toMatchObject({
    'User name': '',
    'Last access': '2019/01/05 - 2019/02/10',
    Words: 'a,b',
    'View Mode': 'Normal',
    'COURSE NAME': 'Exits,Hoses',
  });
});

it('makes a row of each record, after what the user is', () => {
  const user = {
    FirstName: 'Ana',
    LastName: 'Lind',
    Active: true,
    Score: 1,
    userMasters: [{ MasterName: 'Region', UserMaster: 'North' }],
  };
  // Both scores must replace the user's own 1, the 0 as well as the 5.
  const records = [{ Score: 5 }, { Score: 0 }];
  const rowsOf = (mode: string, ...lists: object[]) =>
    ReportFilterUtil.createArrayObjectGridData([{ ...user, ...lists[0] }], mode, true).map((one) =>
      [one['UserName'], one['Active'], one['_#Region'], one['Score']].join(),
    );
  expect(rowsOf('Individual', { courseIndividualReport: records })).toEqual([
    'Ana Lind,Yes,North,5',
    'Ana Lind,Yes,North,0',
  ]);
  // Without records a user has no row, except in a preview, which shows the user himself.
  expect(rowsOf('Individual')).toEqual([]);
  expect(rowsOf('preview')).toEqual(['Ana Lind,Yes,North,1']);
});

it.each([
  [true, 'Yes'],
  ['1', 'Yes'],
  [1, 'Yes'],
  [false, 'No'],
  ['0', 'No'],
  [null, null],
])('says of %j in "Active" %j', (Active, said) => {
  expect(previewRows([{ UserName: 'Ana', Active }])[0]?.['Active']).toBe(said);
});

it('reads previews of users in every form, and keeps the place of what is empty', () => {
  // The id is a text here and a number in the master's row, and the two still have to meet. Phone
  // and the list of records are both null, but only Phone keeps a cell.
  const user = { Ref_User_ID: '7', FirstName: 'Ana', Phone: null, courseIndividualReport: null };
  const userMasters = [{ Ref_User_ID: 7, MasterName: 'Region', UserMaster: 'North' }];
  const seen = { UserName: 'Ana', Ref_User_ID: '7', FirstName: 'Ana', Phone: null };
  expect(previewRows({ users: [user], userMasters })).toEqual([{ ...seen, Region: 'North' }]);
  expect(previewRows([{ ...user, userMasters }])).toEqual([{ ...seen, Region: 'North' }]);
  for (const nothing of [null, '', [null], {}, { users: null, userMasters: null }]) {
    expect(previewRows(nothing as PreviewReply)).toEqual([]);
  }
});
