/*
 * Provides the icons of the frame and derives an entry's icon and style class from its name.
 * frameIcons holds the icon definitions themselves, while the table below holds only icon names,
 * some of which, such as calculator and safety, aren't among those definitions. A new word in the
 * table needs lower case and no blanks, because names are brought into that form before they are
 * compared.
 */
import {
  AppstoreOutline,
  ArrowUpOutline,
  BellOutline,
  DeleteOutline,
  MenuFoldOutline,
  MenuOutline,
  MenuUnfoldOutline,
  QuestionCircleOutline,
  UserOutline,
  BarChartOutline,
  BookOutline,
  BranchesOutline,
  CalendarOutline,
  CheckSquareOutline,
  FolderOpenOutline,
  FormOutline,
  HomeOutline,
  MailOutline,
  MessageOutline,
  PlayCircleOutline,
  ReadOutline,
  SettingOutline,
  TeamOutline,
  TrophyOutline,
} from '@ant-design/icons-angular/icons';

/** What header, menu and sheet show at once; others are fetched when they are first shown. */
export const frameIcons = [
  ArrowUpOutline,
  BellOutline,
  DeleteOutline,
  MenuFoldOutline,
  MenuOutline,
  MenuUnfoldOutline,
  QuestionCircleOutline,
  UserOutline,
  AppstoreOutline,
  BarChartOutline,
  BookOutline,
  BranchesOutline,
  CalendarOutline,
  CheckSquareOutline,
  FolderOpenOutline,
  FormOutline,
  HomeOutline,
  MailOutline,
  MessageOutline,
  PlayCircleOutline,
  ReadOutline,
  SettingOutline,
  TeamOutline,
  TrophyOutline,
];

/** The first word that occurs in an entry's name or path decides. */
const icons = [
  ['learningpath', 'branches'],
  ['bomcal', 'calculator'],
  ['index', 'home'],
  ['home', 'home'],
  ['elearn', 'read'],
  ['course', 'read'],
  ['catalogue', 'appstore'],
  ['assess', 'check-square'],
  ['training', 'calendar'],
  ['library', 'folder-open'],
  ['video', 'play-circle'],
  ['forum', 'message'],
  ['communication', 'mail'],
  ['survey', 'form'],
  ['feedback', 'form'],
  ['report', 'bar-chart'],
  ['dashboard', 'bar-chart'],
  ['competenc', 'trophy'],
  ['lna', 'trophy'],
  ['badge', 'trophy'],
  ['rank', 'trophy'],
  ['menu', 'unordered-list'],
  ['right', 'safety'],
  ['module', 'block'],
  ['banner', 'picture'],
  ['user', 'team'],
  ['team', 'team'],
  ['setting', 'setting'],
  ['faq', 'book'],
  ['reference', 'book'],
] as const;

/**
 * The order of the table decides, not the place in the name: "Course Report" becomes
 * "coursereport", and as course stands before report in the table, the icon is read and not
 * bar-chart. Words also match inside longer ones, so a short new word can catch unrelated entries.
 * Without a match the icon is appstore.
 */
export function menuIcon(name: string): string {
  const words = name.toLowerCase().replace(/\s/g, '');
  return icons.find(([word]) => words.includes(word))?.[1] ?? 'appstore';
}

/** The class by which tenants' stylesheets know an entry of the administration's menu. */
export function getAdminIconClass(name: string): string {
  // "News & Events (All)" becomes "newseventsall". A string given to replace takes out only its
  // first occurrence, so one of each sign goes.
  const words = name.replace(/\s/g, '').toLowerCase();
  return ['&', '/', '(', ')'].reduce((text, sign) => text.replace(sign, ''), words);
}
