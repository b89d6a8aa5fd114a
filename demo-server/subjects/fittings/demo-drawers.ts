/*
 * Builds the sample data of three drawer calculators. combine makes the rows of inputs, each row
 * gets an article or a pair of them, and pack joins the result into one record. Numbers come from
 * a row's position, so adding or reordering values renumbers the rows after it. The nominal length
 * must stay the last input, because the descriptions take it from there.
 */
import { combine, type Line, pack } from '#demo-server/subjects/fittings/pack';
import type { FlatDataRecord } from '#protocol/fittings/records';

const articles = ['Article No', 'Child Article No', 'Child Article Description', 'Child Qty'];
const finishes = ['White', 'Anthracite', 'Silk grey'];
const lengths = ['270', '350', '450', '500', '550'];
/**
 * Indexes start at 0 and numbers at 1, so group 100 with index 0 gives 100.00001.
 */
const numberOf = (group: number, i: number) => `${group}.${String(i + 1).padStart(5, '0')}`;

/** The articles for each combination: a pair of runners, and the sides. */
function parts(group: number, rows: readonly (readonly string[])[], text: string): Line[] {
  return rows.flatMap((inputs, i): Line[] => {
    // The sides take the next group, so a caller must leave it free: 100 also uses 101, and 300
    // also uses 301.
    const [runner, side] = [numberOf(group, i), numberOf(group + 1, i)];
    const length = inputs.at(-1) ?? '';
    return [
      [inputs, [runner, `${runner}-R`, `Runner ${length} mm`, '2']],
      [inputs, [side, `${side}-S`, `${text} ${length} mm`, '1']],
    ];
  });
}

function dasque(): FlatDataRecord {
  const names = [
    ...['Functionality', 'Drawer Type', 'Height', 'Design Element'],
    ...['Weight', 'Finish', 'Nominal Length'],
  ];
  const all = combine(
    ['Soft close', 'Push to open'],
    ['Inner', 'Outer'],
    ['M', 'C', 'F', 'D'],
    ['Glass', 'Metal'],
    ['30 KG', '60 KG'],
    finishes,
    lengths,
  );
  // Inner M and Outer D have no design. Their Glass row stays with an empty design, and the Metal
  // row would only repeat it. That drops 120 of the 960 combinations and leaves 840.
  const rows = all.flatMap(([way = '', type = '', height = '', design = '', ...rest]) => {
    const isPlain = height === (type === 'Inner' ? 'M' : 'D');
    if (isPlain && design === 'Metal') return []; // there is one without a design, too
    return [[way, type, height, isPlain ? '' : design, ...rest]];
  });
  return pack('DASQUE', names, articles, parts(100, rows, 'Side #2, left & right'));
}

/** The largest line of drawers. */
function kmrvex(): FlatDataRecord {
  const names = ['Functionality', 'Drawer Type', 'Height', 'Weight', 'Finish', 'Nominal Length'];
  const rows = combine(
    ['Soft close', 'Push to open', 'Electric', 'Plain', 'Lockable'],
    ['Inner', 'Outer'],
    ['M', 'C', 'F', 'D'],
    ['30 KG', '45 KG', '60 KG'],
    ['White', 'Anthracite', 'Silk grey', 'Steel', 'Oak', 'Black', 'Sand', 'Navy', 'Red', 'Moss'],
    Array.from({ length: 25 }, (_, i) => String(250 + i * 20)),
  );
  const lines = rows.map((inputs, i): Line => {
    // There are 30,000 rows, so the last set is 200.30000 and still fits the five digits.
    const set = numberOf(200, i);
    return [inputs, [set, `${set}-K`, `Drawer set ${inputs.at(-1) ?? ''} mm`, '1']];
  });
  return pack('KMRVEX', names, articles, lines);
}

/** A line of drawers. Its steel sides have a single weight, which the data leaves out. */
function norlin(): FlatDataRecord {
  const names = ['Drawer Type', 'Design Element', 'Height', 'Weight', 'Finish', 'Nominal Length'];
  const inner = combine(['Inner'], ['Glass', 'Rail'], ['M', 'D'], ['30 KG'], finishes, lengths);
  const outer = combine(['Outer'], [''], ['C', 'D'], ['30 KG', '50 KG'], finishes, lengths);
  const steel = combine(['Outer'], [''], ['F'], [''], ['Steel'], lengths);
  const short: Line = [['Outer', '', 'C'], ['300.99999']]; // a length as spreadsheets may have it
  const rows = [...inner, ...outer, ...steel];
  // The short line joins after parts has run, as it has three of the six inputs and brings its own
  // number.
  return pack('NORLINDRAWERS', names, articles, [...parts(300, rows, 'Side'), short]);
}

export const demoDrawers = (): FlatDataRecord[] => [dasque(), kmrvex(), norlin()];
