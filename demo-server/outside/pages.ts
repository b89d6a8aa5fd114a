import { accountPages } from '#demo-server/outside/accounts';
import { adfsPages } from '#demo-server/outside/adfs';
import { authenticationPages } from '#demo-server/outside/authentication';
import { brandingPages } from '#demo-server/outside/branding';
import { identityProviderPages } from '#demo-server/outside/identity-provider';
import { olderPages } from '#demo-server/outside/older-pages';
import { webServices } from '#demo-server/outside/web-services';
import type { Pages } from '#demo-server/world';

/** What other systems serve, and what is left of the service's older pages. */
export const outsidePages: Pages = {
  ...webServices,
  ...identityProviderPages,
  ...adfsPages,
  ...accountPages,
  ...authenticationPages,
  ...brandingPages,
  ...olderPages,
};
