import { debounce, h, setAttribute } from "../dom";
import { icon, iconIfAny, type IconName } from "../icons";
import type { Details, State } from "../protocol";
import { text, type TextName } from "../texts";
import { View, type Context } from "../view";

const smallestOfWholeWords = 24; // pixels
const labelStyles = ["", "title", "heading", "note", "error"];

export class LabelView extends View {
  readonly element: HTMLElement = h("div", { class: "label" });
  private readonly text = h("div", { class: "label-content" });
  private readonly observer = new ResizeObserver(debounce(50, () => this.fit()));

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.append(this.text);
    if (state.large) this.observer.observe(this.element);
  }

  override free(): void {
    super.free();
    this.observer.disconnect();
  }

  override act(action: string, details: Details): void {
    if (action !== "flash") return super.act(action, details);
    if (!matchMedia("(prefers-reduced-motion: reduce)").matches)
      this.element.animate({ opacity: [0.35, 1] }, { duration: 180, easing: "ease-out" });
  }

  protected draw(_changes: Partial<State>): void {
    this.text.replaceChildren(
      ...iconIfAny(this.state.icon),
      h("span", {}, this.state.caption ?? ""),
    );
    setAttribute(this.element, "data-style", labelStyles[this.state.style ?? 0]);
    this.element.classList.toggle("centered", !!this.state.centered);
    this.element.classList.toggle("large", !!this.state.large);
    if (this.state.large) {
      this.element.setAttribute("role", "status"); // read aloud when it changes
      this.fit();
    }
  }

  /** The largest letters that leave the whole text visible; words break only for want of room. */
  private fit(): void {
    if (!this.state.large || this.element.clientWidth === 0) return;
    if (this.fitWith("normal") < smallestOfWholeWords) this.fitWith("anywhere");
  }

  private fitWith(overflowWrap: string): number {
    const { element, text } = this;
    text.style.overflowWrap = overflowWrap;
    let [low, high] = [14, this.state.fontSize || 120];
    while (low < high) {
      const size = Math.ceil((low + high) / 2);
      text.style.fontSize = `${size}px`;
      const fits =
        text.scrollWidth <= element.clientWidth - 48 &&
        text.offsetHeight <= element.clientHeight - 12;
      if (fits) low = size;
      else high = size - 1;
    }
    text.style.fontSize = `${low}px`;
    return low;
  }
}

export class ButtonView extends View {
  readonly element = h("button", { type: "button", class: "button" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.addEventListener("click", () => this.emit("click"));
  }

  protected draw(_changes: Partial<State>): void {
    const { state, element } = this;
    element.replaceChildren(...iconIfAny(state.icon), state.caption ?? "");
    element.disabled = !!state.disabled;
    element.classList.toggle("primary", !!state.primary);
    element.classList.toggle("down", !!state.down);
    setAttribute(element, "aria-pressed", state.group ? String(!!state.down) : undefined);
  }
}

export class UploadView extends View {
  readonly element = h("button", { type: "button", class: "button" });
  private readonly input = h("input", { type: "file" });

  constructor(state: State, context: Context) {
    super(state, context);
    this.element.addEventListener("click", () => this.input.click());
    this.input.addEventListener("change", () => void this.upload());
  }

  private async upload(): Promise<void> {
    const file = this.input.files?.[0];
    this.input.value = "";
    if (!file) return;
    if (file.size > this.context.maxUpload) return this.context.notice(text("tooLarge"));
    this.context.flush();
    this.element.disabled = true;
    const address = `${this.context.uploadAddress}${this.state.id}?name=${encodeURIComponent(file.name)}`;
    try {
      const answer = await fetch(address, { method: "POST", body: file });
      if (!answer.ok) throw new Error(answer.statusText);
    } catch {
      this.context.notice(text("uploadFailed"));
    }
    this.element.disabled = !!this.state.disabled;
  }

  protected draw(_changes: Partial<State>): void {
    this.element.replaceChildren(icon("upload"), this.state.caption ?? "");
    this.element.disabled = !!this.state.disabled;
    setAttribute(this.input, "accept", this.state.accept);
  }
}

interface Item {
  name: string;
  caption: string;
  disabled?: boolean;
  items?: Item[];
}

export class MenuView extends View {
  readonly element: HTMLElement = h("nav", { class: "menu" });

  protected draw(changes: Partial<State>): void {
    if (changes.items)
      this.element.replaceChildren(...(changes.items as Item[]).map((item) => this.entry(item)));
  }

  private entry(item: Item): HTMLElement {
    const button = h("button", { type: "button", class: "menu-item" }, item.caption);
    button.disabled = !!item.disabled;
    if (!item.items) {
      button.addEventListener("click", () => this.emit("click", { item: item.name }));
      return button;
    }
    button.append(icon("down"));
    return h(
      "div",
      {},
      button,
      popup(button, () => item.items!.map((sub) => this.entry(sub))),
    );
  }
}

/**
 * A surface that a button opens and closes; so does a touch anywhere but on choices to tick. What is
 * selected in it takes the focus, and without content it doesn't open.
 */
export function popup(button: HTMLElement, content: () => Node[], hasChoices = false): HTMLElement {
  const surface = h("div", { class: "popup" });
  surface.hidden = true;
  button.setAttribute("aria-expanded", "false");
  const close = (event?: Event) => {
    if (event && (event.target as Node) !== document && button.contains(event.target as Node))
      return;
    if (hasChoices && event && (event.target as Element).closest?.(".choice")) return;
    surface.hidden = true;
    button.setAttribute("aria-expanded", "false");
    document.removeEventListener("click", close);
    document.removeEventListener("keydown", escape, { capture: true });
  };
  const escape = (event: KeyboardEvent) => {
    if (!surface.isConnected) return close(); // its page has gone
    if (event.key !== "Escape") return;
    event.stopPropagation();
    close();
    button.focus();
  };
  button.addEventListener("click", () => {
    if (!surface.hidden) return close();
    surface.replaceChildren(...content());
    if (!surface.hasChildNodes()) return;
    surface.hidden = false;
    placeBeside(surface, button);
    surface.querySelector<HTMLElement>('[aria-selected="true"]')?.focus();
    button.setAttribute("aria-expanded", "true");
    document.addEventListener("click", close);
    document.addEventListener("keydown", escape, { capture: true });
  });
  return surface;
}

/** Below the button, and within the window. */
function placeBeside(surface: HTMLElement, button: HTMLElement): void {
  const { left, bottom, width } = button.getBoundingClientRect();
  surface.style.minWidth = width > 240 ? `${width}px` : "";
  const top = Math.min(bottom + 4, window.innerHeight - Math.min(surface.scrollHeight + 14, 300));
  surface.style.top = `${top}px`;
  surface.style.left = `${Math.max(8, Math.min(left, window.innerWidth - surface.offsetWidth - 8))}px`;
  surface.style.maxHeight = `${window.innerHeight - top - 8}px`;
}

const navigatorIcons: Record<string, IconName> = {
  insert: "add",
  delete: "remove",
  post: "save",
  cancel: "clear",
  refresh: "refresh",
};

/** Buttons for the rows of a dataset. */
export class NavigatorView extends View {
  readonly element: HTMLElement = h("div", { class: "navigator", role: "toolbar" });

  protected draw(changes: Partial<State>): void {
    if (!changes.buttons) return;
    const buttons = changes.buttons as { action: TextName; disabled: boolean }[];
    this.element.replaceChildren(
      ...buttons.map(({ action, disabled }) => {
        const button = h(
          "button",
          { type: "button", class: "button", disabled, title: text(action) },
          icon(navigatorIcons[action]!),
          h("span", {}, text(action)),
        );
        button.addEventListener("click", () => void this.run(action));
        return button;
      }),
    );
  }

  private async run(action: string): Promise<void> {
    const details: Details = { action };
    if (action !== "delete" || (await this.context.ask(text("deleteRow"))))
      this.emit("click", details);
  }
}
