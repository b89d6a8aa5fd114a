/*
 * Shows one bar chart beside the company's head and follows its figures to where they end up: the
 * table in the page, the printed document, and the message that phones get instead. The last test
 * leaves components aside and calls worldMap directly, to see which countries take the colour for
 * data. Spies on the window and on the canvas prototype are shared by the whole file, so the tests
 * that set them restore them at their end.
 */
import { Component, viewChild } from '@angular/core';
import { ModalService } from '#core/modal.service';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { CompanyHead } from '../print/company-head';
import { ReportOutput } from '../print/report-output';
import { AppChart } from './app-chart';
import { worldMap } from './world-map';

@Component({
  template: `
    <app-company-head />
    <app-chart title="Paths" [figures]="figures" />
  `,
  imports: [AppChart, CompanyHead],
})
class PathsComponent {
  /**
   * Lets a test hand the chart component itself to saveChart, which takes it rather than an
   * element.
   */
  readonly chart = viewChild.required(AppChart);
  readonly figures = {
    labels: ['Started', 'Completed'],
    series: [
      { name: 'Own', values: [3, 0] },
      { name: 'All', values: [40, 12] },
    ],
  };
}

it('has its figures in a table, too', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.show(PathsComponent);
  // The cells of a row include both th and td, so the series' names and the labels are compared
  // along with the figures.
  const rows = [...client.element().querySelectorAll('tr')].map((row) =>
    [...row.cells].map((cell) => cell.textContent.trim()),
  );
  expect(rows).toEqual([
    ['', 'Own', 'All'],
    ['Started', '3', '40'],
    ['Completed', '0', '12'],
  ]);
});

// The promise of printElement is held back at first: print must not run before the style sheets
// have reported their load. The title holds "&" and "<" to prove that it arrives as text and not
// as markup.
it('prints charts as pictures and names as text, below the company’s head', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.show(PathsComponent);
  const page = document.implementation.createHTMLDocument();
  // Resolves at once, so that nothing which waits for a picture to be decoded can hold up the
  // test.
  HTMLImageElement.prototype.decode = () => Promise.resolve();
  const print = vi.fn();
  const opened = { document: page, print, addEventListener: vi.fn() } as unknown as Window;
  const open = vi.spyOn(window, 'open').mockReturnValue(opened);
  const address = 'data:image/png;base64,AAAA';
  // With a fixed result from toDataURL, the src of the printed picture can be compared exactly.
  const draw = vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue(address);
  const style = 'http://127.0.0.1/assets/1/CSS/custom/style.css';
  const done = client.get(ReportOutput).printElement('R&D <b>', client.element(), style);
  // Looked up without an await in between, so printElement has to put the link into the page
  // before it first waits.
  const sheet = page.querySelector(`link[href="${style}"]`);
  expect(print).not.toHaveBeenCalled();
  // A document from createHTMLDocument has no window and fetches no style sheets, so their load
  // events have to be sent by hand.
  for (const link of page.querySelectorAll('link')) link.dispatchEvent(new Event('load'));
  await done;
  expect(sheet).toBeTruthy();
  expect(print).toHaveBeenCalled();
  expect(page.title).toBe('R&D <b>');
  expect(page.querySelector<HTMLImageElement>('app-chart img')?.src).toBe(address);
  expect(page.querySelector('canvas')).toBeNull();
  expect(page.querySelector('app-company-head')?.textContent).toContain('@');
  open.mockRestore();
  draw.mockRestore();
});

it('sends phones to the web portal', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  const host = await client.show(PathsComponent);
  client.get(ModalService).close(); // what phones say first
  const open = vi.spyOn(window, 'open');
  await client.get(ReportOutput).saveChart(host.chart(), 'Paths', 'pdf', 'B4');
  await client.get(ReportOutput).printElement('Paths', client.element(), '');
  expect(open).not.toHaveBeenCalled();
  expect(client.get(ModalService).latest()?.text).toContain('visit web portal');
  open.mockRestore();
});

// "united states" is matched in spite of its small letters and its 0, while "Atlantis" is not in
// the atlas and so adds no label.
it('colours a country whose value is 0, and none without a value', () => {
  const { data } = worldMap(
    new Map([
      ['united states', 0],
      ['France', 4],
      ['Atlantis', 9],
    ]),
    'red',
    'grey',
  );
  // Labels and colours are parallel lists, so the place of a label gives its country's colour.
  const colours = data.datasets[0]?.backgroundColor as string[];
  const coloured = data.labels?.filter((_, index) => colours[index] === 'red');
  expect(coloured?.sort()).toEqual(['France', 'United States']);
});
