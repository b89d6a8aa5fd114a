import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** The services that send communications. */
@Service()
export class ServicesService {
  private readonly masters = inject(CommunicationService);

  getServices() {
    return this.masters.getServices();
  }

  /** Adds, changes or deletes, by the record’s flag. */
  manageServices(record: object) {
    return this.masters.send(Communication.ManageService, record);
  }
}
