/** Check boxes of the host's page, which may lack them. */
export const hostBox = (id: string) => document.getElementById(id) as HTMLInputElement | null;
export const tickHostBox = (id: string, isTicked = false) => {
  const box = hostBox(id);
  if (box && isTicked) box.checked = true;
};

/** The rows in an older page's reply; nothing when it says something else. */
function rowsIn(reply: string): readonly never[] {
  try {
    const { d: rows } = JSON.parse(reply) as { readonly d?: unknown };
    return Array.isArray(rows) ? (rows.filter(Boolean) as never[]) : [];
  } catch {
    return [];
  }
}

/** Takes the rows of an older page. Hosts read the choice right after, so most requests block. */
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
    // Nobody answers: the blocks stay as they are.
  }
}
