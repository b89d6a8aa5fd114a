/**
 * Holds the demo's on-the-job forms as rows of text, just as they stand in the sheets of a
 * workbook. Each table begins with its column names, which code that reads the rows must skip, and
 * the cells are read by position, so their order has to match the columns. The tables are tied
 * together by names: a task names its group, and a group names its form. Task options are one text
 * with commas, and a learner's choice is stored as a position in it, so 3 means "On my own".
 */
type Rows = readonly (readonly string[])[];

const formColumns = ['Name', 'Description'];
const groupColumns = ['TaskGroupName', 'Objectives', 'FormName', 'Sequence'];
const taskColumns = ['TaskName', 'TaskGroupName', 'TaskOptions', 'Owner', 'Sequence'];
const options = 'Not yet, With help, On my own';

/** The sheets of the template for the import. The demo begins with the forms in it. */
export const demoForms: Rows = [
  formColumns,
  ['Quay crane', 'What a crane operator shows before he works alone.'],
  ['Mooring a ship', ''],
];
export const demoGroups: Rows = [
  groupColumns,
  ['Before the shift', 'The crane is safe to start.', 'Quay crane', '1'],
  ['Lifting', 'Containers move without swinging.', 'Quay crane', '2'],
  ['After the shift', 'The next operator finds everything in order.', 'Quay crane', '3'],
  ['Lines', 'The ship lies still.', 'Mooring a ship', '1'],
];
export const demoTasks: Rows = [
  taskColumns,
  ['Check the brakes', 'Before the shift', options, 'Shift lead', '1'],
  ['Test the radio', 'Before the shift', options, 'Shift lead', '2'],
  ['Read the wind', 'Before the shift', options, '', '3'],
  ['Lift an empty container', 'Lifting', options, 'Shift lead', '1'],
  ['Lift a full container', 'Lifting', options, 'Shift lead', '2'],
  ['Set it down on a truck', 'Lifting', options, 'Shift lead', '3'],
  ['Park the crane', 'After the shift', options, 'Shift lead', '1'],
  ['Write the log', 'After the shift', options, '', '2'],
  ['Catch the first line', 'Lines', options, 'Shift lead', '1'],
  ['Tie the bowline', 'Lines', options, 'Shift lead', '2'],
];

/**
 * A sheet with mistakes: an empty row, a group without objectives, and a sequence that is no
 * number.
 */
export const faultyGroups: Rows = [
  groupColumns,
  ['Lines', 'The ship lies still.', 'Mooring a ship', '1'],
  [],
  ['Fenders', '', 'Mooring a ship', '2'],
];
export const faultyTasks: Rows = [
  taskColumns,
  ['Catch the first line', 'Lines', options, 'Shift lead', 'first'],
];
