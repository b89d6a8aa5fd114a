import type { FileRule } from '#core/file-rule';

/** Only these endings, as they are written. */
export const sheetRule: FileRule = {
  moduleName: '',
  extensions: ['xlsx', 'xls'],
  otherType: 'You can upload only .xlsx or .xls file templates',
};
