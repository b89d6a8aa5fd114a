import { serve } from '#demo-server/serve';
import { newWorld } from '#demo-server/tenants';

const world = newWorld();
const { port } = await serve(world, Number(process.env['PORT'] ?? 8100));
for (const { host, domainID } of world.tenants) {
  console.log(`Tenant ${domainID}: http://${host}:${port}/`);
}
