/** What somebody has typed, without the blanks around it. What is stored goes back as it came. */
export function typedText(typed: string, stored: string | undefined): string {
  return typed === stored ? typed : typed.trim();
}
