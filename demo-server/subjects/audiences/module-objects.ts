/*
 * Turns a module's name into the list of things a tenant has in that module, all in one shape of
 * ID and Name with, for some modules, a topic and an expiry. The name picks the store, and the
 * store's rows are mapped to that shape. The rule editor's list and the names stored with a rule's
 * assignments both come from here, so a changed ID or Name reaches both.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { publishedFor } from '#demo-server/subjects/courses/published';
import { activeDocuments } from '#demo-server/subjects/library/store';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import type { Tenant } from '#demo-server/world';
import type { BannerItem } from '#protocol/content/banners';

/** The objects in a module, which rules and banners can name. */
export function objectsOf(tenant: Tenant, moduleName: string): readonly BannerItem[] {
  // Case is ignored, so 'COURSE' from the modules table and 'course' from a query reach the same
  // branch. Spellings are listed one by one: 'documents' or 'badge' falls through to the empty
  // list.
  switch (moduleName.toLowerCase()) {
    case 'course':
    case 'courses':
      return publishedFor(tenant).courses.map(
        ({ CourseExpiredOn, id, IsCourseExpired, name, topicId }) => ({
          ID: id,
          Name: name,
          Ref_Topic_ID: topicId,
          ...(IsCourseExpired === 'Yes' && { Expiry: CourseExpiredOn }),
        }),
      );
    case 'assessment':
    case 'assessments':
      return publishedAssessments(tenant).all.map(({ id, isExpired, name, topicId }) => ({
        ID: id,
        Name: name,
        Ref_Topic_ID: topicId,
        ...(isExpired && { Expiry: 'Yes' }),
      }));
    case 'document':
      return activeDocuments(tenant).map(({ id, name, Topic_ID }) => ({
        ID: id,
        Name: name,
        Ref_Topic_ID: Topic_ID,
      }));
    case 'learning path':
    case 'learning paths':
      return [...pathsOf(tenant).values()].map(({ id, name }) => ({ ID: id, Name: name }));
    case 'badges':
      return [{ ID: 1, Name: 'Safe hands' }];
    default:
      return [];
  }
}
