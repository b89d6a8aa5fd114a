import { inject } from '@angular/core';
import { Build } from '#core/build';

/** The same for every tenant. */
export const injectMappingTemplate = () =>
  `${inject(Build).sheetTemplateHost}Download/LNARoleTrainingMapping.xlsx`;
