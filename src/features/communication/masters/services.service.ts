import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the services that send communications. */
@Service()
export class ServicesService {
  private readonly masters = inject(CommunicationService);

  getServices() {
    return this.masters.getServices();
  }

  /** Saves or deletes a service, as the record's flag says. */
  manageServices(record: object) {
    return this.masters.send(Communication.ManageService, record);
  }
}
