/*
 * Pins down the addresses that the content and course services call for uploads and for removing
 * topics. Each case sends one request through a service taken from a test client, then compares
 * the recorded addresses with the expected one, including the order and encoding of its
 * parameters.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import { AdminCourseService } from '#data/course-admin/admin-course.service';
import { TestClient } from '#testing/test-client';
import { BannerManagementService } from './banner-editor/banner-management.service';
import { FaqAdminService } from './faq-admin.service';
import { AddModifySplashService } from './splash-editor/add-modify-splash.service';

const form = new FormData();
/**
 * Domain and user have different numbers, so a service that swaps them fails.
 */
const stored = 'v1/User/SaveFile?DomainID=7&Ref_User_Id=9&ModuleName=';

// The last case shows that the comma between topic ids is encoded: "3,5" becomes "3%2C5".
it.each<[string, (client: TestClient) => Observable<unknown>]>([
  [`${stored}Banner`, (client) => client.get(BannerManagementService).docFileUpload(7, 9, form)],
  [`${stored}Splash`, (client) => client.get(AddModifySplashService).attachFileUpload(7, 9, form)],
  [`${stored}FAQADMIN`, (client) => client.get(FaqAdminService).faqFileUpload(7, 9, form)],
  [
    `${stored}ELEARNADMIN`,
    (client) => client.get(AdminCourseService).elearntFileUploade(7, 9, form),
  ],
  [
    `${stored}ELEARNADMIN`,
    (client) => client.get(AdminCourseSearchService).elearntFileUploade(7, 9, form),
  ],
  [
    'Admin/CourseManagement/UploadCourseFile?DomainID=7&CourseType=SCORM',
    (client) => client.get(AdminCourseService).singleFilePath(7, 'SCORM', form),
  ],
  [
    'Admin/FAQManagement/UploadFAQExcel?DomainID=7&Ref_Topic_ID=3',
    (client) => client.get(FaqAdminService).faqexcelUpload(7, 3, form),
  ],
  [
    'Admin/FAQManagement/RemoveTopic?DomainID=7&Ref_Topic_IDs=3%2C5',
    (client) => client.get(FaqAdminService).topicDelete(7, '3,5'),
  ],
])('sends to %s', async (path, send) => {
  // A new client has no earlier requests of this test in its record, so the comparison below also
  // fails if a service sends a second one.
  const client = new TestClient({ user: 'admin' });
  // The test is about the address, not the reply.
  await firstValueFrom(send(client)).catch(() => undefined);
  // Cuts off everything up to the first "/api/", so the host doesn't matter.
  expect(client.requests.map(({ url }) => url.replace(/^.*?\/api\//, ''))).toEqual([path]);
});
