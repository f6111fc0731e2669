import { h, setAttribute } from "../dom";
import { icon } from "../icons";
import type { State } from "../protocol";
import { text } from "../texts";
import type { Context } from "../view";
import { calendar } from "./calendar";
import { popup } from "./controls";
import { FieldView } from "./inputs";

/**
 * A day, typed as "31/12/2026" or chosen from a calendar. The browser's own field would put the
 * month first wherever its language is English.
 */
export class DateView extends FieldView<HTMLInputElement> {
  private readonly button = h("button", { type: "button", class: "tool" }, icon("calendar"));

  constructor(state: State, context: Context) {
    super(state, context, h("input", { autocomplete: "off", size: 10 }));
    this.element.classList.add("date");
    const choose = (date: string) => {
      this.button.focus();
      this.choose(date);
    };
    const surface = popup(this.button, () => [calendar(this.state.date ?? "", choose)]);
    this.element.append(this.button, surface);
    this.input.addEventListener("change", () => this.choose(typedDay(this.input.value)));
  }

  /** What is no day leaves the last one. */
  private choose(date: string | undefined): void {
    const isNew = date !== undefined && date !== (this.state.date ?? "");
    this.apply({ date: isNew ? date : this.state.date });
    if (isNew) this.emit("change", { date });
  }

  protected override draw(changes: Partial<State>): void {
    super.draw(changes);
    const date: string = this.state.date ?? "";
    if ("date" in changes) this.input.value = date.split("-").reverse().join("/");
    this.input.placeholder = text("dateFormat");
    setAttribute(this.input, "readonly", this.state.readOnly);
    setAttribute(this.button, "aria-label", text("calendar"));
    this.button.disabled = this.isLocked || !!this.state.readOnly;
  }
}

/** As "2026-12-31"; empty for an empty text, undefined for what is no day. */
function typedDay(typed: string): string | undefined {
  if (typed.trim() === "") return "";
  const parts = /^(\d\d?)[-./ ](\d\d?)[-./ ](\d{4})$/.exec(typed.trim());
  if (!parts) return undefined;
  const date = `${parts[3]}-${parts[2]!.padStart(2, "0")}-${parts[1]!.padStart(2, "0")}`;
  return new Date(date).toJSON()?.startsWith(date) ? date : undefined;
}
