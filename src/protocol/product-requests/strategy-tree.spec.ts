/*
 * Checks that `readStrategyTree` turns the service's uneven nesting into arrays at the levels of
 * areas, strategies and tactics, and leaves out a level whose holder is empty. The fixtures are
 * spread into each case, so a case states only what differs.
 */
import { readStrategyTree, type StrategyTreeReply } from '#protocol/product-requests/strategy-tree';

const tactic = { Unique_ID: 7, Tactic_Name: 'Ask suppliers' };
const strategy = { ID: 5, Strategy_Name: 'S1' };
const area = { ID: 1, Area_Name: 'Gifts' };

it('makes lists out of one element, several and none', () => {
  const Tactics = { Tactic: tactic };
  const read = readStrategyTree({
    Breadcrum: 'Start',
    Areas: {
      Area: [
        { ...area, Strategies: { Strategy: { ...strategy, Roles: { Tactics } } } },
        { ...area, ID: 2, Strategies: { Strategy: [strategy, { ...strategy, Roles: '' }] } },
        { ...area, ID: 3, Strategies: '' },
        { ...area, ID: 4, Strategies: { Strategy: '' } },
      ],
    },
  });
  const tactics = read.Areas?.Area.map(({ Strategies }) =>
    Strategies?.Strategy.map(({ Roles }) => Roles?.Tactics.Tactic),
  );
  // Area 3 has "" for the whole holder and loses `Strategies`, while area 4 has a holder around ""
  // and gets an empty list.
  expect(tactics).toEqual([[[tactic]], [undefined, undefined], undefined, []]);
  expect(read.Breadcrum).toBe('Start');
});

it.each<StrategyTreeReply | null>([null, {}, { Areas: '' }, { Areas: null }])(
  'finds no areas in %j',
  (reply) => {
    expect(readStrategyTree(reply).Areas).toBeUndefined();
  },
);
