/*
 * Asks for a name in a dialog and posts a report's request to the server as a filter of that name.
 * The request is converted once, when the component starts, so a host has to create it anew to
 * save other filters. A save ends in one of three texts: the server's word on a taken name, a
 * fault, or success. The dialog stays open after each of them and leaves closing to its host.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { failureText, isUnanswered } from '#core/refusal';
import { textOf } from '#data/reports/report-fields';
import { ReportService } from '#data/reports/report.service';
import { newFilter } from '#data/reports/saved-answers';
import { replyText } from '#protocol/reply-text';
import type { ReportRequest, UserFilter, UserFilterField } from '#protocol/reports/paths';
import { isRefused } from '#protocol/says-no';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { FormRow } from '../form-row/form-row';

/** Members of a request that aren't filters of their own. */
const about = ['searchby', 'searchvalue', 'domainid', 'reportname'];

/** Saves a report's filters under a name. It keeps those that it was opened with. */
@Component({
  selector: 'app-savefilter',
  template: `
    @if (saveFilterLoad()) {
      <app-dialog-frame
        button="SAVE"
        id="saveFilter"
        title="SAVE_FILTER"
        [busy]="isSaving()"
        [fault]="fault()"
        (acted)="saveFilter()"
        (closed)="rtnCloseModal.emit()"
      >
        <app-form-row for="filter-name" label="FILTER_NAME">
          <input
            #words
            class="ant-input"
            id="filter-name"
            [value]="name()"
            (input)="rename(words.value)"
          />
        </app-form-row>
        <p class="late" role="alert">{{ userFilter() }}</p>
        <p role="status">{{ done() | translate }}</p>
      </app-dialog-frame>
    }
  `,
  imports: [DialogFrame, FormRow, TranslatePipe],
})
export class SaveFilterComponent extends BaseComponent implements OnInit {
  private readonly reportService = inject(ReportService);

  /** The report's request. */
  readonly data = input<ReportRequest>({});
  readonly saveFilterLoad = input(false);
  readonly rtnCloseModal = output();

  /**
   * The shared newFilter stands here until ngOnInit; it is only ever spread into new objects, not
   * written to.
   */
  private filterObjectValue: UserFilter = newFilter;
  protected readonly name = signal('');
  protected readonly isSaving = signal(false);
  /** What the server says of a name that is taken. */
  protected readonly userFilter = signal('');
  protected readonly done = signal('');
  protected readonly fault = signal('');

  /**
   * Inputs aren't bound yet while fields are initialised, so `data` is read here.
   */
  ngOnInit(): void {
    this.filterObjectValue = savedFilter(this.data());
  }

  /**
   * What was said belongs to the former name, so a new one clears all three texts.
   */
  protected rename(name: string): void {
    this.name.set(name);
    for (const said of [this.userFilter, this.done, this.fault]) said.set('');
  }

  protected async saveFilter(): Promise<void> {
    // Keeps the name and only clears the texts, so an earlier success can't stand beside a new
    // fault.
    this.rename(this.name());
    this.isSaving.set(true);
    // Read before the request: someone offline at the start can't have reached the server, even if
    // the connection is back by the time it fails.
    const wasOnline = navigator.onLine;
    try {
      const filter = { ...this.filterObjectValue, userFilterName: this.name() };
      const reply = await firstValueFrom(this.reportService.postUserFilter(filter));
      const response = replyText(reply, 'response');
      // Ignores case and spaces, so "User Filter Name Already Exists" matches. It is tested before
      // isRefused so that the user reads the server's own text and not the general one.
      const isTaken = response.toLowerCase().replace(/\s/g, '') === 'userfilternamealreadyexists';
      if (isTaken) this.userFilter.set(response);
      else if (isRefused(reply)) this.fault.set('SOMETHING_WENT_WRONG');
      else this.done.set('FILTER_SAVED');
    } catch (error) {
      // A 504 while online ends here as perhaps saved; a 500 gets the text for a failure.
      const isLost = wasOnline && isUnanswered(error);
      this.fault.set(isLost ? 'MAY_HAVE_WORKED' : failureText(error, undefined, wasOnline));
      this._base._globalErrorHandler.logError(error, 'report', 'SaveFilterComponent', 'saveFilter');
    } finally {
      this.isSaving.set(false);
    }
  }
}

/** One entry for all that describes users, and one for each other member. */
function savedFilter(data: ReportRequest): UserFilter {
  const entry = (filedName: string, filedValue: unknown): UserFilterField => ({
    filedId: 0,
    filedName,
    filedValue,
    filedFlag: true,
    isMasterData: true,
  });
  // Compared in lower case: SearchBy, SearchValue, DomainID and ReportName drop out, while
  // MasterDataIDs stays.
  const others = Object.entries(data).filter(([key]) => !about.includes(key.toLowerCase()));
  // SearchBy "LastName,Active" with SearchValue "li%~#All" becomes one entry with that name and
  // value, and MasterDataIDs "7,9" a second. The first entry is there even for an empty request.
  return {
    ...newFilter,
    domainID: data['DomainID'] as UserFilter['domainID'],
    reportName: textOf(data['ReportName']),
    userFilterFiled: [
      entry(textOf(data['SearchBy']), textOf(data['SearchValue'])),
      ...others.map(([key, value]) => entry(key, value)),
    ],
  };
}
