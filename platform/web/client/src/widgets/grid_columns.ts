import { debounce, h, icon, setAttribute } from "../dom";
import { text } from "../texts";
import { popup } from "./controls";

export interface Column {
  index: number; // of its cells in a row
  title: string;
  width: number; // that the user chose; 0: a share of what is left
  hidden: boolean;
  editable: boolean;
  sortable: boolean;
  filterable: boolean;
  type: "text" | "lines" | "check" | "choice";
  choices: string[];
  isNumber: boolean;
  length: number; // of its texts
}

export type ChangeView = (change: {
  column?: number;
  width?: number;
  hidden?: boolean;
  sort?: boolean;
  filter?: string;
  clearFilters?: boolean;
}) => void;

const toolsWidth = 40; // they stand on the last title

/** The head of a grid: titles, orders, filters, and which columns show how wide. */
export class GridColumns {
  readonly head = h("div", { class: "grid-head", role: "row" });
  readonly tools = h("div", { class: "grid-tools" });
  private columns: Column[] = [];
  private readonly filters = new Map<number, string>();

  constructor(
    private readonly changeView: ChangeView,
    private readonly redraw: () => void,
  ) {
    const button = h("button", { type: "button", class: "tool", "aria-label": text("columns") });
    button.append(icon("columns"));
    this.tools.append(
      button,
      popup(button, () => this.choices(), true),
    );
  }

  get shown(): Column[] {
    return this.columns.filter((column) => !column.hidden);
  }

  set(columns: Column[]): void {
    this.columns = columns;
    this.draw();
  }

  /** The widths in pixels that fill the room, or more when the texts need it. */
  widths(room: number): number[] {
    const least = this.shown.map(leastWidth);
    least[least.length - 1]! += toolsWidth;
    const shares = this.shown.map((column) => (column.width > 0 ? 0 : Math.max(column.length, 4)));
    const left = Math.max(0, room - sum(least));
    const total = sum(shares) || 1;
    return least.map((width, index) => Math.floor(width + (left * shares[index]!) / total));
  }

  private draw(): void {
    this.head.replaceChildren(...this.shown.map((column) => this.title(column)));
  }

  private title(column: Column): HTMLElement {
    const title = h("span", { class: "grid-title" }, column.title);
    const cell = h("div", { class: "grid-column", role: "columnheader", title: column.title });
    if (column.sortable) {
      const button = h("button", { type: "button", class: "grid-sort" }, title, icon("sort"));
      button.addEventListener("click", () => this.changeView({ column: column.index, sort: true }));
      cell.append(button);
    } else {
      cell.append(title);
    }
    if (column.filterable) cell.append(this.filter(column));
    cell.append(this.handle(column, cell));
    return cell;
  }

  private filter(column: Column): HTMLElement {
    const input = h("input", {
      class: "grid-filter",
      type: "search",
      placeholder: text("filter"),
      "aria-label": `${text("filter")}: ${column.title}`,
    });
    input.value = this.filters.get(column.index) ?? "";
    const send = () => {
      if (input.value === (this.filters.get(column.index) ?? "")) return;
      this.filters.set(column.index, input.value);
      this.changeView({ column: column.index, filter: input.value });
    };
    input.addEventListener("input", debounce(400, send));
    input.addEventListener("change", send);
    return input;
  }

  /** What users drag to make the column wider. */
  private handle(column: Column, cell: HTMLElement): HTMLElement {
    const handle = h("div", { class: "grid-handle" });
    handle.addEventListener("pointerdown", (event) => {
      event.preventDefault();
      handle.setPointerCapture(event.pointerId);
      const before = cell.offsetWidth - event.clientX;
      const move = (to: PointerEvent) => {
        column.width = Math.max(48, Math.round(before + to.clientX));
        this.redraw();
      };
      handle.addEventListener("pointermove", move);
      handle.addEventListener(
        "lostpointercapture",
        () => {
          handle.removeEventListener("pointermove", move);
          this.changeView({ column: column.index, width: column.width });
        },
        { once: true },
      );
    });
    return handle;
  }

  private choices(): Node[] {
    const choices = this.columns.map((column) => {
      const box = h("input", { type: "checkbox" });
      box.checked = !column.hidden;
      box.addEventListener("change", () => {
        column.hidden = !box.checked;
        this.draw();
        this.redraw();
        this.changeView({ column: column.index, hidden: column.hidden });
      });
      return h("label", { class: "choice" }, box, column.title);
    });
    if (!this.columns.some((column) => column.filterable)) return choices;
    const clear = h("button", { type: "button", class: "button" }, text("clearFilters"));
    setAttribute(clear, "disabled", ![...this.filters.values()].some(Boolean));
    clear.addEventListener("click", () => {
      this.filters.clear();
      this.draw();
      this.changeView({ clearFilters: true });
    });
    return [clear, ...choices];
  }
}

function leastWidth(column: Column): number {
  if (column.width > 0) return column.width;
  const title = 11 * Math.min(column.title.length, 16) + (column.sortable ? 50 : 26);
  const content = 10.5 * Math.min(column.length, 20) + 26;
  return Math.round(Math.max(title, content, 64));
}

function sum(numbers: number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
