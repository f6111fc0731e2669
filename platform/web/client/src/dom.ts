type Attributes = Record<string, string | number | boolean | undefined>;

/** Makes an element. Texts are only ever added as texts. */
export function h<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  attributes: Attributes = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) setAttribute(element, name, value);
  element.append(...children);
  return element;
}

export function setAttribute(element: Element, name: string, value: Attributes[string]): void {
  if (value === undefined || value === false || value === "") element.removeAttribute(name);
  else element.setAttribute(name, value === true ? "" : String(value));
}

/**
 * Gives an element the looks of another, in place: a click is lost when what was pressed goes before
 * it is let go. Its listeners stay.
 */
export function makeLike(old: Element, fresh: Element): void {
  for (const name of old.getAttributeNames())
    if (!fresh.hasAttribute(name)) old.removeAttribute(name);
  for (const { name, value } of fresh.attributes)
    if (name === "style") (old as HTMLElement).style.cssText = value;
    else if (old.getAttribute(name) !== value) old.setAttribute(name, value);
  if (old instanceof HTMLInputElement) old.checked = (fresh as HTMLInputElement).checked;
  const kinds = (element: Element) => [...element.childNodes].map((n) => n.nodeName).join();
  if (kinds(old) !== kinds(fresh)) return old.replaceChildren(...fresh.childNodes);
  [...fresh.childNodes].forEach((node, index) => {
    const child = old.childNodes[index]!;
    if (node instanceof Element) makeLike(child as Element, node);
    else if (child.nodeValue !== node.nodeValue) child.nodeValue = node.nodeValue;
  });
}

/** "240" → "240px"; "50%" stays. Anything else is no size. */
export function cssSize(size: string | undefined): string {
  const match = /^(\d+(?:\.\d+)?)(%|px)?$/.exec(size ?? "");
  return match ? match[1] + (match[2] ?? "px") : "";
}

/** Black or white, whichever reads better on the colour "#rrggbb"; on a strong red it is white. */
export function readableOn(color: string): string {
  const channel = (at: number) => {
    const value = parseInt(color.slice(at, at + 2), 16) / 255;
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  };
  const luminance = 0.2126 * channel(1) + 0.7152 * channel(3) + 0.0722 * channel(5);
  return luminance > 0.25 ? "#000000" : "#ffffff";
}

/** Calls `run` once things have been quiet for a while. */
export function debounce(milliseconds: number, run: () => void): () => void {
  let timer = 0;
  return () => {
    clearTimeout(timer);
    timer = window.setTimeout(run, milliseconds);
  };
}
