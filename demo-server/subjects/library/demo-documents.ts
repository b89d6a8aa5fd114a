/*
 * Holds the data that a demo library starts from: a tree of topics and three lists of documents
 * that point into it by `Topic_ID`. A topic names its parent by id, and 0 stands for the top, so
 * topic 5 lies under 2, which lies under 1. Each document has two locations: `path` is what
 * readers ask for, and `file` is what they are sent to. Several documents may share one file, but
 * the ids differ across all three lists, since views and stars are kept by document id.
 */
import type { LibraryDocumentRecord } from '#protocol/courses/library';

/** The first topics of every library. Each stands after the one above it. */
export const demoTopics = [
  { id: 1, parent: 0, name: 'Quay rules' },
  { id: 2, parent: 1, name: 'Crane handbooks' },
  { id: 3, parent: 0, name: 'Partners abroad' },
  { id: 4, parent: 0, name: 'Minutes' },
  { id: 5, parent: 2, name: 'Retired cranes' },
] as const;

/** A document without its reader's data. */
export interface DemoDocument extends Pick<
  LibraryDocumentRecord,
  'description' | 'id' | 'LastVersionDate' | 'name' | 'SaveAs' | 'Topic_ID'
> {
  /** The path at the tenant's address. */
  readonly path: string;
  /** The demo's file that is shown for it. */
  readonly file: string;
  /** Whether everybody has opened it already. */
  readonly isKnown?: boolean;
}

/**
 * The paths differ on purpose in form: 501 and 507 have backslashes, which are turned into slashes
 * before a request is compared, and 505 and 506 have letters that arrive encoded in an address.
 * The ending of a path needn't be that of its file, as 504 shows with a png that leads to an svg.
 * The first views are made from this list alone, so `isKnown` counts here but would add no view in
 * the other two lists. The 0 in `SaveAs` of 502 reaches the reader, because only a missing value
 * is replaced by 1.
 */
export const demoDocuments: readonly DemoDocument[] = [
  {
    id: 501,
    Topic_ID: 1,
    name: 'Signals for crane drivers',
    description: 'Every hand signal on one page.',
    path: 'Library\\Quay\\crane-signals.pdf',
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
  },
  {
    id: 502,
    Topic_ID: 1,
    name: 'How to use an extinguisher',
    description: 'A film of one minute.',
    path: 'Library/Quay/extinguishers.mp4',
    file: '/media/extinguishers.mp4',
    SaveAs: 0,
  },
  {
    id: 503,
    Topic_ID: 1,
    name: 'Radio discipline',
    path: 'Library/Quay/radio-discipline.mp3',
    file: '/media/radio-discipline.mp3',
    SaveAs: 1,
  },
  {
    id: 504,
    Topic_ID: 2,
    name: 'The gantry crane',
    description: 'What each part is called.',
    path: 'Library/Cranes/gantry.png',
    file: '/assets/demo/crane.svg',
    SaveAs: 1,
  },
  {
    id: 505,
    Topic_ID: 3,
    name: 'Café rules at the quay',
    path: 'Library/Partners/Café/ways-out.pptx',
    file: '/media/ways-out.pptx',
    SaveAs: 1,
  },
  {
    id: 506,
    Topic_ID: 3,
    name: 'Guide by 李 Wei',
    path: 'Library/Partners/李/crane-signals.pdf',
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
    isKnown: true,
  },
  {
    id: 507,
    Topic_ID: 4,
    name: 'Shift handover',
    path: 'Library\\Minutes\\shift-handover.docx',
    file: '/media/shift-handover.docx',
    SaveAs: 1,
  },
  {
    id: 508,
    Topic_ID: 4,
    name: 'Call signs',
    path: 'Library/Minutes/call-signs.xlsx',
    file: '/media/call-signs.xlsx',
    SaveAs: 1,
  },
];

/** Documents that only administrators see. */
export const inactiveDocuments: readonly DemoDocument[] = [
  {
    id: 601,
    Topic_ID: 2,
    name: 'Crane rules of 2019',
    path: 'Library/Cranes/rules-2019.pdf',
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
  },
  ...Array.from({ length: 110 }, (_, i) => ({
    id: 701 + i,
    Topic_ID: 4,
    name: `Minutes of meeting ${i + 1}`,
    path: `Library/Minutes/meeting-${i + 1}.pdf`,
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
  })),
];

/** Documents with names and numbers that may confuse phones. */
export const phoneDocuments: readonly DemoDocument[] = [
  {
    id: 509,
    Topic_ID: 4,
    name: 'Papers of the radio course',
    description: 'Several papers in one archive.',
    path: 'Library/Minutes/2026/Radio/radio papers & more/radio-papers.zip',
    file: '/media/radio-papers.zip',
    SaveAs: 1,
  },
  {
    // its title is another one's
    id: 510,
    Topic_ID: 2,
    name: 'Signals for crane drivers',
    description: 'The sheet for the cabin.',
    path: 'Library/Cranes/cabin-sheet.pdf',
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
  },
  {
    // a course has the same id
    id: 101,
    Topic_ID: 4,
    name: 'भार — loads in Hindi',
    description: 'The signals again, for colleagues from Mumbai.',
    path: 'Library/Minutes/2026/Loads/भार & loads/crane signals.pdf',
    file: '/media/crane-signals.pdf',
    SaveAs: 1,
  },
];
