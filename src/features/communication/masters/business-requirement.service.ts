import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the company's requirements. */
@Service()
export class BusinessRequirementService {
  private readonly masters = inject(CommunicationService);

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetBusinessRequirements, domainID);
  }

  createBussinessreq(record: object) {
    return this.masters.send(Communication.CreateUpdateBusinessRequirements, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteBusinessRequirements, record);
  }
}
