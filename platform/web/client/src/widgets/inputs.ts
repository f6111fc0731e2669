import { h, setAttribute } from "../dom";
import type { State } from "../protocol";
import { View, type Context } from "../view";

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
    setAttribute(this.input, "disabled", this.isLocked);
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

export class ComboView extends FieldView<HTMLSelectElement> {
  constructor(state: State, context: Context) {
    super(state, context, h("select"));
    this.input.addEventListener("change", () => {
      this.state.index = this.input.selectedIndex;
      this.emit("change", { index: this.input.selectedIndex });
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
