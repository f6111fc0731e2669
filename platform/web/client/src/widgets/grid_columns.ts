import { debounce, h, setAttribute } from "../dom";
import { icon } from "../icons";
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
  maxLength: number; // of a text; 0: any
  longest: string; // of its texts
}

export type ChangeView = (change: {
  column?: number;
  width?: number;
  hidden?: boolean;
  sort?: boolean;
  filter?: string;
  clearFilters?: boolean;
}) => void;

const toolsWidth = 44; // they stand on the last title

/** The head of a grid: titles, orders, filters, and which columns show how wide. */
export class GridColumns {
  readonly head = h("div", { class: "grid-head", role: "row" });
  readonly tools = h("div", { class: "grid-tools" });
  private columns: Column[] = [];
  private order = { column: -1, descending: false };
  private filters = new Map<number, string>();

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

  /** What stands in the filters, by the indexes of their columns; the next `set` shows it. */
  setFilters(filters: Record<string, string>): void {
    this.filters = new Map(Object.entries(filters).map(([index, typed]) => [Number(index), typed]));
  }

  get isFiltered(): boolean {
    return [...this.filters.values()].some(Boolean);
  }

  /** Marks the title of the column that the rows are ordered by. */
  showOrder(column: number, descending: boolean): void {
    this.order = { column, descending };
    this.shown.forEach(({ index }, place) => {
      const cell = this.head.children[place]!;
      const direction = descending ? "descending" : "ascending";
      setAttribute(cell, "aria-sort", index === column && direction);
      cell.querySelector(".grid-sort > .icon")?.remove();
      if (index === column) cell.querySelector(".grid-sort")?.append(icon(direction));
    });
  }

  /** The widths in pixels that fill the room, or more when the texts need it. */
  widths(room: number): number[] {
    if (this.shown.length === 0) return [];
    // Titles take two lines, and long texts are cut, before the grid has to be scrolled.
    const [wanted, usual, narrow] = [420, 260, 140].map((most, index) =>
      this.shown.map((column) => wantedWidth(column, most, index > 0)),
    ) as [number[], number[], number[]];
    const missing = sum(wanted) + toolsWidth - room;
    const cut = Math.max(0, missing / (sum(wanted) - sum(narrow) || 1));
    const least = cut > 1 ? usual : wanted.map((width, i) => width - cut * (width - narrow[i]!));
    least[least.length - 1]! += toolsWidth;
    const shares = this.shown.map(({ width, longest }) =>
      width > 0 ? 0 : Math.max(longest.length, 4),
    );
    const left = Math.max(0, room - sum(least));
    const total = sum(shares) || 1;
    return least.map((width, index) => Math.floor(width + (left * shares[index]!) / total));
  }

  private draw(): void {
    const typed = this.head.querySelector<HTMLElement>(".grid-filter:focus");
    this.head.replaceChildren(...this.shown.map((column) => this.title(column, typed)));
    typed?.focus();
    this.showOrder(this.order.column, this.order.descending);
    this.head.hidden = this.tools.hidden = this.columns.length === 0;
  }

  private title(column: Column, typed: HTMLElement | null): HTMLElement {
    const title = h("span", { class: "grid-title" }, column.title);
    const cell = h("div", { class: "grid-column", role: "columnheader", title: column.title });
    cell.dataset.type = column.type;
    cell.classList.toggle("number", column.isNumber);
    if (column.sortable) {
      const button = h("button", { type: "button", class: "grid-sort" }, title);
      button.addEventListener("click", () => this.changeView({ column: column.index, sort: true }));
      cell.append(button);
    } else {
      cell.append(title);
    }
    if (column.filterable)
      cell.append(typed?.dataset.index === String(column.index) ? typed : this.filter(column));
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
    input.dataset.index = String(column.index);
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
    setAttribute(clear, "disabled", !this.isFiltered);
    clear.addEventListener("click", () => {
      this.filters.clear();
      this.draw();
      this.changeView({ clearFilters: true });
    });
    return [clear, ...choices];
  }
}

const ruler = document.createElement("canvas").getContext("2d")!;

/** `font` is a weight and a size, as in grid.css. */
function textWidth(text: string, font: string): number {
  ruler.font = `${font} Inter, sans-serif`;
  // Digits stand in columns there, and a hyphen between them is as wide.
  return ruler.measureText(text.replace(/[\d-]/g, "0")).width;
}

function titleWidth(title: string, mayBreak: boolean): number {
  const words = title.split(" ");
  const width = (line: string[]) => textWidth(line.join(" "), "600 14px");
  const broken = words.map((_, at) => Math.max(width(words.slice(0, at)), width(words.slice(at))));
  return mayBreak || broken[0]! > 190 ? Math.min(...broken) : broken[0]!;
}

function wantedWidth(column: Column, longestContent: number, mayBreak: boolean): number {
  if (column.width > 0) return column.width;
  const title = titleWidth(column.title, mayBreak) + (column.sortable ? 8 : 0);
  const content = Math.min(textWidth(column.longest, "400 16px"), longestContent);
  return Math.ceil(Math.max(title, content * 1.02, 28) + 26);
}

function sum(numbers: number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
