/*
 * Gathers the demo's outside services into one list of subjects, merging plain page tables into a
 * single `beside` entry.
 */
import { brandingPages } from '#demo-server/outside/branding';
import { linkedInRelay } from '#demo-server/outside/linked-in';
import { outsidePages } from '#demo-server/outside/pages';
import { olderPages } from '#demo-server/outside/older-pages';
import { partnerTokens } from '#demo-server/outside/partner-tokens';
import { relays } from '#demo-server/outside/relay';
import { scriptRelays } from '#demo-server/outside/script-relays';
import { singleSignOn } from '#demo-server/outside/single-sign-on';
import type { Subject } from '#demo-server/world';

/**
 * Where two of the merged tables share a key, the later one wins, so `olderPages` overrides the
 * three before it.
 */
export const outside: readonly Subject[] = [
  linkedInRelay,
  partnerTokens,
  relays,
  singleSignOn,
  { beside: { ...outsidePages, ...scriptRelays, ...brandingPages, ...olderPages } },
];
