import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Forum, badges, rankings and games. */
export const entryRoutes: readonly PageRoute[] = [];
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'words',
    frame: 'none',
    loadComponent: () =>
      import('./word-search/word-search.component').then((file) => file.WordSearchComponent),
  },
  {
    path: 'words/wordgame',
    frame: 'none',
    loadComponent: () =>
      import('./word-search/word-game.component').then((file) => file.WordGameComponent),
  },
];
export const adminRoutes: Routes = [
  {
    path: 'badgerules',
    loadComponent: () =>
      import('./badge-rules/rule-configuration.component').then(
        (file) => file.RuleConfigurationComponent,
      ),
  },
  {
    path: 'rankingmanagement',
    loadComponent: () =>
      import('./ranks/ranking-management.component').then(
        (file) => file.RankingManagementComponent,
      ),
  },
  {
    path: 'reports/forum',
    loadComponent: () =>
      import('./forum-report/forum-report.component').then((file) => file.ForumReportComponent),
  },
];
