import { Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { TextMasters } from '../text-masters';

/** Keys in texts, and the languages in which they have values. */
@Service()
export class TemplateKeysService extends TextMasters {
  protected readonly paths = {
    change: Communication.CreateUpdateTemplateKeys,
    remove: Communication.DeleteTemplateKeys,
  };

  /** The list of the keys’ own page has their values too. */
  GetGridData(domainID: number, isList = false) {
    return this.masters.GetTemplateKeys(domainID, isList);
  }
}
