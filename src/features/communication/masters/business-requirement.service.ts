import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** What the company wants of its communications. */
@Service()
export class BusinessRequirementService {
  private readonly masters = inject(CommunicationService);

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetBusinessRequirements, domainID);
  }

  createBussinessreq(record: object) {
    return this.masters.send(Communication.CreateUpdateBusinessRequirements, record);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteBusinessRequirements, record);
  }
}
