import { Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { TextMasters } from '../text-masters';

/** Signatures, and the languages that they are written in. */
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
