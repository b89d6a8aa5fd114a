/*
 * Imports venues from a workbook. `take` reads the sheets, checks each with `venuesIn`, sends the
 * venues of those without a fault, and gathers faults, refusals and the number stored into one
 * result. A fault leaves out its whole sheet, while a refusal by the server costs only that row.
 * The requests run side by side, so they may be answered in any order.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { ImportPage } from '#ui/sheet-import/import-page';
import {
  type ImportStep,
  type Progress,
  refused,
  rowFailure,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { readFilledSheets } from '#ui/sheets/read-sheets';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { type NumberedVenue, venuesIn } from './venue-sheet';

/**
 * The server's exact words for success. Any other reply counts as a refusal.
 */
const added = 'Venue added successfully!!';

/** The page that imports venues. Each row is sent separately, so some may be refused. */
@Component({
  selector: 'app-venueuploadexcel',
  template: `
    <app-import-page
      heading="VENUE_IMPORT"
      about="VENUE_IMPORT_TEXT"
      noFile="You did not select xlsx file."
      template="//Download/ImportVenueDetails.xlsx"
      [page]="page"
      [steps]="steps"
    />
  `,
  imports: [ImportPage],
})
export class VenueImportComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(AddModifyTrainingService);

  protected readonly page = openPage('uploadexcel');
  protected readonly steps: readonly ImportStep[] = [
    {
      name: 'uploadExcelFile',
      button: 'ADD_VENUES',
      run: (file, progress) => this.take(file, progress),
    },
  ];

  /** Imports the sheets of a workbook. One with a fault is left out. */
  private async take(file: File, progress: Progress): Promise<StepResult> {
    const sheets = (await readFilledSheets(file)).map(({ name, rows }) => ({
      name,
      ...venuesIn(rows),
    }));
    // A sheet without a fault adds nothing here; one with a fault adds a line. If `row` is
    // missing, the fault's text lists the row numbers itself. A fault in a single row also opens a
    // dialog, which isn't waited for.
    const faults = sheets.flatMap(({ name, ...sheet }) => {
      if (sheet.fault === undefined) return [];
      const { fault, row } = sheet;
      if (row === undefined) return this.say('IN_SHEET', { name, text: fault });
      const text = this.inRow(name, row, fault);
      void this._base._modalService.error(text);
      return text;
    });
    // Each venue keeps the name of its sheet, which a refusal has to mention.
    const venues = sheets.flatMap(({ name, venues: found = [] }) =>
      found.map((venue) => ({ name, venue })),
    );
    let done = 0;
    const refusals = await Promise.all(
      venues.map(async ({ name, venue }) => {
        // `send` returns failures as text, so one failed row doesn't make `Promise.all` give up on
        // the others. Progress counts answers, not positions: three venues report 1, 2 and 3 of 3,
        // whichever is answered first.
        const refusal = await this.send(venue);
        progress(++done, venues.length);
        return refusal === undefined ? [] : this.inRow(name, venue.row, refusal);
      }),
    );
    const told = [...faults, ...refusals.flat()];
    // A stored venue left an empty array and a refused one a string. With three venues and the
    // second refused, the list is [], text, [] and the count is 2.
    const count = refusals.filter((one) => typeof one !== 'string').length;
    const stored = count ? [{ text: this.say('VENUES_ADDED', { count }) }] : [];
    return { isPassed: !told.length, lines: [...refused(told).lines, ...stored] };
  }

  /** Saves a venue. Resolves with the reason if the server refuses it, else undefined. */
  private async send({ venue }: NumberedVenue): Promise<string | undefined> {
    const record = { ...venue, domainID: this.page.visitor.domainID };
    // Noted before the request, as the connection may have changed by the time that an error
    // arrives.
    const wasOnline = navigator.onLine;
    try {
      const response = replyText(
        await firstValueFrom(this.service.postXlsxDataa(record)),
        'response',
      );
      // An empty reply gives no reason, so general words take its place.
      return response === added ? undefined : response || this.say('SOMETHING_WENT_WRONG');
    } catch (error) {
      this.page.report(error, 'post');
      return this.say(rowFailure(error, wasOnline));
    }
  }

  private inRow(name: string, row: number, text: string): string {
    return this.say('IN_SHEET_ROW', { name, row, text });
  }
}
