/*
 * Makes the demo's product tables for the fitting calculators. Each function pairs lists of input
 * values with the article that they lead to, and pack turns these lines into one record under the
 * name of a system. Values belong to columns by position only, so a change to the column names
 * needs the same change in every line. Lift systems and tall cabinets are generated from
 * combinations, while the third table is written out.
 */
import { combine, type Line, pack } from '#demo-server/subjects/fittings/pack';
import type { DoorMaterial, FlatDataRecord } from '#protocol/fittings/records';

const parts = ['Article No', 'Child Article No', 'Child Article Description', 'Child Qty'];

/** Heights in millimetres and weights in kilograms, with the power factors, their products. */
const liftRanges = [
  ['300-450', '2-8', '600-3000'],
  ['300-450', '5-14', '1800-5400'],
  ['400-600', '4-12', '2400-7200'],
  ['400-600', '8-18', '4800-10800'],
] as const;

/**
 * Each system takes three numbers from its group on, one for each kind of door: 400 to 402 for the
 * first. Groups must therefore lie at least three apart, or article numbers would repeat.
 */
function liftUp(system: string, group: number): FlatDataRecord {
  const inputs = ['Application', 'Type', 'Finish', 'Aluminium Glass Type'];
  const ranges = ['Cabinet Height', 'Cabinet Weight', 'Powerfactor'];
  const doors = [
    ['Wood', ''],
    ['Aluminium', 'Narrow Aluminium Glass'],
    ['Aluminium', 'Wide Aluminium'],
  ];
  const kinds = combine(['Soft close', 'Push to open'], ['White', 'Grey']);
  const lines = doors.flatMap(([application = '', glass = ''], i) =>
    kinds.flatMap(([type = '', finish = ''], j) =>
      liftRanges.flatMap((range, k): Line[] => {
        // The ranges overlap: a height of 420 and a weight of 6, with the power factor 2520, lie
        // in the first three.
        const values = [application, type, finish, glass, ...range];
        // With group 400, the third door, the second kind and the first range give "402.210".
        const set = `${group + i}.${j + 1}${k + 1}0`;
        // Both lines have the same inputs and the same set number, so the set consists of one
        // mechanism and two caps.
        return [
          [values, [set, `${set}-L`, `Lift mechanism ${k + 1}`, '1']],
          [values, [set, `${set}-C`, `Cover cap ${finish.toLowerCase()}`, '2']],
        ];
      }),
    ),
  );
  return pack(system, [...inputs, ...ranges], parts, lines);
}

/** The data for tall cabinets. A narrow one has a single product, with one basket. */
function tallUnits(): FlatDataRecord {
  const names = ['Cabinet Height', 'Cabinet Width', 'Cabinet Depth', 'Product Name'];
  const wide = combine(
    ['200', '1800', '2000'],
    ['450', '600'],
    ['500', '560'],
    ['Larder pull-out', 'Swing larder'],
    ['Wire basket', 'Solid base'],
  );
  // The narrow cabinet is added last, so that it does not shift the article numbers of the others,
  // which follow from the place in this list.
  const rows = [...wide, ['2000', '300', '500', 'Bottle pull-out', 'Wire basket']];
  // The first row gives one piece of "600.101" and several of "601.101": two at the height 200,
  // five at the others.
  const lines = rows.flatMap((inputs, i): Line[] => [
    [inputs, [`600.${i + 101}`, '1']],
    [inputs, [`601.${i + 101}`, inputs[0] === '200' ? '2' : '5']],
  ]);
  return pack('TALLUNITS', [...names, 'Type of Basket'], ['Article No', 'Child Qty'], lines);
}

function velmora(): FlatDataRecord {
  const inputs = ['Door Weight', 'Door Width', 'Towards Hinge Side', 'Towards Lock Side'];
  // The ranges of the pivot sets overlap, so a door of 18 with the width 600 and the distances 100
  // and 200 fits all three. Those of the floor plate span the ranges of all the sets, so a door
  // that fits any set also gets two plates.
  const lines: Line[] = [
    [
      ['1-20', '300-800', '50-400', '100-500'],
      ['700.101', 'Pivot set light', '1'],
    ],
    [
      ['1-40', '300-1000', '50-500', '100-600'],
      ['700.102', 'Pivot set medium', '1'],
    ],
    [
      ['15-80', '500-1300', '80-600', '200-900'],
      ['700.103', 'Pivot set heavy', '1'],
    ],
    [
      ['1-80', '300-1300', '50-600', '100-900'],
      ['700.110', 'Floor plate', '2'],
    ],
  ];
  // The names of the output columns differ between systems: the count is "quantity" here but
  // "Child Qty" in the other tables.
  return pack('VELMORA', inputs, ['Article No', 'Article Description', 'quantity'], lines);
}

/**
 * A function, so each call builds new records and no caller shares them with another.
 */
export const demoDoors = (): FlatDataRecord[] => [
  liftUp('VW', 400),
  liftUp('VN', 410),
  liftUp('RQ-MINI', 420),
  tallUnits(),
  velmora(),
];

/** The materials of doors, with their densities in grams per cubic millimetre. */
export const doorMaterials: readonly DoorMaterial[] = [
  { Type: 'Material', Name: 'Wood', Value: '0.0007' },
  { Type: 'Material', Name: 'Glass', Value: '0.0025' },
  { Type: 'Material', Name: 'Aluminium', Value: '0.0027' },
  { Type: 'TypeOfWood', Name: 'Particle board', Value: '0.0007' },
  { Type: 'TypeOfWood', Name: 'Plywood', Value: '0.0006' },
  { Type: 'TypeOfWood', Name: 'MDF', Value: '0.00075' },
];
