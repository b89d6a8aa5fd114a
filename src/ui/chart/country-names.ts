import atlas from 'world-atlas/countries-110m.json';

/** The atlas shortens some names. */
const shortened: Readonly<Record<string, string>> = {
  'Bosnia and Herz.': 'Bosnia and Herzegovina',
  'Central African Rep.': 'Central African Republic',
  'Dem. Rep. Congo': 'Democratic Republic of the Congo',
  'Dominican Rep.': 'Dominican Republic',
  'Eq. Guinea': 'Equatorial Guinea',
  'S. Sudan': 'South Sudan',
  'Solomon Is.': 'Solomon Islands',
  'United States of America': 'United States',
};

/** What people call a country of the atlas. */
export function wholeName(name: string): string {
  return shortened[name] ?? name;
}

/** The countries that the world map can colour, by the alphabet. */
export function countryNames(): string[] {
  return atlas.objects.countries.geometries
    .map(({ properties }) => wholeName(properties.name))
    .filter((name) => name !== 'Antarctica')
    .sort((one, other) => one.localeCompare(other));
}
