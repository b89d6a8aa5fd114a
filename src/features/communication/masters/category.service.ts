import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for the categories of communications. */
@Service()
export class CategoryService {
  private readonly masters = inject(CommunicationService);

  GetData(domainID: number) {
    return this.masters.GetData(Communication.GetCategory, domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateCategory, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteCategories, record);
  }
}
