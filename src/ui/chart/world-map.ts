/*
 * Builds the configuration of a world map, which drawChart then puts on a canvas. The atlas's
 * shapes become features, and each is coloured by whether the given values hold its name. Names
 * that match no country are dropped without a word.
 */
import { Chart, type ChartConfiguration } from 'chart.js';
import { ChoroplethController, ColorScale, GeoFeature, ProjectionScale } from 'chartjs-chart-geo';
import { feature } from 'topojson-client';
import atlas from 'world-atlas/countries-110m.json';
import { countryIn } from '../country-in';
import { wholeName } from './country-names';

// Has to run before a map is created, since Chart.js knows neither this chart type nor its scales
// by itself.
Chart.register(ChoroplethController, ColorScale, GeoFeature, ProjectionScale);

type Atlas = Parameters<typeof feature>[0];
type Country = GeoJSON.Feature<GeoJSON.Geometry, { readonly name: string }>;

/** A world map in two colours: for countries that have a value, 0 included, and for those that have none. */
export function worldMap(
  values: ReadonlyMap<string, number>,
  withData = '#d20a28',
  withoutData = '#969696',
): ChartConfiguration {
  const all = feature(atlas as unknown as Atlas, 'countries') as unknown as {
    readonly features: Country[];
  };
  const known = new Map([...values].map(([name, value]) => [name.trim().toLowerCase(), value]));
  // Tries the atlas's own name first, then the whole one: "united states of america" finds
  // nothing, "united states" does. A value of 0 survives the ?? and counts as found.
  const valueOf = ({ properties: { name } }: Country) =>
    known.get(name.toLowerCase()) ?? known.get(wholeName(name).toLowerCase());
  const countries = all.features.filter(({ properties }) => properties.name !== 'Antarctica');
  // Labels, data and colours are all made from the same filtered list, so one index means the same
  // country in each.
  const config: ChartConfiguration<'choropleth'> = {
    type: 'choropleth',
    data: {
      labels: countries.map(({ properties }) => countryIn(wholeName(properties.name))),
      datasets: [
        {
          data: countries.map((country) => ({ feature: country, value: valueOf(country) ?? NaN })),
          backgroundColor: countries.map((country) =>
            valueOf(country) === undefined ? withoutData : withData,
          ),
          borderColor: '#fff',
          borderWidth: 0.5,
        },
      ],
    },
    options: {
      scales: {
        projection: { axis: 'x', projection: 'equalEarth' },
        color: { axis: 'x', display: false },
      },
    },
  };
  return config;
}
