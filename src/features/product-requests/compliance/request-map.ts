/*
 * Counts the due-diligence requests by country and shows the same sorted counts twice, as a map
 * and as a table. The requests are read once, while the component is created, and both fields are
 * plain values. A request that arrives later is therefore not counted until the component is
 * created anew.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import { AppChart } from '#ui/chart/app-chart';
import { countryIn } from '#ui/country-in';

/** A map of the third parties in due diligence, with the numbers by country beside it. */
@Component({
  selector: 'app-request-map',
  template: `
    <app-chart
      kind="map"
      [title]="'REQUESTS_BY_COUNTRY' | translate"
      [figures]="figures"
      [mapColours]="['#D20A28', '#969696']"
      [hasTable]="false"
    />
    <table>
      <thead>
        <tr>
          <th scope="col">{{ 'COUNTRY' | translate }}</th>
          <th scope="col">{{ 'POPULARITY' | translate }}</th>
        </tr>
      </thead>
      <tbody>
        @for (row of rows; track row.country) {
          <tr>
            <th scope="row">{{ countryIn(row.country) }}</th>
            <td>{{ row.count }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    @layer page {
      :host {
        display: grid;
        grid-template-columns: minmax(0, 1fr) auto;
        gap: var(--s4);
        align-items: start;
      }
      :is(th, td) {
        padding: 4px 0;
        border-bottom: 1px solid var(--line);
        font-weight: 400;
        text-align: start;
      }
      thead th {
        color: var(--ink-soft);
      }
      :is(th, td) + :is(th, td) {
        padding-inline-start: var(--s3);
        text-align: end;
      }
      @media (max-width: 767px) {
        :host {
          --chart-height: 200px;
          grid-template-columns: minmax(0, 1fr);
        }
      }
    }
  `,
  imports: [AppChart, TranslatePipe],
})
export class RequestMap {
  protected readonly countryIn = countryIn;
  /** The countries, those with the most requests first. */
  protected readonly rows = [
    ...Map.groupBy(inject(DueDiligenceRequests).rows(), ({ country }) => country),
  ]
    .filter(([country]) => country) // some requests name no country
    .map(([country, requests]) => ({ country, count: requests.length }))
    .sort((one, other) => other.count - one.count || one.country.localeCompare(other.country));
  /**
   * The two lists run in parallel: a country and its count share an index. Three requests from
   * "DE" and one from "FR" give the labels ["DE", "FR"] and the values [3, 1]. Field initialisers
   * run from top to bottom, so this one has to stay below `rows`. The name of the series is looked
   * up once as well, unlike the texts that the template translates.
   */
  protected readonly figures = {
    labels: this.rows.map(({ country }) => country),
    series: [{ name: injectSay()('POPULARITY'), values: this.rows.map(({ count }) => count) }],
  };
}
