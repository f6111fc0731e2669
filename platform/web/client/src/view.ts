import type { Details, State } from "./protocol";
import { cssSize, debounce, readableOn, setAttribute } from "./dom";

/** What views need of the page around them. */
export interface Context {
  send(message: Details): void;
  /** Remembers a field whose text the server doesn't know yet. */
  noteEdit(commit: () => void): void;
  /** Sends what stands in such a field. */
  flush(): void;
  uploadAddress: string;
  maxUpload: number;
  notice(text: string, action?: { caption: string; run: () => void }): void;
  ask(text: string): Promise<boolean>;
  create(state: State): View;
  forget(id: number): void;
  /** Tells the worker of a scan without an answer. */
  missScan(): void;
  /** Whether the element stands on the page that users can work with now. */
  isActive(element: Element): boolean;
}

/** Draws one widget. */
export abstract class View {
  readonly state: State;
  abstract readonly element: HTMLElement;
  /** What the colour of the widget is painted on. */
  protected get surface(): HTMLElement {
    return this.element;
  }
  /** The bar that makes it larger or smaller. */
  splitter?: HTMLElement;
  private resizeObserver?: ResizeObserver;

  constructor(
    state: State,
    protected readonly context: Context,
  ) {
    this.state = { ...state };
  }

  /** Draws the whole state, once the element is there. */
  start(): void {
    setAttribute(this.element, "data-name", this.state.name);
    this.element.classList.add("view");
    this.drawLook();
    this.draw(this.state);
  }

  apply(changes: Partial<State>): void {
    Object.assign(this.state, changes);
    this.drawLook();
    this.draw(changes);
  }

  /** Takes over a whole state, told anew, without disturbing what the user is doing. */
  merge(state: State): void {
    this.apply(state);
  }

  free(): void {
    this.context.forget(this.state.id);
    this.resizeObserver?.disconnect();
  }

  /** The user has chosen another width or height. */
  tellSplit(property: "width" | "height"): void {
    this.send("split", { [property]: Number(this.state[property]) });
  }

  /** What shows no name of its own is called as the panel that it stands in. */
  nameAfter(_title: string): void {}

  /** Something to do once, by name. */
  act(action: string, _details: Details): void {
    if (action === "focus") (this.focusTarget() as HTMLElement | null)?.focus();
  }

  protected focusTarget(): Element | null {
    return this.element.matches("button, input, select, textarea")
      ? this.element
      : this.element.querySelector("button, input, select, textarea");
  }

  /** Draws the properties that are given. */
  protected abstract draw(changes: Partial<State>): void;

  protected emit(event: string, details: Details = {}): void {
    this.context.flush();
    this.send(event, details);
  }

  protected send(event: string, details: Details = {}): void {
    this.context.send({ t: "event", id: this.state.id, event, ...details });
  }

  /** Tells the server how much room there is, whenever that changes. */
  protected reportSize(element: HTMLElement): void {
    let last = "";
    const report = debounce(120, () => {
      const [width, height] = [element.clientWidth, element.clientHeight];
      const ratio = window.devicePixelRatio;
      const now = `${width} ${height} ${ratio}`;
      if (width === 0 || last === now) return; // it doesn't show, or is as it was
      last = now;
      this.send("size", { width, height, ratio });
    });
    this.resizeObserver = new ResizeObserver(report);
    this.resizeObserver.observe(element);
  }

  private drawLook(): void {
    const { state, element } = this;
    element.hidden = !!state.hidden;
    if (this.splitter) this.splitter.hidden = element.hidden;
    element.title = state.hint ?? "";
    element.classList.toggle("grow", !!state.grow);
    element.style.width = cssSize(state.width);
    element.style.height = cssSize(state.height);
    element.style.minHeight = cssSize(String(state.leastHeight || ""));
    const { style } = this.surface;
    style.backgroundColor = state.color ?? "";
    style.color = state.textColor || (state.color ? readableOn(state.color) : "");
    element.style.fontSize = cssSize(String(state.fontSize || ""));
    element.style.fontWeight = state.bold ? "700" : "";
    element.classList.toggle("fixed-pitch", !!state.fixedPitch);
  }
}
