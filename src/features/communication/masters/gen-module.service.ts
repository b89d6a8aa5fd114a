import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Modules, and what they can be bought under. */
@Service()
export class GenModuleService {
  private readonly masters = inject(CommunicationService);

  GetGridData() {
    return this.masters.GetGenModules();
  }

  GetModule() {
    return this.masters.GetModule();
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateModule, record);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteModule, record);
  }
}
