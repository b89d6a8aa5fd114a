import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for providers' addresses and keys. */
@Service()
export class ApiDetailsService {
  private readonly masters = inject(CommunicationService);

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetAllAPIDetails, domainID);
  }

  GetMode(domainID: number) {
    return this.masters.GetModes(domainID);
  }

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateAPIDetails, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteAPIDetails, record);
  }
}
