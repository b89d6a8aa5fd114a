/*
 * Loads the path kind against the demo world twice: first some paths must be inactive, then, with
 * the flag blanked in each row, none may be. That holds because this kind judges a path by
 * `isOff`, not by a missing `isOn`.
 */
import { firstValueFrom } from 'rxjs';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { TestClient } from '#testing/test-client';
import { interventionKinds } from './intervention-kinds';

it('marks only those paths as inactive that the service calls so', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/');
  const kind = interventionKinds.find((one) => one.kind === 'path');
  const inactive = async () => {
    const service = client.get(LearningInterventionGroupService);
    // If the kind is missing, the count is undefined, which fails both expectations.
    const paths = kind && (await firstValueFrom(kind.load(service, client.tenant.domainID)));
    return paths?.filter(({ isInactive }) => isInactive).length;
  };
  expect(await inactive()).toBeGreaterThan(0);
  // The rows stay, so the zero below can't come from an empty list.
  client.world.retold = (reply) =>
    (reply as { Active_Flag?: unknown }[]).map((path) => ({ ...path, Active_Flag: undefined }));
  expect(await inactive()).toBe(0);
});
