import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Categories of communications. */
@Service()
export class CategoryService {
  private readonly masters = inject(CommunicationService);

  GetData(domainID: number) {
    return this.masters.GetData(Communication.GetCategory, domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateCategory, record);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteCategories, record);
  }
}
