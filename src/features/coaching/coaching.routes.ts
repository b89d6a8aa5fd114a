/*
 * Maps the coaching addresses to components, each fetched by an import() when its address is first
 * visited. The entry routes put all their pages inside one frame component and split them in two:
 * those in the first list open without a common guard, while the second list sits behind
 * mustSignIn. The admin list is exported on its own, so its page gets neither that frame nor that
 * guard from here.
 */
import type { Routes } from '@angular/router';
import { LoginGuard } from '#core/guards';
import { mustSignIn } from '#core/must-sign-in';
import type { PageRoute } from '#core/routes';

const splash = () => import('./splash.component').then((file) => file.SplashComponent);
const home = () => import('./client/user-home.component').then((file) => file.UserHomeComponent);

/**
 * Two addresses can share one loader: '' and 'dashboard' both show the home component, but only ''
 * asks LoginGuard first. pathMatch 'full' limits that route to the bare address.
 */
const pages: Routes = [
  { path: '', pathMatch: 'full', canActivate: [LoginGuard], loadComponent: home },
  { path: 'dashboard', loadComponent: home },
  { path: 'index', loadComponent: splash },
  { path: 'splash', loadComponent: splash },
  {
    path: 'login',
    loadComponent: () =>
      import('./account/login-process.component').then((file) => file.LoginProcessComponent),
  },
  {
    path: 'registration',
    loadComponent: () =>
      import('./account/registration-process.component').then(
        (file) => file.RegistrationProcessComponent,
      ),
  },
  {
    path: 'forgotpassword',
    loadComponent: () =>
      import('./account/forgot-process.component').then((file) => file.ForgotProcessComponent),
  },
  {
    path: 'coach',
    loadComponent: () =>
      import('./client/user-coach.component').then((file) => file.UserCoachComponent),
  },
  {
    path: 'questions',
    loadComponent: () =>
      import('./client/user-questions.component').then((file) => file.UserQuestionsComponent),
  },
  {
    path: 'subscription',
    loadComponent: () =>
      import('./client/user-subscription.component').then((file) => file.UserSubscriptionComponent),
  },
];

/**
 * Shared by 'chat' and 'list', which open the same component.
 */
const chats = () => import('./chat/user-chat.component').then((file) => file.UserChatComponent);

/** The pages for signed-in users. */
const ownPages: Routes = [
  { path: 'chat', loadComponent: chats },
  { path: 'list', loadComponent: chats },
  {
    path: 'chatscreen',
    loadComponent: () =>
      import('./chat/chat-screen.component').then((file) => file.ChatScreenComponent),
  },
  {
    path: 'audiostream',
    loadComponent: () =>
      import('./calls/audio-stream.component').then((file) => file.AudioStreamComponent),
  },
  {
    path: 'videostream',
    loadComponent: () =>
      import('./calls/video-stream.component').then((file) => file.VideoStreamComponent),
  },
];

/** The pages of the coaching edition, for visitors and signed-in users. */
export const coachingEntryRoutes: readonly PageRoute[] = [
  {
    path: '',
    // The inner route has an empty path and no component, so it adds a guard but no address part:
    // 'chat' stays 'chat'. A page added to ownPages is guarded without further work, one added to
    // pages isn't.
    loadComponent: () => import('./coaching-frame').then((file) => file.CoachingFrame),
    children: [...pages, { path: '', canActivateChild: [mustSignIn], children: ownPages }],
  },
];

export const adminRoutes: Routes = [
  {
    path: 'coachingpackages',
    loadComponent: () =>
      import('./packages/package.component').then((file) => file.PackageComponent),
  },
];
