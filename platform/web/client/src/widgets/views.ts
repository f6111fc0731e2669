import { h, setAttribute } from "../dom";
import { iconIfAny } from "../icons";
import type { State } from "../protocol";
import { text } from "../texts";
import { View, type Context } from "../view";

export class ImageView extends View {
  readonly element: HTMLElement = h("div", { class: "image" });
  private readonly image = h("img", { draggable: "false" });
  private readonly emptyText = h("span", { class: "empty-text" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.append(this.image, this.emptyText);
    this.image.addEventListener("click", () => this.emit("click"));
    this.reportSize(this.element);
  }

  protected draw(_changes: Partial<State>): void {
    const { address, description, emptyText, fitWidth } = this.state;
    this.element.classList.toggle("fit-width", !!fitWidth);
    this.image.alt = description ?? "";
    this.image.hidden = !address;
    this.emptyText.hidden = !!address;
    this.emptyText.replaceChildren(...iconIfAny(this.state.icon), emptyText ?? "");
    setAttribute(this.image, "src", address);
  }
}

export class DocumentView extends View {
  readonly element: HTMLElement = h("div", { class: "document" });
  private shown?: string;

  protected draw(_changes: Partial<State>): void {
    const address = (this.state.address as string) ?? "";
    if (address === this.shown) return;
    this.shown = address;
    if (!address)
      return this.element.replaceChildren(
        h("span", { class: "empty-text" }, ...iconIfAny("document")),
      );
    const canShow = navigator.pdfViewerEnabled !== false;
    this.element.replaceChildren(
      canShow
        ? h("iframe", { src: `${address}#navpanes=0&view=FitH`, title: text("openDocument") })
        : h(
            "a",
            { class: "button primary", href: address, target: "_blank" },
            text("openDocument"),
          ),
    );
  }
}

export class PicturesView extends View {
  readonly element: HTMLElement = h("div", { class: "pictures", role: "listbox", tabindex: 0 });

  constructor(state: State, context: Context) {
    super(state, context);
    this.reportSize(this.element);
  }

  protected draw(changes: Partial<State>): void {
    if (changes.items || changes.pictureWidth || changes.pictureHeight) this.drawItems();
    [...this.element.children].forEach((child, index) =>
      child.setAttribute("aria-selected", String(index === this.state.current)),
    );
    if ("current" in changes)
      this.element.children[this.state.current as number]?.scrollIntoView({ block: "nearest" });
  }

  private drawItems(): void {
    const { items = [], pictureWidth = 225, pictureHeight = 180 } = this.state;
    this.element.replaceChildren(
      ...(items as { address: string; caption: string }[]).map(({ address, caption }, index) => {
        const image = h("img", {
          src: address,
          width: pictureWidth,
          height: pictureHeight,
          loading: "lazy",
          draggable: "false",
        });
        image.alt = caption; // also an empty one: the picture has no name
        const item = h("figure", { role: "option", class: "picture" }, image);
        if (caption) item.append(h("figcaption", {}, caption));
        item.addEventListener("click", () => {
          this.apply({ current: index });
          this.emit("click", { index });
        });
        return item;
      }),
    );
  }
}

interface Node {
  caption: string;
  tag: number;
  nodes: Node[];
  icon: string;
  note: string;
}

export class TreeView extends View {
  readonly element: HTMLElement = h("div", { class: "tree", role: "tree" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.addEventListener("keydown", (event) => this.walk(event));
  }

  protected draw(changes: Partial<State>): void {
    if (changes.nodes) this.element.replaceChildren(this.list(changes.nodes as Node[], 1));
    for (const item of this.items()) {
      const isSelected = Number(item.dataset.tag) === this.state.selected;
      item.setAttribute("aria-selected", String(isSelected));
      item.tabIndex = isSelected ? 0 : -1;
    }
    const items = this.items();
    if (items.length > 0 && !items.some((item) => item.tabIndex === 0)) items[0]!.tabIndex = 0;
  }

  private items(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>(".node")];
  }

  private list(nodes: Node[], level: number): HTMLElement {
    const items = nodes.flatMap((node) => {
      const item = h(
        "div",
        { class: "node", role: "treeitem", "aria-level": level, "data-tag": String(node.tag) },
        ...iconIfAny(node.icon),
        node.caption,
        h("span", { class: "node-note" }, node.note),
      );
      item.addEventListener("click", () => this.select(node.tag));
      return node.nodes.length > 0 ? [item, this.list(node.nodes, level + 1)] : [item];
    });
    return h("div", { class: "nodes", role: "group" }, ...items);
  }

  private select(tag: number): void {
    if (tag === this.state.selected) return;
    this.apply({ selected: tag });
    this.emit("select", { tag });
  }

  private walk(event: KeyboardEvent): void {
    const way = event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : 0;
    if (way === 0) return;
    event.preventDefault();
    const items = this.items();
    const next = items[items.indexOf(document.activeElement as HTMLElement) + way];
    next?.focus();
    if (next) this.select(Number(next.dataset.tag));
  }
}
