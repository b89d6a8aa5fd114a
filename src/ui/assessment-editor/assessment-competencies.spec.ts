/*
 * Checks how competencies and their levels are named, ticked and dropped, with a small framework
 * of two types. `proficiencyRows` is tested directly first; then a host page binds both models, so
 * that the ticks made by the client can be read from its `value` signal.
 */
import { Component, signal } from '@angular/core';
import type { ProficiencySelection } from '#protocol/assessments/editor';
import type { Competencies } from '#protocol/reports/filter-lists';
import { TestClient } from '#testing/test-client';
import { AssessmentCompetencies } from './assessment-competencies';
import { proficiencyRows } from './proficiency-rows';

/**
 * Codes follow from the arguments: "Sales" gets the code "SALES", and its levels get P0, P1 and so
 * on by position.
 */
const competency = (name: string, type: string, ...levels: string[]) => ({
  competencyCode: name.toUpperCase(),
  competencyName: name,
  competencyTypeCode: type,
  proficiency: levels.map((proficiencyName, i) => ({ proficiencyName, proficiencyCode: `P${i}` })),
});
/**
 * Sales holds the special cases: a plain level, one that already ends with the competency's name,
 * one that begins with it, and a blank one, which gives no row. Reading has just a blank level, so
 * nothing of it can be stored.
 */
const framework: Competencies = {
  competencyType: ['T1', 'T2'].map((code) => ({
    competencyTypeCode: code,
    competencyTypeName: `Type ${code}`,
  })),
  competency: [
    competency('Sales', 'T1', 'Expert', 'Advanced Sales', 'Sales Expert', ''),
    competency('Safety', 'T1', 'Knows'),
    competency('Writing', 'T2', 'Knows'),
    competency('Reading', 'T2', ''),
  ],
};

it('names levels after their competency, unless they do so themselves', () => {
  const rows = proficiencyRows(framework.competency, new Set(['SALES']));
  expect(rows.map(({ proficiencyName }) => proficiencyName)).toEqual([
    'Sales > Expert',
    'Advanced Sales',
    'Sales > Sales Expert',
  ]);
});

@Component({
  template: `<app-assessment-competencies
    [framework]="framework"
    [(ticked)]="ticked"
    [(value)]="value"
  />`,
  imports: [AssessmentCompetencies],
})
class Host {
  protected readonly framework = framework;
  protected readonly ticked = signal<ReadonlySet<string>>(new Set(['SALES']));
  /**
   * Starts with "Sales > Expert", from whose competency the component finds the type T1.
   */
  readonly value = signal<readonly ProficiencySelection[]>(
    proficiencyRows(framework.competency, new Set(['SALES'])).slice(0, 1),
  );
}

it('keeps levels until their competency goes, or another type is chosen', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Host);
  const chosen = () => host.value().map(({ proficiencyName }) => proficiencyName);
  await client.tick('Safety');
  await client.tick('Safety > Knows');
  expect(chosen()).toEqual(['Sales > Expert', 'Safety > Knows']);
  await client.tick('Sales');
  expect(chosen()).toEqual(['Safety > Knows']);
  // The ticks of T1 are put aside here, not lost: the last step brings back Safety, but not Sales,
  // which was unticked before.
  await client.choose('competency-type', 'Type T2');
  expect(chosen()).toEqual([]);
  await client.tick('Writing');
  expect(client.text()).not.toContain('Not saved');
  await client.tick('Reading');
  expect(client.text()).toContain('Not saved, as they have no proficiencies yet: Reading');
  await client.choose('competency-type', 'Type T1'); // taken back, the type has its ticks again
  expect(chosen()).toEqual(['Safety > Knows']);
});
