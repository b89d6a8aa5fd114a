import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** The ways that communications go. */
@Service()
export class ModeService {
  private readonly masters = inject(CommunicationService);

  GetModes(domainID: number) {
    return this.masters.GetModes(domainID);
  }

  CreateUpdateMode(record: object) {
    return this.masters.send(Communication.CreateUpdateMode, record);
  }

  /** The record names them all, joined by ",". */
  DeleteMode(record: object) {
    return this.masters.send(Communication.DeleteMode, record);
  }
}
