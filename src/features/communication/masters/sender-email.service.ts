import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** The mailboxes that communications come from. */
@Service()
export class SenderEmailService {
  private readonly masters = inject(CommunicationService);

  getEmails(domainID: number) {
    return this.masters.GetData(Communication.GetSenderEmails, domainID);
  }

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  createEmails(record: object) {
    return this.masters.send(Communication.CreateUpdateSenderEmail, record);
  }

  /** The record names them all, joined by ",". */
  deleteSenderEmail(record: object) {
    return this.masters.send(Communication.DeleteSenderEmails, record);
  }
}
