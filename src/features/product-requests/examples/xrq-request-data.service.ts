import { Service } from '@angular/core';
import type { StageBox } from '../stage-list/stage-list';
import { sampleBoxes, type SampleRequest, sampleRequests } from './sample-requests';

const inStages = (...stages: readonly number[]) =>
  sampleRequests.filter(({ stage }) => stages.includes(stage));
const boxesOf = (...stages: readonly number[]) =>
  sampleBoxes.filter(({ stage }) => stages.includes(stage));

const requests: Readonly<Partial<Record<string, readonly SampleRequest[]>>> = {
  PGM: inStages(1, 2),
  CM: inStages(2, 3),
  HCM: inStages(2),
};

/** Examples of requests for each role. */
@Service()
export class XrqRequestDataService {
  getRequestData(userType: string, designation: string): readonly SampleRequest[] {
    if (userType === 'CMS') return requests[designation] ?? [];
    return userType === 'XRQ' ? sampleRequests : inStages(3);
  }

  /** The requests in the chosen stages. If none or all are chosen, all requests show. */
  basicFilters(
    userType: string,
    designation: string,
    showFilters: ReadonlySet<number>,
  ): readonly SampleRequest[] {
    const rows = this.getRequestData(userType, designation);
    const isAll = !showFilters.size || sampleBoxes.every(({ stage }) => showFilters.has(stage));
    return isAll ? rows : rows.filter(({ stage }) => showFilters.has(stage));
  }

  /** The statuses that requests can have in this role. */
  getStatusFilter(userType: string, designation: string): readonly string[] {
    const isInside = userType === 'CMS' || userType === 'XRQ';
    const isPGM = userType === 'CMS' && designation.toUpperCase() === 'PGM';
    const rows = isPGM ? inStages(1, 2) : isInside ? sampleRequests : inStages(3);
    return rows.map(({ status }) => status);
  }

  /** The boxes with stages for this role. */
  getFilters(userType: string, designation: string): readonly StageBox[] {
    if (userType === 'XRQ') return sampleBoxes;
    if (userType !== 'CMS') return boxesOf(4);
    return designation.toUpperCase() === 'PGM' ? boxesOf(1, 2) : boxesOf(2, 4);
  }
}
