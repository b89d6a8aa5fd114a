import { TestClient } from '#testing/test-client';

it('chooses a venue that is added, unless the training has a place', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/tmsadminview');
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
  };
  const place = () => client.element().querySelector('#batch-venue')?.textContent;
  for (const name of ['Old Mill', 'Hotel Elbe']) {
    await press('[aria-label="New venue"]');
    const values = { name, room: 'attic', seats: '14' };
    for (const [field, value] of Object.entries(values)) {
      await client.fill(`dialog #venue-${field}`, value);
    }
    await press('dialog[open] .ant-btn-primary');
    expect(client.text()).toContain('Venue added successfully!!');
    expect(place()).toContain('Old Mill, attic');
  }
});
