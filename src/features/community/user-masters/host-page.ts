/** A check box of the page around the picker, which may be missing. */
export const hostBox = (id: string) => document.getElementById(id) as HTMLInputElement | null;
export const tickHostBox = (id: string, isTicked = false) => {
  const box = hostBox(id);
  if (box && isTicked) box.checked = true;
};

/** The rows in a reply of the older client's pages; none for any other reply. */
function rowsIn(reply: string): readonly never[] {
  try {
    const { d: rows } = JSON.parse(reply) as { readonly d?: unknown };
    return Array.isArray(rows) ? (rows.filter(Boolean) as never[]) : [];
  } catch {
    return [];
  }
}

/**
 * Requests rows from the older client's pages. Most requests block the browser, since the page
 * around the picker reads the choice directly afterwards.
 */
export function ask(
  path: string,
  body: string,
  take: (rows: readonly never[]) => void,
  waits = true,
): void {
  const request = new XMLHttpRequest();
  request.open('POST', path, !waits);
  request.setRequestHeader('Content-Type', 'application/json; charset=utf-8');
  request.onload = () => {
    if (request.status === 200) take(rowsIn(request.responseText));
  };
  try {
    request.send(body);
  } catch {
    // Without an answer, the blocks stay as they are.
  }
}
