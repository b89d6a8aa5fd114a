/*
 * Hands testManners a condition that holds only for learners of the b2c tenant.
 */
import { testManners } from '#testing/manners';

testManners(({ user, tenant }) => user === 'learner' && tenant === 'b2c');
