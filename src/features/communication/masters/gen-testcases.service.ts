import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** How communications are tried out. */
@Service()
export class GenTestcasesService {
  private readonly masters = inject(CommunicationService);

  getTestcases(domainID: number) {
    return this.masters.GetData(Communication.GetTestCases, domainID);
  }

  createTestcases(record: object) {
    return this.masters.send(Communication.CreateUpdateTestCases, record);
  }

  /** The record names them all, joined by ",". */
  deleteTest(record: object) {
    return this.masters.send(Communication.DeleteTestCases, record);
  }
}
