type Looks = Readonly<Record<string, string>>;

/** An element with its attributes; texts inside stay texts. */
export function draw<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  looks: Looks,
  ...inside: readonly (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(looks)) element.setAttribute(name, value);
  element.append(...inside);
  return element;
}
