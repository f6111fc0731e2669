import { h } from "../dom";
import type { Column } from "./grid_columns";

/** Lets the user change a cell in its place. `ended` gets the new text, or none when it stays. */
export function editCell(
  cell: HTMLElement,
  column: Column,
  value: string,
  ended: (text?: string) => void,
): HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement {
  const field =
    column.type === "choice"
      ? h("select", {}, ...column.choices.map((choice) => h("option", {}, choice)))
      : column.type === "lines"
        ? h("textarea")
        : h("input", { inputmode: column.isNumber ? "decimal" : "text", autocomplete: "off" });
  field.className = "grid-editor";
  field.setAttribute("aria-label", column.title);
  if (column.maxLength > 0) field.setAttribute("maxlength", String(column.maxLength));
  field.value = value;
  let isOver = false;
  const end = (keeps: boolean) => {
    if (isOver) return;
    isOver = true;
    ended(keeps && field.value !== value ? field.value : undefined);
  };
  field.addEventListener("blur", () => end(true));
  if (field instanceof HTMLSelectElement) field.addEventListener("change", () => end(true));
  (field as HTMLElement).addEventListener("keydown", (event) => {
    event.stopPropagation();
    if (event.key === "Enter" && column.type !== "lines") end(true);
    if (event.key === "Escape") end(false);
  });
  cell.replaceChildren(field);
  field.focus();
  if (field instanceof HTMLInputElement) field.select();
  return field;
}
