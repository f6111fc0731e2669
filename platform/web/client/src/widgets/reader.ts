import { h, setAttribute } from "../dom";
import type { State } from "../protocol";
import { text } from "../texts";
import { type Context } from "../view";
import { FieldView } from "./inputs";

/** A longer pause between two keys ends a code. */
const longestPause = 50;
/** For the Enter that many readers send behind a code that was sent already. */
const enterPatience = 300;

/**
 * Shows the code that a barcode reader types, and sends it once it is whole. Keys are told apart by
 * the time at which they were pressed, not at which a busy page comes to them.
 */
export class ReaderView extends FieldView<HTMLInputElement> {
  private code = "";
  private lastKey = 0;
  private sentAt = -enterPatience;
  private isByHand = false;
  private timer = 0;

  constructor(state: State, context: Context) {
    super(state, context, h("input", { readonly: true, autocomplete: "off" }));
    this.element.classList.add("reader");
    document.addEventListener("keydown", this.onKey, { capture: true });
  }

  override free(): void {
    super.free();
    clearTimeout(this.timer);
    document.removeEventListener("keydown", this.onKey, { capture: true });
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    setAttribute(this.input, "aria-readonly", true);
    if ("text" in changes && !this.code) this.input.value = changes.text ?? "";
  }

  private readonly onKey = (event: KeyboardEvent): void => {
    if (!this.context.isActive(this.element) || this.state.disabled) return;
    if (
      this.state.clipboard &&
      (event.ctrlKey || event.metaKey) &&
      event.key.toLowerCase() === "v"
    ) {
      if (isEditable(document.activeElement)) return;
      event.preventDefault();
      return void this.readClipboard();
    }
    if (event.ctrlKey || event.metaKey || event.isComposing) return;
    if (isEditable(document.activeElement)) return;
    if (this.take(event.key, event.timeStamp)) {
      // Neither a list nor the button touched last gets the key.
      event.preventDefault();
      event.stopPropagation();
    }
  };

  /** Whether the key belongs to a code. */
  private take(key: string, time: number): boolean {
    if (this.code && !this.isByHand && time - this.lastKey > longestPause) this.endBurst();
    if (key.length === 1) {
      if (key === " " && !this.code) return false; // it presses buttons
      this.lastKey = time;
      this.code += key;
      if (this.code.length === 1) this.send("start");
      this.show();
      this.waitForEnd();
      return true;
    }
    if (key === "Enter") {
      if (!this.code) return time - this.sentAt < enterPatience;
      this.lastKey = time;
      this.sendCode();
      return true;
    }
    if (key === "Backspace" && this.isByHand) {
      this.code = this.code.slice(0, -1);
      this.isByHand = this.code !== "";
      this.show();
      return true;
    }
    return false;
  }

  private waitForEnd(): void {
    clearTimeout(this.timer);
    if (this.isByHand) return;
    this.timer = window.setTimeout(() => {
      // Keys that have waited for a busy page come first.
      this.timer = window.setTimeout(() => {
        if (performance.now() - this.lastKey > longestPause) this.endBurst();
        else this.waitForEnd();
      });
    }, longestPause + 5);
  }

  private endBurst(): void {
    if (this.code.length < 4 || this.code.toUpperCase() === "USER") this.isByHand = true;
    else this.sendCode();
  }

  private sendCode(code = this.code): void {
    clearTimeout(this.timer);
    this.code = "";
    this.isByHand = false;
    this.sentAt = this.lastKey;
    this.emit("code", { code });
  }

  private show(code = this.code): void {
    const isHidden = this.state.hideAll || code.toUpperCase().startsWith("USER");
    this.input.value = isHidden ? "•".repeat(code.length) : code;
  }

  private async readClipboard(): Promise<void> {
    if (!navigator.clipboard?.readText) return this.context.notice(text("clipboardInsecure"));
    try {
      const code = await navigator.clipboard.readText();
      if (!code) return;
      this.show(code);
      this.sendCode(code);
    } catch {
      this.context.notice(text("clipboardDenied"));
    }
  }
}

/** A text field in which keys mean something. */
function isEditable(element: Element | null): boolean {
  if (element instanceof HTMLTextAreaElement) return !element.readOnly;
  if (element instanceof HTMLInputElement)
    return !element.readOnly && !["checkbox", "radio", "button", "file"].includes(element.type);
  return (element as HTMLElement | null)?.isContentEditable ?? false;
}
