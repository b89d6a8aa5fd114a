/*
 * Builds the sample data of a calculator for drawer inserts, and a separate list of drawer mats.
 * For each of 12 combinations of height, finish and length, articlesFor makes rows of outputs, and
 * each row becomes a line with the same inputs. The values in a row have no names, so they must
 * follow the order of the output columns.
 */
import { combine, type Line, pack } from '#demo-server/subjects/fittings/pack';
import type { DrawerMat, FlatDataRecord } from '#protocol/fittings/records';

const inputs = ['Height', 'Finish', 'Nominal Length'];
/**
 * There are twelve columns. A row below gives seven values of its own and then a tail of five,
 * which starts at Cross Divider Article.
 */
const outputs = [
  ...['Mapping Key', 'Article No', 'Child Article Description', 'Image Name'],
  ...['Width To Be Taken Into Calculation', 'Product Width', 'Product Height'],
  ...['Cross Divider Article', 'Lateral Divider Mapping'],
  ...['Connector Mapping', 'Connector Multiplier Value', 'Stand Alone Article Mapping'],
];

/** The inserts for a drawer of one height, finish and length. */
function articlesFor(line: number, length: string): string[][] {
  const no = (article: number) => `${400 + line}.${String(article).padStart(5, '0')}`;
  const none = ['-', '-', '-', '-', 'No'];
  // The connector has the same number in all combinations, while the other two change with the
  // group. Rows refer to each other by these numbers, so they are set once here.
  const [divider, lateral, connector] = [no(30), no(50), '490.00043'];
  const gallery = ['-', lateral, connector, '2', 'No'];
  return [
    [
      'DA',
      no(1),
      `Frame 250 × ${length}</br>with non-slip feet`,
      'frame-wide.svg',
      '250',
      '-',
      '50',
    ].concat(divider, lateral, '-', '-', 'Yes'),
    ['DA', no(2), `Frame 150 × ${length}`, 'frame-narrow.svg', '150', '-', '50'].concat(
      divider,
      '-',
      '-',
      '-',
      'Yes',
    ),
    ['DA', no(3), `Open frame 300 × ${length}`, 'frame-wide.svg', '300', '-', '50', ...none],
    // One adapter is for two widths.
    ['CB', no(10), 'Chipboard back adapter', 'Adapter.svg', '250', '-', '-', ...none],
    ['CB', no(10), 'Chipboard back adapter', 'Adapter.svg', '150', '-', '-', ...none],
    ['FA', no(20), 'Knife holder', 'knife-holder.svg', '-', '100', '40', ...none],
    ['FA', no(21), 'Spice rack', 'spice-rack.svg', '-', '200', '40', ...none],
    ['FA', no(22), 'Plate holder', 'Plate holder.svg', '-', '350', '90', ...none],
    ['FA', no(23), 'Foil cutter', 'spice-rack.svg', '-', '-', '40', ...none],
    ['CD', divider, 'Cross divider', 'DIVIDER_LINE.png', '-', '-', '-', ...none],
    ['CGR', no(40), 'Cross gallery, round', 'Gallery.svg', '250', '-', '-', ...gallery],
    ['CGS', no(41), 'Cross gallery, square', 'Gallery.svg', '250', '-', '-', ...gallery],
    ...(length === '450'
      ? [['CGC', connector, 'Gallery connector', 'Adapter.svg', '250', '-', '-', ...none]]
      : []),
    ['LD', lateral, 'Lateral divider', 'Gallery.svg', '250', '-', '-', ...none],
  ];
}

export function demoInserts(): FlatDataRecord {
  const all = combine(['M', 'C'], ['White', 'Anthracite'], ['450', '470', '500']);
  // Length 450 gives 14 rows, as the gallery connector is listed only there, and the other lengths
  // give 13. That makes 4 × 14 + 8 × 13 = 160 lines.
  const lines = all.flatMap((values, i) =>
    articlesFor(i, values.at(-1) ?? '').map((article): Line => [values, article]),
  );
  return pack('SERLUNA', inputs, outputs, lines);
}

export const drawerMats: readonly DrawerMat[] = [
  { Ref_DrawerMat_ID: 1, ArticleNo: '480.00001', Description: 'Drawer mat, grey felt' },
  { Ref_DrawerMat_ID: 2, ArticleNo: '480.00002', Description: 'Drawer mat, black rubber' },
  { Ref_DrawerMat_ID: 3, ArticleNo: '480.00003', Description: 'Drawer mat, cork' },
];
