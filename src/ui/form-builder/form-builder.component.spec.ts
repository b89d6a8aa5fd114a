import { Component, signal } from '@angular/core';
import type { FormValue } from '#data/reports/filter-answers';
import type { ReportField } from '#data/reports/report-fields';
import type { FilterSummary } from '#data/reports/report-filter-util';
import { TestClient } from '#testing/test-client';
import { FormBuilderComponent } from './form-builder.component';

const entry = (id: string, text: string, member = {}) => ({ id, text, record: member });

const fields: readonly ReportField[] = [
  { type: 'text', name: 'A name. with dots', label: 'Name', data: [] },
  { type: 'tag-chips', name: 'Words', label: 'Words', data: [] },
  {
    type: 'text-range',
    name: 'Score-textrange',
    label: 'Score',
    data: [entry('From', ''), entry('To', '')],
  },
  {
    type: 'inputlist',
    name: 'Types',
    label: 'Type',
    data: [entry('T-1', 'Quay'), entry('T-2', 'Office')],
    narrows: { field: 'Skills', member: 'type' },
  },
  {
    type: 'inputlist',
    name: 'Skills',
    label: 'Skill',
    data: [entry('C-01', 'Lifting', { type: 'T-1' }), entry('C-02', 'Writing', { type: 'T-2' })],
  },
];

@Component({
  template: `
    <app-formbuilder
      btnName="SEARCH"
      [fields]="fields()"
      (onSubmit)="value = $event"
      (onViewReport)="views = views + 1"
      (userFillData)="summary = $event"
    />
  `,
  imports: [FormBuilderComponent],
})
class Host {
  readonly fields = signal(fields);
  value: FormValue = {};
  summary: FilterSummary = {};
  views = 0;
}

async function openForm() {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  const score = async (from: string, to: string) => {
    const ends = client.element().querySelectorAll<HTMLInputElement>('app-range-field input');
    for (const [i, text] of [from, to].entries()) {
      const field = ends[i] as HTMLInputElement;
      await client.fill(field, text);
    }
    await client.settle();
    return host.value['Score-textrange'];
  };
  return { client, host, score };
}

it('ticks a text filter only while it has a text', async () => {
  const { client } = await openForm();
  const box = client.element().querySelector<HTMLInputElement>('[aria-label$="Name"]');
  box?.click();
  await client.settle();
  expect(box?.checked).toBe(false);
  await client.type('Name', 'crane');
  expect(box?.checked).toBe(true);
  box?.click();
  await client.settle();
  expect(box?.checked).toBe(false);
});

it('ticks a filter by words from the first letter on', async () => {
  const { client, host } = await openForm();
  const box = client.element().querySelector<HTMLInputElement>('[aria-label$="Words"]');
  const words = client.element().querySelector<HTMLInputElement>('app-tag-field input');
  const write = async (text: string) => {
    if (words) words.value = text;
    words?.dispatchEvent(new Event('input', { bubbles: true }));
    await client.settle();
  };
  words?.focus();
  await write('c');
  expect(box?.checked).toBe(true);
  await write('');
  expect(box?.checked).toBe(false);
  await write('crane');
  words?.blur();
  await client.settle();
  expect(box?.checked).toBe(true);
  expect(host.value['Words']).toEqual([{ value: 'crane' }]);
});

it('keeps a tick that another list hides, but tells it only while it is on offer', async () => {
  const { client, host } = await openForm();
  for (const label of ['Skill', 'Lifting', 'Type', 'Office']) await client.tick(label);
  expect(client.text()).not.toContain('Lifting');
  expect(host.value['Skills']).toEqual({});
  expect(host.summary).toMatchObject({ Type: 'Office', Skill: '' });
  await client.tick('Office');
  expect(host.value['Skills']).toEqual({ 'C-01': true });
  expect(host.summary).toMatchObject({ Type: '', Skill: 'Lifting' });
  await client.tick('Skill');
  expect(host.value['Skills']).toEqual({});
});

it('lets somebody type 15 behind 10, and acts on no range that runs backwards', async () => {
  const { client, host, score } = await openForm();
  expect(await score('10', '1')).toEqual({ From: '', To: '' });
  await client.click('Search');
  expect(client.text()).toContain('To cannot be less than From if you are defining Range');
  expect(host.views).toBe(0);
  expect(await score('10', '15')).toEqual({ From: '10', To: '15' });
  await client.click('Search');
  expect(await score('10', '')).toEqual({ From: '', To: '' });
  await client.click('Search');
  expect(host.views).toBe(2);
});

it('leaves what was filled in when other fields come, as far as they offer it', async () => {
  const { client, host } = await openForm();
  await client.type('Name', 'Quay');
  await client.type('Words', 'a, b,');
  host.fields.set([...fields.slice(0, 1), ...fields.slice(3)]);
  await client.settle();
  expect(host.value['A name. with dots']).toBe('Quay');
  expect(host.value).not.toHaveProperty('Words');
  host.fields.set(fields);
  await client.settle();
  expect(host.value['Words']).toEqual([{ value: 'a' }, { value: 'b' }]);
});
