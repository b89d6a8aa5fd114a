import { Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { TextMasters } from '../text-masters';

/** Requests for keys and their languages. */
@Service()
export class TemplateKeysService extends TextMasters {
  protected readonly paths = {
    change: Communication.CreateUpdateTemplateKeys,
    remove: Communication.DeleteTemplateKeys,
  };

  /** The keys; with `isList` also their values, for their own page. */
  GetGridData(domainID: number, isList = false) {
    return this.masters.GetTemplateKeys(domainID, isList);
  }
}
