import type { Definition, DefinitionValue } from '#demo-server/subjects/users/definitions';

const [country, state, city] = ['97', '98', '2'];

const master = (id: string, name: string, mandatory: readonly string[]): Definition => ({
  id,
  isMaster: true,
  name,
  isActive: true,
  control: 'ListView',
  mandatory,
  others: [],
  // Stands before the cities.
  record: { sequence: 1, masterCategoryCode: 'PERSONAL', allowSearch: true },
});

const value = (id: string, of: string, name: string, ...parents: string[]): DefinitionValue => ({
  id,
  master: of,
  name,
  description: '',
  isActive: true,
  parents,
});

/** Countries and states, for a company that works in several. */
export const placeDefinitions = [master(country, 'Country', []), master(state, 'State', [country])];

/** One city lies in two countries. */
export const placeValues = [
  value('9701', country, 'Belgium'),
  value('9702', country, 'Netherlands'),
  value('9801', state, 'Flanders', '9701'),
  value('9802', state, 'Brabant', '9702'),
  value('9803', state, 'Holland', '9702'),
  value('9804', state, 'Groningen', '9702'),
  value('280', city, 'Baarle', '9801', '9802'),
];

/** The states of cities that other tenants have as well, without states. */
export const stateOf: Readonly<Record<string, string>> = {
  Antwerp: '9801',
  Groningen: '9804',
  Rotterdam: '9803',
};
