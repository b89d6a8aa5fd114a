type Looks = Readonly<Record<string, string>>;

/** Makes an element with attributes. Texts in it are never read as HTML. */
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
