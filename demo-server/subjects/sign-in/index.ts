/*
 * Gathers the subjects about signing in, signing up and the data asked for around it into one
 * list, so that they can be used together. A new subject joins them by being imported and added to
 * the array.
 */
import { deepLinks } from '#demo-server/subjects/sign-in/deep-links';
import { devices } from '#demo-server/subjects/sign-in/devices';
import { mandatoryData } from '#demo-server/subjects/sign-in/mandatory-data';
import { passwords } from '#demo-server/subjects/sign-in/passwords';
import { portalRegistrations } from '#demo-server/subjects/sign-in/portal-register';
import { portalSignIns } from '#demo-server/subjects/sign-in/portal-sign-in';
import { signIns } from '#demo-server/subjects/sign-in/sign-in';
import { signUps } from '#demo-server/subjects/sign-in/sign-up';
import type { Subject } from '#demo-server/world';

export const signIn: readonly Subject[] = [
  deepLinks,
  devices,
  mandatoryData,
  passwords,
  portalRegistrations,
  portalSignIns,
  signIns,
  signUps,
];
