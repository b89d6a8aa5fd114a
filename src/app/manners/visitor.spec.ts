/*
 * Hands testManners a condition that holds only where there is no user.
 */
import { testManners } from '#testing/manners';

testManners(({ user }) => !user);
