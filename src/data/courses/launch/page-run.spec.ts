import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import type { CourseRecord } from '#protocol/courses/paths';
import { TestClient } from '#testing/test-client';
import { PageRun } from './page-run';

it('leaves the engine at the course that was opened last, though an older answer comes after it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const visitor = readVisitor(client.get(AppSessionObject));
  const begin = (id: number) => {
    const course = { id, name: '', type: 'Microlearning Course' } as CourseRecord;
    const address = `https://quay.example/${id}/index.html`;
    return client.get(PageRun).begin(course, address, visitor, () => undefined);
  };
  const path = 'v1/Scorm/InitializeUser';
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  const late = begin(101);

  const last = await begin(102);
  const { API } = window;
  (await late).end();

  expect(window.resolvePath).toBe('https://quay.example/102/');
  expect(window.API).toBe(API);
  last.end();
});
