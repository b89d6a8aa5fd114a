import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for events and their modules. */
@Service()
export class GenEventsService {
  private readonly masters = inject(CommunicationService);

  GetGridData(domainID: number) {
    return this.masters.GetGenEvents(domainID);
  }

  GetModuleData() {
    return this.masters.GetGenModules();
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateGenEvents, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  DeleteGenEvents(record: object) {
    return this.masters.send(Communication.DeleteGenEvents, record);
  }
}
