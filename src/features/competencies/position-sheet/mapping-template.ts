import { inject } from '@angular/core';
import { Build } from '#core/build';

/** The address of the template for the import, which is the same for all tenants. */
export const injectMappingTemplate = () =>
  `${inject(Build).sheetTemplateHost}Download/LNARoleTrainingMapping.xlsx`;
