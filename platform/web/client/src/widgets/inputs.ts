import { h, setAttribute } from "../dom";
import type { State } from "../protocol";
import { View, type Context } from "../view";
import { popup } from "./controls";

let lastId = 0;

/** A field with its label. */
export abstract class FieldView<T extends HTMLElement> extends View {
  readonly element: HTMLElement = h("div", { class: "field" });
  protected readonly label: HTMLLabelElement;
  protected readonly input: T;

  constructor(state: State, context: Context, input: T) {
    super(state, context);
    this.input = input;
    input.id = `field-${++lastId}`;
    this.label = h("label", { class: "field-label", for: input.id });
    this.element.append(this.label, input);
  }

  protected override get surface(): HTMLElement {
    return this.input;
  }

  protected get isLocked(): boolean {
    return !!(this.state.disabled || this.state.noRow);
  }

  protected draw(_changes: Partial<State>): void {
    this.label.textContent = this.state.label ?? "";
    this.label.hidden = !this.state.label;
    // An empty label would keep the placeholder from naming the field.
    setAttribute(this.label, "for", this.state.label && this.input.id);
    setAttribute(this.input, "disabled", this.isLocked);
  }

  override nameAfter(title: string): void {
    if (!this.state.label) setAttribute(this.input, "aria-label", title);
  }
}

type TextInput = HTMLInputElement | HTMLTextAreaElement;

/** A line of text, or lines of text. */
export class TextView extends FieldView<TextInput> {
  private known = "";
  private received = "";

  constructor(state: State, context: Context) {
    const isMemo = state.kind === "memo";
    super(state, context, isMemo ? h("textarea") : h("input", { autocomplete: "off" }));
    this.element.classList.toggle("memo", isMemo);
    const commit = () => this.commit();
    this.input.addEventListener("input", () => context.noteEdit(commit));
    this.input.addEventListener("change", commit);
    (this.input as HTMLElement).addEventListener("keydown", (event) => {
      if (event.key !== "Enter" || isMemo || event.isComposing || this.state.readOnly) return;
      event.preventDefault();
      this.emit("enter");
    });
  }

  private commit(): void {
    const { value } = this.input;
    if (value === this.known || this.state.readOnly) return;
    this.known = value;
    this.send("change", { text: value });
  }

  /** A text that the server hasn't heard of stays. */
  override merge(state: State): void {
    const text = state.text ?? "";
    if (text !== this.received && text !== this.known) return super.merge(state);
    const { text: _, ...others } = state;
    this.apply(others);
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    const { input, state } = this;
    if ("text" in changes) this.input.value = this.known = this.received = changes.text;
    setAttribute(input, "readonly", state.readOnly);
    setAttribute(input, "maxlength", state.maxLength || undefined);
    if (input instanceof HTMLTextAreaElement) {
      setAttribute(input, "rows", state.rows);
      setAttribute(input, "wrap", state.noWrap ? "off" : "soft");
      return;
    }
    input.type = state.type === 1 ? "password" : "text";
    input.inputMode = state.type === 2 ? "decimal" : "text";
  }
}

export class CheckView extends FieldView<HTMLInputElement> {
  constructor(state: State, context: Context) {
    super(state, context, h("input", { type: "checkbox" }));
    this.element.classList.add("check");
    this.element.prepend(this.input);
    this.input.addEventListener("change", () => {
      if (this.state.readOnly) this.input.checked = !!this.state.checked;
      else this.emit("change", { checked: (this.state.checked = this.input.checked) });
    });
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    this.input.checked = !!this.state.checked;
  }
}

/**
 * A text to choose from a list. The browser's own list takes all keys while it is open, so where
 * codes are read it is drawn here.
 */
export class ComboView extends FieldView<HTMLSelectElement> {
  private readonly list = popup(this.input, () => (this.isBesideReader ? this.options() : []));

  constructor(state: State, context: Context) {
    super(state, context, h("select"));
    this.list.setAttribute("role", "listbox");
    this.element.append(this.list);
    this.input.addEventListener("change", () => {
      this.state.index = this.input.selectedIndex;
      this.emit("change", { index: this.input.selectedIndex });
    });
    this.input.addEventListener("mousedown", (event) => {
      if (!this.isBesideReader) return;
      event.preventDefault();
      this.input.focus();
    });
    this.input.addEventListener("keydown", (event) => {
      const isArrow = event.altKey && wayOf(event) !== 0;
      const opens = isArrow || [" ", "Enter", "F4"].includes(event.key);
      if (!opens || !this.isBesideReader) return;
      event.preventDefault();
      this.input.click();
    });
    this.list.addEventListener("keydown", (event) => {
      const way = wayOf(event);
      if (way === 0) return;
      event.preventDefault();
      const options = [...this.list.children] as HTMLElement[];
      options[options.indexOf(document.activeElement as HTMLElement) + way]?.focus();
    });
  }

  private get isBesideReader(): boolean {
    return !!this.element.closest("[data-page]")?.querySelector(".reader");
  }

  private options(): Node[] {
    return [...this.input.options].map((option) => {
      const button = h(
        "button",
        {
          type: "button",
          class: "menu-item",
          role: "option",
          "aria-selected": String(option.selected),
        },
        option.text || "\u00a0",
      );
      button.addEventListener("click", () => {
        this.input.focus();
        if (option.selected || !option.isConnected) return;
        option.selected = true;
        this.input.dispatchEvent(new Event("change"));
      });
      return button;
    });
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    if (changes.items)
      this.input.replaceChildren(
        ...(changes.items as string[]).map((item) => h("option", {}, item || "\u00a0")),
      );
    this.input.selectedIndex = this.state.index;
    setAttribute(this.input, "disabled", this.isLocked || this.state.readOnly);
  }
}

function wayOf(event: KeyboardEvent): number {
  return event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : 0;
}

export class RadioView extends FieldView<HTMLElement> {
  constructor(state: State, context: Context) {
    super(state, context, h("div", { class: "choices", role: "radiogroup" }));
    this.element.classList.add("radio");
    this.input.setAttribute("aria-label", state.label ?? "");
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    const choices = ((this.state.items as string[]) ?? []).map((caption, index) => {
      const input = h("input", { type: "radio", name: this.input.id });
      input.checked = index === this.state.index;
      input.disabled = this.isLocked || !!this.state.readOnly;
      input.addEventListener("change", () => {
        this.state.index = index;
        this.emit("change", { index });
      });
      return h("label", { class: "choice" }, input, caption);
    });
    this.input.replaceChildren(...choices);
  }
}
