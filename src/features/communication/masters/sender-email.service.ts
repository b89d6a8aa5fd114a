import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the addresses from which mails are sent. */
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

  /** Deletes entries, whose codes the record joins by ",". */
  deleteSenderEmail(record: object) {
    return this.masters.send(Communication.DeleteSenderEmails, record);
  }
}
