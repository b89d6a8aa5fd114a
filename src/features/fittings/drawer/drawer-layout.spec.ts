/*
 * Checks the rules of `DrawerLayout` on one small drawer whose floor is 500 by 500. The helpers
 * turn short texts into articles and placements, and the tests then compare positions along the
 * width, quantities from `outputOf`, or the refusal that was thrown. Expected ids depend on the
 * order of placing: frames and the articles inside them share one sequence that starts at 1, while
 * galleries and lateral dividers get no id.
 */
import { processorTime } from '#testing/processor-time';
import { type DrawerArticle, drawerOf, innerCell } from './drawer-articles';
import { DrawerLayout, type Step } from './drawer-layout';
import { outputOf, stateOf } from './kept-layout';

/**
 * Later spreads win, so `more` can override any default. A width of '-' gives an article without a
 * known size.
 */
const row = (MappingKey: string, ArticleNo: string, width: string, more = {}) => ({
  ...{ MappingKey, ArticleNo, WidthToBeTakenIntoCalculation: width, ProductWidth: width },
  ...{ NominalLength: '500', Finish: 'White', CrossDividerArticle: '-' },
  ...{ LateralDividerMapping: '-', ConnectorMapping: '-', StandAloneArticleMapping: 'Yes' },
  ...more,
});
/**
 * Two connectors for each gallery. The square one overrides the multiplier with '-', which the
 * count below expects to act as 1.
 */
const gallery = { ConnectorMapping: 'joint', ConnectorMultiplierValue: '2' };
const rows = [
  row('DA', 'wide', '250', { CrossDividerArticle: 'wall', LateralDividerMapping: 'rail' }),
  row('DA', 'narrow', '150', { CrossDividerArticle: 'wall', NominalLength: '450' }),
  row('DA', 'closed', '100', { StandAloneArticleMapping: 'No' }),
  row('DA', 'unknown', '-'),
  row('CB', 'adapter', '250', { LateralDividerMapping: 'rail' }),
  row('CB', 'adapter', '150'),
  row('FA', 'knives', '100', { NominalLength: '450' }),
  row('FA', 'plates', '200'),
  row('FA', 'unmeasured', '-'),
  row('CD', 'wall', '-'),
  row('CGR', 'round', '250', { ...gallery, LateralDividerMapping: 'rail' }),
  row('CGS', 'square', '250', { ...gallery, ConnectorMultiplierValue: '-' }),
  row('LD', 'rail', '250'),
];
/**
 * This connector is only among the complete rows and has another length, so a count of `joint`
 * shows that connectors are found outside the rows for the chosen drawer.
 */
const elsewhere = [row('CGC', 'joint', '250', { NominalLength: '300' })];
const drawer = drawerOf(rows, [...rows, ...elsewhere], '544');
/**
 * The cast hides a mistyped name, which would only fail later, inside the layout.
 */
const article = (articleNo: string) =>
  drawer.articles.find((one) => one.articleNo === articleNo) as DrawerArticle;

/**
 * Turns a refusal into an exception with the same text, so that tests can match it with `toThrow`
 * and unexpected refusals fail at once.
 */
function done(step: Step): DrawerLayout {
  if (step.refusal !== undefined) throw new Error(step.refusal);
  return step.layout;
}
/** Places articles. "knives@1" goes into the frame with the id 1. */
const put = (layout: DrawerLayout, ...places: readonly string[]) =>
  places.reduce((now, text) => {
    const [name = '', frame] = text.split('@');
    // Each text continues from the layout before it. Without an "@" the frame id is undefined and
    // the article goes to the floor.
    return done(now.place(article(name), undefined, frame ? Number(frame) : undefined));
  }, layout);
/**
 * Shared by all tests, which works because each step returns a new layout.
 */
const empty = new DrawerLayout(drawer);
const places = (layout: DrawerLayout) => layout.frames.map(({ x, articleNo }) => [articleNo, x]);
const counts = (layout: DrawerLayout) =>
  Object.fromEntries(
    outputOf(layout).quantityData.map(({ articleNo, quantity }) => [articleNo, quantity]),
  );

it('draws cells that all known sizes are multiples of', () => {
  // 50 divides the widths 100, 150, 200, 250 and 500 as well as the lengths 450 and 500.
  expect([drawer.size, drawer.cell]).toEqual([
    { width: 500, length: 500 },
    { width: 50, length: 50 },
  ]);
  // Inside the frame the cell is finer, because a divider there is 450 / 50 = 9 long, which isn't
  // a multiple of 50.
  expect(innerCell(drawer, article('narrow'))).toEqual({ width: 50, length: 1 });
  const kept = outputOf(put(empty, 'wide', 'narrow')).containerData;
  // In cells of 50, `wide` takes 250 / 50 = 5 by 500 / 50 = 10, and `narrow` 150 / 50 = 3 by 450 /
  // 50 = 9.
  expect(kept.map(({ cols, rows: deep }) => [cols, deep])).toEqual([
    [5, 10],
    [3, 9],
  ]);
});

// The five joints are two round galleries with two each, plus one for the square gallery.
it.each([
  ['adapters for all frames they serve', ['wide', 'narrow'], { wide: 1, narrow: 1, adapter: 2 }],
  ['connectors for all galleries', ['round', 'round', 'square'], { round: 2, square: 1, joint: 5 }],
  ['what lies in frames', ['wide', 'knives@1', 'knives@1'], { wide: 1, adapter: 1, knives: 2 }],
])('counts %s', (_, articles, expected) => {
  expect(counts(put(empty, ...articles))).toEqual(expected);
});

it('keeps accessories and dividers while one article still needs them', () => {
  // `wide` gets id 1, `narrow` 2 and `wall` 3. Without `wide`, `narrow` still justifies the wall
  // and `round` the rail.
  const two = put(empty, 'wide', 'narrow', 'round', 'rail', 'wall@2');
  const withoutWide = two.remove(1);
  expect(counts(withoutWide)).toEqual({
    narrow: 1,
    adapter: 1,
    wall: 1,
    round: 1,
    joint: 2,
    rail: 1,
  });
  // With `round` gone too, neither owner of `rail` is left, so the constructor drops it without a
  // separate step. The wall goes only when its frame is removed.
  const withoutGallery = done(withoutWide.count(article('round'), -1));
  expect(withoutGallery.needOf(article('rail'))?.articles).toBe('wide, round');
  expect(counts(withoutGallery)).toEqual({ narrow: 1, adapter: 1, wall: 1 });
  expect(withoutGallery.needOf(article('wall'))).toBeUndefined();
  expect(counts(withoutGallery.remove(2))).toEqual({});
});

it('opens stand-alone articles by the widest and the longest frame', () => {
  const open = (layout: DrawerLayout) =>
    ['knives', 'plates', 'unmeasured'].filter((name) => !layout.needOf(article(name)));
  // `narrow` is 150 by 450: enough for `knives` at 100 by 450, too small for `plates` at 200 by
  // 500, which need `wide`. An article of unknown size stays closed.
  const frame = put(empty, 'narrow');
  expect([open(empty), open(frame), open(put(frame, 'wide'))]).toEqual([
    [],
    ['knives'],
    ['knives', 'plates'],
  ]);
});

it.each([
  ['a divider on the floor', [], 'wall', 'DRAWER_DIVIDERS_IN_FRAMES'],
  ['a stand-alone article on the floor', [], 'knives', 'DRAWER_ARTICLES_IN_FRAMES'],
  ['a frame in a frame', ['wide'], 'wide@1', 'DRAWER_ARTICLES_IN_FRAMES'],
  ['a gallery in a frame', ['wide'], 'round@1', 'DRAWER_WRONG_ARTICLE'],
  ['articles in a frame that takes none', ['closed'], 'knives@1', 'DRAWER_FRAME_TAKES_NONE'],
  ['a divider in a frame without', ['closed'], 'wall@1', 'DRAWER_WRONG_DIVIDER'],
  ['a divider on articles', ['wide', 'knives@1'], 'wall@1', 'DRAWER_DIVIDER_ON_ARTICLES'],
  ['what is larger than its frame', ['narrow'], 'plates@1', 'DRAWER_NO_SPACE'],
  ['a second article where one fits', ['narrow', 'knives@1'], 'knives@1', 'DRAWER_NO_SPACE'],
  ['a frame in a full drawer', ['wide', 'wide'], 'narrow', 'DRAWER_NO_SPACE'],
  ['a frame of unknown size', [], 'unknown', 'DRAWER_NO_SPACE'],
])('refuses %s', (_, before, last, refusal) => {
  // The steps in `before` must succeed, as a refusal there would throw as well; the texts tell
  // most of them apart. In the case of a second article, `knives` leave 50 of the 150 free, and
  // 100 are needed.
  expect(() => put(empty, ...before, last)).toThrow(refusal);
});

it('moves frames with what lies in them, so that others find room', () => {
  // The frame covers 150 to 300, which leaves gaps of 150 and 200. `wide` needs 250 and fits
  // neither, but 350 are free in total, so the advice is to rearrange.
  const middle = put(done(empty.place(article('narrow'), { x: 150, y: 0 })), 'knives@1');
  expect(middle.place(article('wide')).refusal).toBe('DRAWER_REARRANGE');
  const moved = middle.step(1, { x: -1, y: 0 });
  const both = done(moved.place(article('wide'), { x: 100, y: 0 })); // beside the frame, not on it
  expect(places(both)).toEqual([
    ['narrow', 0],
    ['wide', 150],
  ]);
  expect(both.frames[0]?.inner).toHaveLength(1);
  // `wide` has id 3, since `knives` took 2. It can't start beyond 500 - 250 = 250, so 300 becomes
  // 250.
  expect(places(both.move(3, { x: 300, y: 0 }))[1]).toEqual(['wide', 250]);
});

it('never lays one frame on another', () => {
  // The frames cover 0 to 250 and 250 to 400. The 100 left on the right hold neither of them, so
  // each has only its own place to return to.
  const both = put(empty, 'wide', 'narrow');
  const moved = [
    both.move(1, { x: 300, y: 0 }),
    both.move(2, { x: 0, y: 0 }),
    both.step(2, { x: -1, y: 0 }),
  ];
  expect(moved.map(places)).toEqual([places(both), places(both), places(both)]);
});

it('draws a divider across its frame, a fiftieth of its length', () => {
  const [frame] = put(empty, 'narrow', 'wall@1').frames;
  // The length is 450 / 50 = 9, and the width is the frame's own 150, whatever the divider's row
  // says.
  expect(frame?.inner).toMatchObject([{ x: 0, width: 150, length: 9 }]);
});

it('goes on with a layout, and takes out the latest article', () => {
  const before = outputOf(put(empty, 'wide', 'wide', 'knives@2', 'knives@1', 'round', 'rail'));
  const again = empty.restore(stateOf(before));
  expect(outputOf(again)).toEqual(before);
  // The `knives` in frame 2 got id 3 and those in frame 1 id 4. The highest id goes, so frame 1 is
  // emptied although it comes first.
  expect(again.removeLatest('knives').frames.map(({ inner }) => inner.length)).toEqual([0, 1]);
  expect(counts(again.reset())).toEqual({});
});

it('keeps of a layout what another drawer has room for', () => {
  const before = stateOf(outputOf(put(empty, 'wide', 'narrow', 'closed', 'knives@1', 'round')));
  const without = rows.filter(({ ArticleNo }) => !['round', 'knives'].includes(ArticleNo));
  // This drawer is 90 narrower and knows neither `round` nor `knives`. `wide` and `narrow` take
  // 400 from the left, and `closed` finds no room for its 100.
  const other = new DrawerLayout(drawerOf(without, without, '454')).restore(before);
  expect(places(other)).toEqual([
    ['wide', 0],
    ['narrow', 250],
  ]);
  expect(counts(other)).toEqual({ wide: 1, narrow: 1, adapter: 2 });
});

it('places twenty frames in a moment, however fine the cells are', () => {
  const fine = drawerOf([row('DA', 'small', '61')], [], '1505');
  const [small] = fine.articles as [DrawerArticle];
  // All twenty ask for the same place, so each search has to get past the frames already there.
  // Together they need 20 * 61 = 1220, which fits.
  let layout = new DrawerLayout(fine);
  // Processor time depends less on other work on the machine than elapsed time does.
  const time = processorTime(() => {
    for (let i = 0; i < 20; i++) layout = done(layout.place(small, { x: 700, y: 0 }));
  });
  expect(layout.frames).toHaveLength(20);
  expect(time).toBeLessThan(100);
});
