import { h, setAttribute } from "../dom";
import { icon } from "../icons";
import type { State } from "../protocol";
import { text } from "../texts";
import { type Context } from "../view";
import { FieldView } from "./inputs";

/** A longer pause between two keys ends a code: readers on the radio make some of 60 ms. */
export const longestPause = 100;
/** Fingers may keep to that pause for a few keys, but need longer for a key on average. */
const slowestReader = 75;
export const isReadersPace = (keys: number, time: number): boolean =>
  time <= (keys - 1) * slowestReader;
/** For the Enter or Tab that many readers send behind a code that was sent already. */
const enterPatience = 300;
/** After so long without a key, what was typed by hand was a stray key. */
const handPatience = 30_000;

/**
 * Shows the code that a barcode reader types, and sends it once it is whole. Keys are told apart by
 * the time at which they were pressed, not at which a busy page comes to them.
 */
export class ReaderView extends FieldView<HTMLInputElement> {
  private code = "";
  private burstStart = 0; // the keys before it were typed by hand
  private firstKey = 0; // of the burst
  private lastKey = 0;
  private sentAt = -enterPatience;
  private isByHand = false;
  private ended?: { burstStart: number; isByHand: boolean }; // until the next key confirms it
  private timer = 0;
  private readonly listening = new AbortController();
  private readonly signs = h("div", { class: "reader-signs" });

  constructor(state: State, context: Context) {
    super(state, context, h("input", { readonly: true, autocomplete: "off" }));
    this.element.classList.add("reader");
    this.input.after(this.signs);
    const { signal } = this.listening;
    document.addEventListener("keydown", this.onKey, { capture: true, signal });
    document.addEventListener("paste", this.onPaste, { signal });
    const followFocus = () => {
      this.takeKeysBack();
      this.showSigns();
    };
    for (const type of ["focus", "blur"])
      window.addEventListener(type, () => setTimeout(followFocus), { capture: true, signal });
  }

  override free(): void {
    super.free();
    clearTimeout(this.timer);
    this.listening.abort();
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    setAttribute(this.input, "aria-readonly", true);
    if ("text" in changes && !this.code) this.input.value = changes.text ?? "";
    this.signs.style.color = this.input.style.color;
    this.showSigns();
  }

  /** Whether keys come here, and whether the code waits for Enter. */
  private showSigns(): void {
    const isPaused = isEditable(document.activeElement) || !document.hasFocus();
    this.element.classList.toggle("paused", isPaused);
    this.input.placeholder = text(isPaused ? "readerPaused" : "readerReady");
    this.signs.replaceChildren(
      icon(this.isByHand || isPaused ? "keyboard" : "barcode"),
      this.isByHand ? h("kbd", {}, "Enter") : "",
    );
  }

  /** A document in a frame that was touched would get all keys from then on. */
  private takeKeysBack(): void {
    if (!(document.activeElement instanceof HTMLIFrameElement)) return;
    document.activeElement.blur();
    window.focus();
  }

  private get isListening(): boolean {
    return (
      this.context.isActive(this.element) &&
      !this.state.disabled &&
      !isEditable(document.activeElement)
    );
  }

  /** Unlike a page that asks for the clipboard, this needs neither https nor a permission. */
  private readonly onPaste = (event: ClipboardEvent): void => {
    const code = event.clipboardData?.getData("text/plain").trim();
    if (!this.state.clipboard || !this.isListening || !code) return;
    event.preventDefault();
    this.show(code);
    this.sendCode(code);
  };

  /** Whoever presses Enter in a field of one line has written it: the next keys are a scan. */
  private leaveField(): void {
    const field = document.activeElement;
    if (field instanceof HTMLInputElement && this.context.isActive(this.element))
      setTimeout(() => field.blur()); // once the field has had the key
  }

  private readonly onKey = (event: KeyboardEvent): void => {
    if (event.key === "Enter" && isEditable(document.activeElement)) this.leaveField();
    const isShortcut = (event.ctrlKey || event.metaKey) && !event.getModifierState("AltGraph");
    if (!this.isListening || isShortcut || event.isComposing) return;
    if (this.take(typedKey(event), event.timeStamp)) {
      // Neither a list nor the button touched last gets the key.
      event.preventDefault();
      event.stopPropagation();
      this.showSigns();
    }
  };

  /** Whether the key belongs to a code. */
  private take(key: string, time: number): boolean {
    if (this.code && time - this.lastKey > longestPause) this.endBurst();
    if (key.length === 1) {
      if (key === " " && !this.code) return false; // it presses buttons
      // A browser that was held up brings the rest of a code late.
      if (this.ended && time - this.lastKey <= longestPause) Object.assign(this, this.ended);
      this.ended = undefined;
      if (this.code.length === this.burstStart) this.firstKey = time;
      this.lastKey = time;
      this.code += key;
      if (this.code.length === 1) this.send("start");
      this.show();
      this.waitForEnd();
      return true;
    }
    if (key === "Enter" || key === "Tab") {
      if (!this.code) return time - this.sentAt < enterPatience;
      if (key === "Tab" && time - this.lastKey > longestPause) return false; // a finger's
      const code = this.scanned || this.code;
      this.lastKey = time;
      this.sendCode(code);
      return true;
    }
    if (key === "Backspace" && this.code) {
      this.isByHand = true; // no reader corrects itself
      this.code = this.code.slice(0, -1);
      if (!this.code) {
        this.forget();
        return true;
      }
      this.burstStart = this.code.length;
      this.show();
      this.waitForEnd();
      return true;
    }
    if (key === "Escape" && this.code) {
      this.forget();
      return true;
    }
    return false;
  }

  private clear(): void {
    clearTimeout(this.timer);
    this.code = "";
    this.burstStart = 0;
    this.isByHand = false;
    this.ended = undefined;
  }

  private forget(): void {
    this.clear();
    this.send("giveUp");
    this.show();
    this.showSigns();
  }

  private waitForEnd(): void {
    clearTimeout(this.timer);
    if (!this.code) return;
    this.timer = window.setTimeout(() => {
      // Keys that have waited for a page that was held up need a moment to arrive.
      this.timer = window.setTimeout(() => {
        if (performance.now() - this.lastKey > longestPause) this.endBurst();
        else this.waitForEnd();
      }, 25);
    }, longestPause - 20);
  }

  /** The last keys, if they came too quickly for fingers: a code, also behind a stray key. */
  private get scanned(): string {
    const burst = this.code.slice(this.burstStart);
    const shortest = this.isByHand ? 6 : 4;
    const isQuick = isReadersPace(burst.length, this.lastKey - this.firstKey);
    return burst.length < shortest || !isQuick || burst.toUpperCase() === "USER" ? "" : burst;
  }

  private endBurst(): void {
    clearTimeout(this.timer);
    if (this.scanned) {
      this.sendCode(this.scanned);
    } else {
      this.ended = { burstStart: this.burstStart, isByHand: this.isByHand };
      this.isByHand = true;
      this.burstStart = this.code.length;
      this.timer = window.setTimeout(() => this.forget(), handPatience);
    }
    this.showSigns();
  }

  private sendCode(code: string): void {
    this.clear();
    this.sentAt = this.lastKey;
    this.emit("code", { code });
  }

  private show(code = this.code): void {
    const prefixes: string[] = this.state.hideOnly ?? [""];
    const isHidden = prefixes.some((prefix) => code.toUpperCase().includes(prefix.toUpperCase()));
    this.input.value = isHidden ? "•".repeat(code.length) : code;
  }
}

/** Caps Lock would turn the letters of a scanner, and no badge would log in: Shift alone counts. */
function typedKey(event: KeyboardEvent): string {
  const { key } = event;
  if (key.length !== 1 || !event.getModifierState("CapsLock")) return key;
  return event.shiftKey ? key.toUpperCase() : key.toLowerCase();
}

/** A text field in which keys mean something. */
function isEditable(element: Element | null): boolean {
  if (element instanceof HTMLTextAreaElement) return !element.readOnly;
  if (element instanceof HTMLInputElement)
    return !element.readOnly && !["checkbox", "radio", "button", "file"].includes(element.type);
  return (element as HTMLElement | null)?.isContentEditable ?? false;
}
