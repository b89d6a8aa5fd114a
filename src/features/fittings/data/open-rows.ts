import { inject } from '@angular/core';
import { defer } from 'rxjs';
import type { Loaded } from '#core/load';
import { openPage } from '#core/open-page';
import type { FlatDataRow } from './bom-cal-helper';
import { BomCalService } from './bom-cal.service';

/**
 * Loads the rows of a calculator, and again when another one shows. Failures are logged under
 * `name`.
 */
export function openRows(
  name: string,
  calculator: () => { readonly code: string; readonly columns: readonly string[] },
): Loaded<readonly FlatDataRow[]> {
  const calculators = inject(BomCalService);
  const page = openPage(name);
  return page.load(
    'getFlatData',
    () => {
      const { code, columns } = calculator();
      return defer(() => calculators.rowsOf(page.visitor.domainID, code, columns));
    },
    [],
  );
}
