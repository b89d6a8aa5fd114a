/** Whether the focus leaves the element that listens, not only one of several controls in it. */
export function isLeft({ currentTarget, relatedTarget }: FocusEvent): boolean {
  return !(currentTarget as Element).contains(relatedTarget as Element | null);
}
