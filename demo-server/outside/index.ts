import { linkedInRelay } from '#demo-server/outside/linked-in';
import { outsidePages } from '#demo-server/outside/pages';
import { partnerTokens } from '#demo-server/outside/partner-tokens';
import { relays } from '#demo-server/outside/relay';
import { singleSignOn } from '#demo-server/outside/single-sign-on';
import type { Subject } from '#demo-server/world';

export const outside: readonly Subject[] = [
  linkedInRelay,
  partnerTokens,
  relays,
  singleSignOn,
  { beside: outsidePages },
];
