import type { AppSessionObject } from '#core/app-session-object';
import { hasModule } from './own-modules';

/**
 * The boxes in their order, with their values in the setting `chkPanels`, and the settings for
 * their width.
 */
const known = [
  { key: 'slider', panel: 'Banner', fixed: 'banner_calander_top', width: 'rbtBanner' },
  { key: 'calender', panel: 'Calender', fixed: 'calander_top', width: 'rbtCalendar' },
  {
    key: 'teamachievements',
    panel: 'Achievements',
    fixed: 'achivment_upcoming_tab',
    width: 'rbtAchievements',
  },
  {
    key: 'upcomingtraining',
    panel: 'Upcoming Trainings',
    fixed: 'achivment_upcoming_tab',
    width: 'rbtUpcomingTrainings',
  },
  {
    key: 'performancegraph',
    panel: 'Performance Report',
    fixed: 'performane_rankers_tab',
    width: 'rbtPerformanceReport',
  },
  { key: 'ranker', panel: 'Ranking', fixed: 'performane_rankers_tab', width: 'rbtRanking' },
  {
    key: 'overall_courses',
    panel: 'Recent Assignments',
    fixed: 'overall_courses_area',
    width: 'rbtRecentAssignments',
  },
] as const;

export interface Box {
  readonly key: (typeof known)[number]['key'];
  readonly classes: string;
  /** The share of the row, in percent. */
  readonly share: number;
}

/** The boxes that the tenant has chosen, with their widths. */
export function readBoxes(session: AppSessionObject): readonly Box[] {
  const panels = session.settingValues('chkPanels');
  const widths = session.readSettings(...known.map(({ width }) => width));
  const hasTrainings = hasModule(session, 'CLASSROOMTRAINING');
  return known
    .filter(
      ({ key, panel }) => panels.includes(panel) && (hasTrainings || key !== 'upcomingtraining'),
    )
    .map(({ fixed, key, width }) => {
      const value = !hasTrainings && key === 'ranker' ? '100' : widths[width];
      return { key, classes: `${fixed} ${width}_${value}`, share: shareOf(value) };
    });
}

/** The share in a setting. Thirds are stored without a fraction. */
function shareOf(value: string): number {
  const share = { 33: 100 / 3, 66: 200 / 3 }[value] ?? Number(value);
  return share > 0 && share < 100 ? share : 100;
}
