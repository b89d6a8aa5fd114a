import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the modes of communication. */
@Service()
export class ModeService {
  private readonly masters = inject(CommunicationService);

  GetModes(domainID: number) {
    return this.masters.GetModes(domainID);
  }

  CreateUpdateMode(record: object) {
    return this.masters.send(Communication.CreateUpdateMode, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  DeleteMode(record: object) {
    return this.masters.send(Communication.DeleteMode, record);
  }
}
