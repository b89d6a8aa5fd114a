import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for test cases of communications. */
@Service()
export class GenTestcasesService {
  private readonly masters = inject(CommunicationService);

  getTestcases(domainID: number) {
    return this.masters.GetData(Communication.GetTestCases, domainID);
  }

  createTestcases(record: object) {
    return this.masters.send(Communication.CreateUpdateTestCases, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  deleteTest(record: object) {
    return this.masters.send(Communication.DeleteTestCases, record);
  }
}
