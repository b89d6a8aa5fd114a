import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Signatures, and the languages that they are written in. */
@Service()
export class SignaturesService {
  private readonly masters = inject(CommunicationService);

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  /** Of tenant 0 those of signatures for all. */
  GetLanguage(domainID: number) {
    return this.masters.GetLanguage(domainID);
  }

  /** One language's text. */
  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateSignatures, record);
  }

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetAllSignatures, domainID);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteSignatures, record);
  }
}
