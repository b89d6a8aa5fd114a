/*
 * Runs the shared leaving tests for users other than admin.
 */
import { testLeaving } from '#testing/leaving';

testLeaving(({ user }) => user !== 'admin');
