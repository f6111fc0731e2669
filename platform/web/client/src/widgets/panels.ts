import { debounce, h, setAttribute } from "../dom";
import { iconIfAny } from "../icons";
import type { Details, State } from "../protocol";
import { View, type Context } from "../view";

const layouts = ["column", "row", "border", "form"];
const regions = ["center", "north", "south", "west", "east"] as const;

/** Holds other views. */
export class PanelView extends View {
  readonly element: HTMLElement = h("section");
  protected readonly body = h("div", { class: "panel-body" });
  protected children: View[] = [];
  private readonly title = h("h2", { class: "panel-title" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.classList.add("panel");
    this.element.append(this.title, this.body);
    const report = debounce(100, () => this.send("scroll", { position: this.body.scrollTop }));
    if (state.scrollable) this.body.addEventListener("scroll", report);
  }

  override start(): void {
    super.start();
    if (this.state.scrollable || this.state.resizable || this.state.kind === "page")
      this.reportSize(this.body);
  }

  override free(): void {
    super.free();
    for (const child of this.children) child.free();
  }

  override act(action: string, details: Details): void {
    if (action === "scroll") this.body.scrollTop = Number(details.position);
    else super.act(action, details);
  }

  protected draw(changes: Partial<State>): void {
    const { state, element, body } = this;
    this.title.replaceChildren(...iconIfAny(state.icon), state.caption ?? "");
    this.title.hidden = !state.caption;
    element.classList.toggle("compact", !!state.compact);
    element.classList.toggle("framed", !!state.framed);
    setAttribute(element, "data-bar", state.bar && regions[state.region ?? 0]);
    body.classList.toggle("padded", !!state.padded);
    body.classList.toggle("scrollable", !!state.scrollable);
    body.classList.toggle("centered", !!state.centered);
    body.classList.add(`layout-${layouts[state.layout as number]}`);
    body.inert = !!state.disabled;
    if (changes.children) this.drawChildren(changes.children);
    if (state.caption) for (const child of this.children) child.nameAfter(state.caption);
  }

  /** Views that are described again stay where they are, with what users do in them. */
  private drawChildren(states: State[]): void {
    const old = this.children;
    const known = new Map(old.map((child) => [child.state.id, child]));
    this.children = states.map((state) => {
      const child = known.get(state.id);
      if (!child) return this.context.create(state);
      known.delete(state.id);
      child.merge(state);
      return child;
    });
    for (const child of known.values()) child.free();
    const isSame =
      old.length === states.length && old.every((child, index) => child === this.children[index]);
    if (isSame && old.length > 0) return;
    if (this.state.layout === 2) this.dock();
    else this.place();
  }

  protected place(): void {
    this.body.replaceChildren(...this.children.map((child) => child.element));
  }

  /** Each child cuts its side off from what those before it have left. */
  private dock(): void {
    let rest: HTMLElement = this.body;
    rest.replaceChildren();
    for (const child of this.children) {
      const region = regions[child.state.region ?? 0];
      if (region === "center") continue;
      const isUpright = region === "north" || region === "south";
      const comesFirst = region === "north" || region === "west";
      const next = h("div", { class: "rest" });
      const bar = child.state.resizable ? [splitter(child, isUpright, comesFirst)] : [];
      rest.classList.add(isUpright ? "upright" : "level");
      const parts = [child.element, ...bar, next];
      rest.append(...(comesFirst ? parts : parts.reverse()));
      rest = next;
    }
    rest.classList.add("upright");
    for (const child of this.children)
      if (!child.state.region) {
        child.element.classList.add("center");
        rest.append(child.element);
        const { minHeight } = child.element.style;
        if (minHeight && rest !== this.body) rest.style.minHeight = minHeight;
      }
  }
}

/** A bar that users drag to make the view beside it larger or smaller. */
function splitter(view: View, isUpright: boolean, comesFirst: boolean): HTMLElement {
  const bar = h("div", {
    class: `splitter ${isUpright ? "splitter-upright" : "splitter-level"}`,
    role: "separator",
    tabindex: 0,
    "aria-orientation": isUpright ? "horizontal" : "vertical",
  });
  const { element } = view;
  element.style.flexShrink = "1"; // the centre keeps its least height
  view.splitter = bar;
  bar.hidden = !!view.state.hidden;
  const size = () => (isUpright ? element.offsetHeight : element.offsetWidth);
  const property = isUpright ? "height" : "width";
  const room = () => bar.parentElement?.[isUpright ? "clientHeight" : "clientWidth"] ?? 0;
  new ResizeObserver(() => {
    if (room() > 0) bar.setAttribute("aria-valuenow", String(Math.round((100 * size()) / room())));
  }).observe(element);
  const resize = (pixels: number) => {
    view.state[property] = String(Math.round(Math.max(40, Math.min(pixels, room() - 60))));
    element.style[property] = `${view.state[property]}px`;
  };
  const tell = () => view.tellSplit(property);
  bar.addEventListener("pointerdown", (event) => {
    bar.setPointerCapture(event.pointerId);
    const start = isUpright ? event.clientY : event.clientX;
    const before = size();
    let hasMoved = false; // a mere touch leaves the size that was chosen
    const move = (to: PointerEvent) => {
      const way = (isUpright ? to.clientY : to.clientX) - start;
      hasMoved ||= way !== 0;
      if (hasMoved) resize(before + (comesFirst ? way : -way));
    };
    bar.addEventListener("pointermove", move);
    bar.addEventListener(
      "lostpointercapture",
      () => {
        bar.removeEventListener("pointermove", move);
        if (hasMoved) tell();
      },
      { once: true },
    );
  });
  bar.addEventListener("keydown", (event) => {
    const ways: Record<string, number> = {
      ArrowUp: -1,
      ArrowLeft: -1,
      ArrowDown: 1,
      ArrowRight: 1,
    };
    const way = ways[event.key];
    if (!way) return;
    event.preventDefault();
    resize(size() + 20 * (comesFirst ? way : -way));
    tell();
  });
  return bar;
}

export class TabsView extends PanelView {
  private readonly bar = h("div", { class: "tab-bar", role: "tablist" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.classList.add("tabs");
    this.element.prepend(this.bar);
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    this.showActive();
  }

  private showActive(): void {
    const active = (this.state.active as number) ?? 0;
    const tabs = this.children.map((child, index) => {
      const isActive = index === active;
      child.element.classList.toggle("behind", !isActive);
      const tab = h(
        "button",
        { class: "tab", role: "tab", type: "button", "aria-selected": String(isActive) },
        child.state.caption ?? "",
      );
      tab.hidden = !!child.state.hidden;
      tab.addEventListener("click", () => {
        this.state.active = index;
        this.showActive();
        this.emit("change", { active: index });
      });
      return tab;
    });
    this.bar.replaceChildren(...tabs);
  }
}
