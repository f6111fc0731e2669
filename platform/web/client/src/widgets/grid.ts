import {
  EditModule,
  FormatModule,
  InteractionModule,
  ResizeColumnsModule,
  ResizeTableModule,
  Tabulator,
  type CellComponent,
  type ColumnDefinition,
  type RowComponent,
} from "tabulator-tables";

import { debounce, h, icon, readableOn } from "../dom";
import type { Details, Row, State } from "../protocol";
import { text } from "../texts";
import { View, type Context } from "../view";
import { popup } from "./controls";

Tabulator.registerModule([
  EditModule,
  FormatModule,
  InteractionModule,
  ResizeColumnsModule,
  ResizeTableModule,
]);

interface Column {
  index: number;
  title: string;
  width: number;
  hidden: boolean;
  editable: boolean;
  sortable: boolean;
  filterable: boolean;
  type: 0 | 1 | 2 | 3; // text, lines, check, choice
  choices: string[];
  isNumber: boolean;
  length: number; // of its texts
}

/** A place in the table; what stands there comes when it is looked at. */
interface Place {
  at: number;
}

const portion = 60;

/**
 * Rows that the server holds. The table has a place for each, and asks for those that show.
 */
export class GridView extends View {
  readonly element: HTMLElement = h("div", { class: "grid" });
  private readonly holder = h("div", { class: "grid-table" });
  private readonly tools = h("div", { class: "grid-tools" });
  private readonly empty = h("div", { class: "grid-empty" }, text("noRows"));
  private table?: Tabulator;
  private isBuilt = false;
  private rows: Row[] = [];
  private readonly filters = new Map<number, string>();
  private readonly fetchSoon = debounce(40, () => this.fetchShown());

  constructor(state: State, context: Context) {
    super(state, context);
    const button = h(
      "button",
      { type: "button", class: "tool", title: text("columns"), "aria-label": text("columns") },
      icon("columns"),
    );
    this.tools.append(button, popup(button, () => this.columnChoices(), true));
    this.element.append(this.holder, this.tools, this.empty);
    this.element.addEventListener("keydown", (event) => this.walk(event));
    this.reportSize(this.element);
  }

  override free(): void {
    super.free();
    this.table?.destroy();
  }

  /** A portion of rows has come. */
  take(message: { version: number; from: number; rows: Row[] }): void {
    if (message.version !== this.state.version) return;
    message.rows.forEach((row, index) => (this.rows[message.from + index] = row));
    if (!this.isBuilt) return;
    for (const row of this.table!.getRows("visible")) {
      const { at } = row.getData() as Place;
      if (at >= message.from && at < message.from + message.rows.length) row.reformat();
    }
  }

  protected draw(changes: Partial<State>): void {
    const { state } = this;
    this.empty.hidden = state.count > 0;
    if ("version" in changes) this.rows = [];
    if (changes.columns) return this.build();
    if (!this.isBuilt) return;
    if ("count" in changes) void this.table!.replaceData(this.places()).then(() => this.settle());
    else if ("version" in changes) this.fetchSoon();
    if ("current" in changes) this.showCurrent();
  }

  // The table

  private places(): Place[] {
    return Array.from({ length: this.state.count ?? 0 }, (_, at) => ({ at }));
  }

  private build(): void {
    this.isBuilt = false;
    this.table?.destroy();
    const columns = (this.state.columns as Column[]) ?? [];
    this.element.classList.toggle("has-lines", columns.some((column) => column.type === 1));
    this.element.classList.toggle("has-filters", columns.some((column) => column.filterable));
    if (columns.length === 0) return this.holder.replaceChildren();
    this.table = new Tabulator(this.holder, {
      data: this.places(),
      columns: columns.map((column) => this.define(column)),
      layout: "fitColumns",
      height: "100%",
      rowHeight: columns.some((column) => column.type === 1) ? 76 : 46,
      renderVerticalBuffer: 300,
      rowFormatter: (row) => this.formatRow(row),
      placeholder: "",
    });
    this.table.on("tableBuilt", () => {
      this.isBuilt = true;
      this.settle();
    });
    this.table.on("scrollVertical", () => this.fetchSoon());
    this.table.on("rowClick", (event, row) => {
      if (!(event.target as Element).closest(".tabulator-editing, .grid-check"))
        this.touch((row.getData() as Place).at, "click");
    });
    this.table.on("rowDblClick", (_event, row) => this.touch((row.getData() as Place).at, "open"));
    this.table.on("columnResized", (column) => {
      const known = columns.find(({ index }) => String(index) === column.getField());
      if (known) this.changeView({ column: known.index, width: (known.width = column.getWidth()) });
    });
  }

  private settle(): void {
    if (!this.isBuilt) return;
    this.showCurrent();
    this.fetchSoon();
  }

  private define(column: Column): ColumnDefinition {
    const titleWidth = 11.5 * Math.min(column.title.length, 16) + (column.sortable ? 46 : 24);
    const textWidth = 10.6 * Math.min(column.length, 20) + 24;
    return {
      title: column.title,
      field: String(column.index),
      visible: !column.hidden,
      ...(column.width > 0 ? { width: column.width } : { widthGrow: Math.max(column.length, 4) }),
      minWidth: Math.round(Math.max(titleWidth, textWidth)),
      hozAlign: column.isNumber ? "right" : "left",
      resizable: "header",
      titleFormatter: () => this.header(column),
      formatter: (cell) => this.formatCell(cell, column),
      ...(column.editable && column.type !== 2
        ? { editor: (cell, onRendered, success, cancel) =>
              this.editor(cell, column, onRendered, success, cancel) }
        : {}),
    } as ColumnDefinition;
  }

  private header(column: Column): HTMLElement {
    const title = h("span", { class: "grid-title" }, column.title);
    const header = h("div", { class: "grid-header" });
    if (column.sortable) {
      const button = h("button", { type: "button", class: "grid-sort" }, title, icon("sort"));
      button.addEventListener("click", () => this.changeView({ column: column.index, sort: true }));
      header.append(button);
    } else {
      header.append(title);
    }
    if (column.filterable) header.append(this.filter(column));
    return header;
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
    input.addEventListener("click", (event) => event.stopPropagation());
    return input;
  }

  private formatRow(row: RowComponent): void {
    const isCurrent = (row.getData() as Place).at === this.state.current;
    row.getElement().classList.toggle("current", isCurrent);
    row.getElement().setAttribute("aria-selected", String(isCurrent));
  }

  private formatCell(cell: CellComponent, column: Column): HTMLElement | string {
    const { at } = cell.getData() as Place;
    const row = this.rows[at];
    const element = cell.getElement();
    const color = row?.colors?.[column.index] ?? "";
    element.style.backgroundColor = color;
    element.style.color = color && readableOn(color);
    const value = row?.cells[column.index] ?? "";
    if (column.type !== 2) return h("span", { class: column.type === 1 ? "lines" : "" }, value);
    const box = h("input", { type: "checkbox", class: "grid-check", "aria-label": column.title });
    box.checked = value !== "";
    box.disabled = !column.editable || !row;
    box.addEventListener("change", () => this.enter(at, column, box.checked ? "X" : ""));
    return box;
  }

  private editor(
    cell: CellComponent,
    column: Column,
    onRendered: (run: () => void) => void,
    success: (value: unknown) => void,
    cancel: (value: unknown) => void,
  ): HTMLElement | false {
    const { at } = cell.getData() as Place;
    const value = this.rows[at]?.cells[column.index];
    if (value === undefined) return false;
    const field =
      column.type === 3
        ? h("select", {}, ...column.choices.map((choice) => h("option", {}, choice)))
        : column.type === 1
          ? h("textarea")
          : h("input", { inputmode: column.isNumber ? "decimal" : "text" });
    field.className = "grid-editor";
    field.value = value;
    onRendered(() => {
      field.focus();
      if (field instanceof HTMLInputElement) field.select();
    });
    let isOver = false;
    const end = (keeps: boolean) => {
      if (isOver) return;
      isOver = true;
      if (!keeps || field.value === value) return cancel(undefined);
      this.enter(at, column, field.value);
      success(undefined);
    };
    field.addEventListener("blur", () => end(true));
    if (field instanceof HTMLSelectElement) field.addEventListener("change", () => end(true));
    field.addEventListener("keydown", (event) => {
      const { key } = event as KeyboardEvent;
      if (key === "Enter" && column.type !== 1) end(true);
      if (key === "Escape") end(false);
      event.stopPropagation();
    });
    return field;
  }

  private enter(at: number, column: Column, value: string): void {
    const row = this.rows[at];
    if (row) row.cells[column.index] = value;
    this.gridMessage("gridEdit", { row: at, column: column.index, text: value });
  }

  // Rows

  private fetchShown(): void {
    if (!this.isBuilt) return;
    const shown = this.table!.getRows("visible").map((row) => (row.getData() as Place).at);
    if (shown.length === 0) return;
    const first = shown[0]!;
    const last = shown[shown.length - 1]!;
    const wantsMore = !!this.state.hasMore && last + portion > this.state.count;
    if (!wantsMore && shown.every((at) => this.rows[at])) return;
    const from = Math.max(0, first - portion / 2);
    this.gridMessage("gridFetch", { from, count: last - from + portion });
  }

  private showCurrent(): void {
    for (const row of this.table!.getRows("visible")) this.formatRow(row);
    const { current, count } = this.state;
    if (current < 0 || current >= count) return;
    const holder = this.holder.querySelector<HTMLElement>(".tabulator-tableholder");
    const height = holder?.querySelector<HTMLElement>(".tabulator-row")?.offsetHeight;
    if (!holder || !height) return;
    const top = current * height;
    const least = top + height - holder.clientHeight;
    if (holder.scrollTop > top) holder.scrollTop = top;
    else if (holder.scrollTop < least) holder.scrollTop = least;
  }

  private touch(row: number, event: "click" | "open"): void {
    this.state.current = row;
    for (const shown of this.table!.getRows("visible")) this.formatRow(shown);
    this.emit(event, { row, version: this.state.version });
  }

  private walk(event: KeyboardEvent): void {
    if (!(event.target as Element).matches(".tabulator-tableholder, .tabulator, .grid")) return;
    const ways: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, PageDown: 10, PageUp: -10 };
    const { current, count } = this.state;
    if (event.key === "Enter" && current >= 0) return this.touch(current, "open");
    const way = ways[event.key];
    if (!way || count === 0) return;
    event.preventDefault();
    this.touch(Math.max(0, Math.min(count - 1, current + way)), "click");
    this.showCurrent();
  }

  private gridMessage(t: string, details: Details): void {
    this.context.flush();
    this.context.send({ t, id: this.state.id, version: this.state.version, ...details });
  }

  private changeView(details: Details): void {
    this.gridMessage("gridView", details);
  }

  private columnChoices(): Node[] {
    const columns = this.state.columns as Column[];
    const choices = columns.map((column) => {
      const box = h("input", { type: "checkbox" });
      box.checked = !column.hidden;
      box.addEventListener("change", () => {
        column.hidden = !box.checked;
        const shown = this.table!.getColumn(String(column.index));
        if (column.hidden) shown.hide();
        else shown.show();
        this.table!.redraw(true);
        this.changeView({ column: column.index, hidden: column.hidden });
      });
      return h("label", { class: "choice" }, box, column.title);
    });
    if (!columns.some((column) => column.filterable)) return choices;
    const clear = h("button", { type: "button", class: "button" }, text("clearFilters"));
    clear.addEventListener("click", () => {
      this.filters.clear();
      for (const input of this.element.querySelectorAll<HTMLInputElement>(".grid-filter"))
        input.value = "";
      this.changeView({ clearFilters: true });
    });
    return [clear, ...choices];
  }
}
