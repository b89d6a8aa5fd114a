const names: Readonly<Record<string, string>> = {
  INPROGRESS: 'inprogress',
  FAILED: 'inprogress',
  COMPLETED: 'completed',
  PASSED: 'completed',
  NOTSTARTED: 'notStarted',
};

/** The tenant's picture for the status of a step; undefined for unknown ones. */
export function changeImage(domainID: number | string, status = ''): string | undefined {
  const name = names[status.replace(/\s/g, '').toUpperCase()];
  return name && `./assets/${domainID}/media/img/learningpath_${name}.svg`;
}
