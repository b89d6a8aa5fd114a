/*
 * Maps the addresses of the sign-in pages to their components, in one list for pages inside the
 * learner's frame and one for pages around signing in and out. LoginPage is imported directly,
 * while the other components are fetched when their address is first opened. Entries of the second
 * list are either plain or in the b2c frame, and LoginGuard runs before "/", the login page and
 * the portal. Components with several addresses share a loader, so they have to tell from the
 * route which case they serve.
 */
import { LoginGuard } from '#core/guards';
import { beforeSignIn, type PageRoute } from '#core/routes';
import { LoginPage } from './login/login-page';

/**
 * Serves four addresses: passwordmanagement/changepassword for signed-in users, and
 * passwordmanagement, changepassword and setnewpassword in the other list. Only the last brings a
 * user code, so the component can't count on one.
 */
const loadPassword = () =>
  import('./passwords/auth-forgot-pass.component').then((file) => file.AuthForgotPassComponent);

/**
 * Used for both home and redirect.
 */
const loadAdfsToken = () =>
  import('./single-sign-on/adfs-token.component').then((file) => file.AdfsTokenComponent);
/**
 * The address works with and without the unique part, so the parameter may be absent.
 */
const loadDeepLink = () =>
  import('./single-sign-on/deeplink.component').then((file) => file.DeeplinkUrlwithSsoComponent);
/**
 * Both addresses name their parameter ssoid, which lets one component read either.
 */
const loadSsoLogin = () =>
  import('./single-sign-on/sso-login.component').then((file) => file.SsoLoginComponent);

/** Pages for signed-in users, inside the learner's frame. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'masterdata',
    loadComponent: () =>
      import('./master-data/master-data.component').then((file) => file.MasterDataComponent),
  },
  { path: 'passwordmanagement/changepassword', loadComponent: loadPassword },
  {
    path: 'passwordmanagement',
    model: 'b2c',
    data: { breadcrumb: 'Topics', title: 'PasswordManagement' },
    // The same address stands in entryRoutes too, where it opens the component of loadPassword.
    // This entry is the one marked with the b2c model.
    loadComponent: () =>
      import('./passwords/b2c-password.component').then((file) => file.B2cPasswordComponent),
  },
  {
    path: 'managepassword/changepassword',
    // Not the component of passwordmanagement/changepassword, though the addresses look alike.
    loadComponent: () =>
      import('./passwords/change-password.component').then((file) => file.ChangePasswordComponent),
  },
];

/** Pages to sign in, register and sign out. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: '',
    isPlain: true,
    pathMatch: 'full',
    canActivate: [LoginGuard],
    // The empty path needs the full match, since as a prefix it would fit every address.
    loadComponent: () => import('./proxy/proxy.component').then((file) => file.ProxyComponent),
  },
  {
    path: 'login',
    isPlain: true,
    data: beforeSignIn,
    canActivate: [LoginGuard],
    canActivateChild: [LoginGuard],
    component: LoginPage,
  },
  { path: 'passwordmanagement', pathMatch: 'full', isPlain: true, loadComponent: loadPassword },
  {
    path: 'forgotpassword',
    isPlain: true,
    data: beforeSignIn,
    loadComponent: () =>
      import('./passwords/forgot-password.component').then((file) => file.ForgotPasswordComponent),
  },
  { path: 'changepassword', isPlain: true, data: beforeSignIn, loadComponent: loadPassword },
  {
    path: 'setnewpassword/:usercode',
    isPlain: true,
    data: beforeSignIn,
    loadComponent: loadPassword,
  },
  {
    path: 'initiatesso',
    isPlain: true,
    data: beforeSignIn,
    loadComponent: () =>
      import('./single-sign-on/sso-initiation.component').then(
        (file) => file.SsoInitiationComponent,
      ),
  },
  { path: 'home', isPlain: true, data: beforeSignIn, loadComponent: loadAdfsToken },
  { path: 'redirect', isPlain: true, data: beforeSignIn, loadComponent: loadAdfsToken },
  { path: 'sso/:ssoid', isPlain: true, loadComponent: loadSsoLogin },
  { path: 'b2cadminsso/:ssoid', isPlain: true, loadComponent: loadSsoLogin },
  {
    path: 'jwtauthenticate',
    isPlain: true,
    loadComponent: () =>
      import('./single-sign-on/jwt-sso-token.component').then((file) => file.JwtSsoTokenComponent),
  },
  { path: 'deeplinkurl', isPlain: true, loadComponent: loadDeepLink },
  { path: 'deeplinkurl/:uniqueurl', isPlain: true, loadComponent: loadDeepLink },
  {
    path: 'mailconfirmation/:userid',
    isPlain: true,
    loadComponent: () =>
      import('./mail-confirmation.component').then((file) => file.MailConfirmationComponent),
  },
  {
    path: 'b2chome',
    frame: 'b2c',
    canActivate: [LoginGuard],
    // Shown in the b2c frame, unlike the login page, but behind the same guard.
    loadComponent: () =>
      import('./portal/b2c-login-popup.component').then((file) => file.B2cLoginPopupComponent),
  },
  {
    path: 'b2cdistributor/:arn/:id/:type/:euin',
    frame: 'b2c',
    // The sign-in page leads unknown distributors here with base64 values, such as that of
    // ARN-0555. The route matches with all four segments only, so a value that isn't known still
    // needs something in its place.
    loadComponent: () =>
      import('./portal-registration/register-template-1.component').then(
        (file) => file.Register_Template_1Component,
      ),
  },
  {
    path: 'b2cinvestorregistration',
    frame: 'b2c',
    // Takes no parameters, so an investor's registration starts without values from the address.
    loadComponent: () =>
      import('./portal-registration/register-template-2.component').then(
        (file) => file.Register_Template_2Component,
      ),
  },
  {
    path: 'b2cthirdpartylogin/:tpid',
    isPlain: true,
    loadComponent: () =>
      import('./partner-login/third-party-login.component').then(
        (file) => file.ThirdPartyLoginComponent,
      ),
  },
  {
    path: 'approot/sharecode',
    isPlain: true,
    loadComponent: () =>
      import('./outside-accounts/share-return.component').then((file) => file.ShareReturnComponent),
  },
  {
    path: 'logout',
    isPlain: true,
    // The entry names no guard, so signing out doesn't depend on LoginGuard's decision.
    loadComponent: () => import('./logout/logout.component').then((file) => file.LogoutComponent),
  },
];
