import { LNA } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';
import { LnaUploadService } from './lna-upload.service';

it('sends sheets of trainings that were held to paths of their own, all else to the usual ones', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/index');
  const service = client.get(LnaUploadService);
  const from = client.requests.length;
  const file = new FormData();
  service.postXlsxData({ training: [] }).subscribe({ error: () => undefined });
  service.bulkExcelFileUpload(20184, file).subscribe({ error: () => undefined });
  service.getPositionData(20184).subscribe({ error: () => undefined });
  const sent = client.requests.slice(from);
  expect(sent.map(({ url }) => url.replace(/.*\/api\//, ''))).toEqual([
    LNA.BatchExcel,
    `${LNA.UploadHistoricalData}?Ref_Domain_ID=20184`,
    `${LNA.getPosition}?DomainID=20184`,
  ]);
  expect(sent[1]?.body).toBe(file);
});
