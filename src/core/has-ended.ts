/** The former name, by which the sign-up still calls it. */
export { whenEnded as hasEnded } from './when-ended';
