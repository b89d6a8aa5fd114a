/*
 * Builds the paths of course and assessment pages from plain numbers. The tenant's kind leads, and
 * the client's own EncryptedStorage turns each number into the word that stands in the path.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import type { TestClient } from './test-client';

/** The address of a course's page. */
export function courseAddress(client: TestClient, topicID: number, courseID: number): string {
  const [topic, course] = wordsFor(client, topicID, courseID);
  return `/${client.tenant.kind}/elearn/courses/${topic}/details/${course}`;
}

/** The address of an assessment's page. */
export function assessmentAddress(client: TestClient, topicID: number, assessID: number): string {
  const [topic, assessment] = wordsFor(client, topicID, assessID);
  return `/${client.tenant.kind}/assess/assesslist/${topic}/assessdetails/${assessment}`;
}

function wordsFor(client: TestClient, ...ids: number[]): string[] {
  // Keeps the order of the ids, which both callers rely on when they take the words apart.
  return ids.map((id) => client.get(EncryptedStorage).addressId(id));
}
