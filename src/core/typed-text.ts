/**
 * The text of a field without the blanks around it. An unchanged one goes back as it was stored.
 */
export function typedText(typed: string, stored: string | undefined): string {
  return typed === stored ? typed : typed.trim();
}
