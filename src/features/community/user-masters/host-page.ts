/** Check boxes of the host's page, which may lack them. */
export const hostBox = (id: string) => document.getElementById(id) as HTMLInputElement | null;
export const tickHostBox = (id: string, isTicked = false) => {
  const box = hostBox(id);
  if (box && isTicked) box.checked = true;
};

/** Takes the rows of an older page. Hosts read the choice right after, so most requests block. */
export function ask<Row>(
  path: string,
  body: string,
  take: (rows: readonly Row[]) => void,
  waits = true,
) {
  const request = new XMLHttpRequest();
  request.open('POST', path, !waits);
  request.setRequestHeader('Content-Type', 'application/json; charset=utf-8');
  request.onload = () => {
    if (request.status !== 200) return;
    const { d: rows } = JSON.parse(request.responseText) as { d?: readonly Row[] | null };
    if (Array.isArray(rows)) take(rows as readonly Row[]);
  };
  try {
    request.send(body);
  } catch {
    // Nobody answers: the blocks stay as they are.
  }
}
