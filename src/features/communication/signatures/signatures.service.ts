/*
 * Gives the inherited `TextMasters` the endpoints for changing and removing signatures, and reads
 * the signatures of one domain through the inherited `masters`.
 */
import { Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { TextMasters } from '../text-masters';

/** Requests for signatures and their languages. */
@Service()
export class SignaturesService extends TextMasters {
  protected readonly paths = {
    change: Communication.CreateUpdateSignatures,
    remove: Communication.DeleteSignatures,
  };

  GetGridData(domainID: number) {
    return this.masters.GetData(Communication.GetAllSignatures, domainID);
  }
}
