import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { readVisitor } from '#core/visitor';
import { dayMinuteText } from '#protocol/dates';
import type { DueDiligenceRow } from './due-diligence-row';
import { exampleRows } from './example-rows';
import type { FormValues, Questionnaire } from './questionnaire';

/** What the lists show of a new request. */
export type NewRequest = Pick<
  DueDiligenceRow,
  'thirdPartyName' | 'country' | 'mulItem' | 'projectNO'
>;

interface Kept {
  /** The session of another user may have ended without a sign-out. */
  readonly owner: string;
  readonly requests: readonly { readonly row: DueDiligenceRow; readonly values: FormValues }[];
  /** By the request's number. */
  readonly answers: Readonly<Record<string, Questionnaire>>;
  /** The number of the request that somebody has opened last. */
  readonly opened: string;
}

/**
 * The requests to look into third parties, for lists, counts and map. No service knows them yet, so
 * these are examples, and what the user files himself: it lies encrypted on his device until he
 * signs out. Once there is a service, only this class changes.
 */
@Service()
export class DueDiligenceRequests {
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  /** All of them, for whoever is signed in now; his own come first, the newest before the others. */
  rows(): readonly DueDiligenceRow[] {
    const examples = exampleRows(readVisitor(this.session).fullName);
    return [...this.kept().requests.map(({ row }) => row), ...examples];
  }

  /** Fails when the device has no room for it. */
  submit(request: NewRequest, values: FormValues): Promise<void> {
    const [date = '', clock = '', half = ''] = dayMinuteText(new Date()).split(' ');
    const reached = { date, time: `${clock} ${half.toLowerCase()}` };
    const numbers = this.rows().map(({ DeligenceNo }) => Number(DeligenceNo));
    const row: DueDiligenceRow = {
      ...request,
      status: '1.3 DD - Created',
      DeligenceNo: String(Math.max(...numbers) + 1),
      completeDateTime: [reached, ...Array.from({ length: 6 }, () => ({ date: '-', time: '-' }))],
      InitiatorName: readVisitor(this.session).fullName,
      date,
      reqType: 'New',
      vendor: 'Vendor',
      productname: '-',
      category: '-',
      reqProduct: '-',
      development: '-',
      stage: 1,
      isOwn: true,
      isToUser: false,
      isExample: false,
    };
    const { requests } = this.kept();
    return this.keep({ requests: [{ row, values }, ...requests] });
  }

  /** What was filed with a request; nothing for examples. */
  valuesOf({ DeligenceNo }: DueDiligenceRow): FormValues | undefined {
    return this.kept().requests.find(({ row }) => row.DeligenceNo === DeligenceNo)?.values;
  }

  answersTo({ DeligenceNo }: DueDiligenceRow): Questionnaire | undefined {
    return this.kept().answers[DeligenceNo];
  }

  /** Takes the place of earlier answers. Fails when the device has no room for them. */
  answer({ DeligenceNo }: DueDiligenceRow, questionnaire: Questionnaire): Promise<void> {
    return this.keep({ answers: { ...this.kept().answers, [DeligenceNo]: questionnaire } });
  }

  /** The request that the page of a completed one shows, since its address doesn't name it. */
  opened(): DueDiligenceRow | undefined {
    const { opened } = this.kept();
    return this.rows().find(({ DeligenceNo }) => DeligenceNo === opened);
  }

  open({ DeligenceNo }: DueDiligenceRow): Promise<void> {
    return this.keep({ opened: DeligenceNo });
  }

  private kept(): Kept {
    const { domainID, id } = readVisitor(this.session);
    const owner = `${domainID}/${id}`;
    const text = this.storage.read('dueDiligence');
    const kept = text ? (JSON.parse(String(text)) as Kept) : undefined;
    return kept?.owner === owner ? kept : { owner, requests: [], answers: {}, opened: '' };
  }

  private keep(changed: Partial<Kept>): Promise<void> {
    const text = JSON.stringify({ ...this.kept(), ...changed });
    return new Promise((resolve) => {
      this.storage.set('dueDiligence', text);
      resolve();
    });
  }
}
