/*
 * Maps the addresses of the community pages to their components, in three lists for other route
 * tables to take in. The forum pages are written without a frame or guard, and `entryRoutes` adds
 * the same two to each of them. `learnerRoutes` and `adminRoutes` set no guard themselves, so
 * whatever protects those pages has to come from where the lists are used. Each component is
 * loaded through a dynamic import, so its code is fetched when the route is first needed and not
 * at the start.
 */
import type { Routes } from '@angular/router';
import { AuthGuard } from '#core/guards';
import type { PageRoute } from '#core/routes';

/** The titles for the router, which differ from those that people read. */
const named = (title: string, breadcrumb: string) => ({ title, breadcrumb });

/** The pages of forum, badges, rankings and games. */
const forumPages: readonly PageRoute[] = [
  {
    path: 'forum',
    // `then` picks the class by its exported name, so renaming the class means changing this line
    // too.
    loadComponent: () => import('./forum/forum-pages').then((file) => file.ForumTopicComponent),
  },
  {
    path: 'forum/forumcourses',
    // Longer addresses are written in full beside the shorter ones and not as children, so the
    // page at 'forum' isn't rendered around this one.
    loadComponent: () => import('./forum/forum-pages').then((file) => file.ForumCoursesComponent),
  },
  {
    path: 'forum/coursedetails',
    loadComponent: () =>
      import('./forum/forum-pages').then((file) => file.ForumCourseDetailsComponent),
  },
  {
    path: 'forum/coursepost',
    loadComponent: () => import('./forum/forum-pages').then((file) => file.CoursePostComponent),
  },
  {
    path: 'forum/newpost',
    loadComponent: () => import('./forum/new-post.component').then((file) => file.NewPostComponent),
  },
];

/** The pages of the forum, whose addresses have no business model. */
export const entryRoutes: readonly PageRoute[] = forumPages.map((page) => ({
  ...page,
  frame: 'learner',
  canActivate: [AuthGuard],
}));
/**
 * The paths under 'recommendation' are repeated in the table of `badge-frame.ts`, which builds its
 * links from them. A path changed in only one of the two breaks those links.
 */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'recommendation',
    data: named('recommendation', 'Index'),
    // The eight recommendation pages come from one file, so a visit to the first also brings the
    // code for the others.
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.RecommendationIndexComponent),
  },
  {
    path: 'recommendation/teambadges',
    data: named('recommendation', 'teambadges'),
    // This class, like the other seven, only fixes the `of` input of `BadgeFrame`, here to 'team'.
    // The route therefore decides which entry of the table is shown.
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.TeamBadgesComponent),
  },
  {
    path: 'recommendation/teambadges/individual',
    data: named('recommendation', 'individual'),
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.IndividualBadgesComponent),
  },
  {
    path: 'recommendation/teambadges/myindividual',
    data: named('recommendation', 'myindividual'),
    // The path lies under 'teambadges', but the link to this page is on the first page of
    // recommendations and not on the team's page.
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.MyIndividualBadgesComponent),
  },
  {
    path: 'recommendation/teambadges/mybadgeslibrary',
    data: named('recommendation', 'mybadgeslibrary'),
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.MyBadgesLibraryComponent),
  },
  {
    path: 'recommendation/teambadges/badgeslibrary',
    data: named('recommendation', 'badgeslibrary'),
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.BadgesLibraryComponent),
  },
  {
    path: 'recommendation/teambadges/badgeslibrary/badgesdetails',
    data: named('recommendation', 'badgesdetails'),
    // Both libraries link to this page, though its path lies under 'badgeslibrary' alone. The
    // address therefore doesn't tell from which of them people came.
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.BadgeDetailsComponent),
  },
  {
    path: 'recommendation/teambadges/badgeslibrary/badgesdetails/badgesfeedback',
    data: named('recommendation', 'badgesfeedback'),
    loadComponent: () =>
      import('./badges/recommendation-pages').then((file) => file.BadgeFeedbackComponent),
  },
  {
    path: 'badges',
    data: { breadcrumb: 'Topics', title: 'Badges' },
    loadComponent: () => import('./badges/badges-page').then((file) => file.BadgesPage),
  },
  {
    path: 'leaderboard',
    data: named('Leaderboard', ''),
    loadComponent: () =>
      import('./rankers/leaderboard.component').then((file) => file.LeaderboardComponent),
  },
  {
    path: 'rankers',
    data: named('Top 10 Rankers', ''),
    loadComponent: () =>
      import('./rankers/rankers.component').then((file) => file.RankersComponent),
  },
  {
    path: 'multiplayergame',
    data: named('MultiPlayer Game', 'Index'),
    loadComponent: () =>
      import('./outside-sites/link-pages').then((file) => file.MultiPlayerGameComponent),
  },
  {
    path: 'workplace',
    data: named('WorkPlace', 'Index'),
    loadComponent: () =>
      import('./outside-sites/link-pages').then((file) => file.WorkPlaceComponent),
  },
  {
    path: 'words',
    frame: 'none',
    // Among the learner's routes, only the two word pages set a `frame`; the others leave it to
    // whoever reads the list.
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
/**
 * These are plain Angular `Routes` and not `PageRoute` entries, so a `frame` can't be set here.
 */
export const adminRoutes: Routes = [
  {
    path: 'badgerules',
    data: { scrollTop: { id: 'myBtn', from: 20 } },
    // The extra step to the class is the same as above: the import gives the whole module, while
    // the router needs the component in it.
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
