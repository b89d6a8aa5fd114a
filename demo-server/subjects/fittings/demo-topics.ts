/*
 * Holds the menu of calculators as a flat list, in which parentID names the topicID of the topic
 * above. The list is built when the module loads, and it can call topic before its declaration
 * because function declarations are hoisted.
 */
import type { CalcTopic } from '#protocol/fittings/records';

/**
 * The topic numbers count on three applications: system i with application j gets 21 + i * 3 + j,
 * from 21 to 29. With a fourth one, numbers would collide.
 */
const applications = ['Wood', 'Narrow Aluminium', 'Wide Aluminium'];
const lifts = ['VW', 'VN', 'RQ-MINI'];
const kitchens = 'kitchenfittings';

/** The tree in which users find the calculators. */
export const calculatorTopics: readonly CalcTopic[] = [
  topic(1, '0', 'Kitchen fittings', kitchens, 1, 'drawer'),
  topic(2, '0', 'VELMORA', 'velmora', 2, 'glass-door'),
  topic(3, '0', 'Door weight', 'doorweight', 3, 'door-weight'),
  topic(10, 1, 'Drawer systems', kitchens, 1, 'drawer'),
  topic(11, 10, 'KMRVEX', kitchens, 2),
  topic(12, 10, 'DASQUE', kitchens, 1),
  topic(13, 10, 'Norlin drawers', kitchens, 3),
  topic(14, 10, 'SERLUNA', kitchens, 4),
  topic(20, 1, 'Lift-up systems', kitchens, 2, 'lift-up'),
  ...lifts.flatMap((system, i) =>
    applications.map((application, j) =>
      topic(21 + i * 3 + j, 20, `${system} ${application}`, kitchens, i * 3 + j),
    ),
  ),
  topic(40, 1, 'Tall Units', kitchens, 3, 'cabinet'),
  topic(50, 2, 'VELMORA Selector', 'velmora', 1),
  topic(51, 2, 'VELMORA Gaps', 'velmora', 2),
  // A calculator whose group was deleted.
  topic(60, 59, 'BREVOK', kitchens, 1),
];

function topic(
  topicID: number,
  parentID: number | string,
  name: string,
  path: string,
  sequence: number,
  picture?: string,
): CalcTopic {
  const image = picture ? `/assets/demo/${picture}.svg` : '';
  return { topicID, parentID, name, path, sequence, image };
}
