import { h } from "../dom";

const shownDays = 42; // six weeks hold any month

/**
 * A month whose days can be chosen, told as "2026-12-31"; arrow keys walk from day to day. The
 * browser's own calendar would take the keys of a barcode reader while it is open.
 */
export function calendar(date: string, choose: (date: string) => void): HTMLElement {
  const element = h("div", { class: "calendar" });
  const now = new Date();
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate());
  let selected = new Date(date || today); // days are counted in UTC, which has no summer time

  const show = () => {
    const [year, month] = [selected.getUTCFullYear(), selected.getUTCMonth()];
    const day = (inMonth: number, number: number) => new Date(Date.UTC(year, inMonth, number));
    const turn = (sign: string, way: number) => {
      const last = day(month + way + 1, 0);
      const button = h(
        "button",
        { type: "button", class: "tool", "aria-label": monthName(last) },
        sign,
      );
      button.addEventListener("click", (event) => {
        event.stopPropagation(); // the calendar stays open
        selected = day(month + way, Math.min(selected.getUTCDate(), last.getUTCDate()));
        show();
      });
      return button;
    };
    const beforeFirst = (day(month, 1).getUTCDay() + 6) % 7; // since Monday
    const days = Array.from({ length: shownDays }, (_, at) => day(month, 1 - beforeFirst + at));
    element.replaceChildren(
      turn("‹", -1),
      h("strong", { role: "status" }, monthName(selected)),
      turn("›", 1),
      ...days.slice(0, 7).map((one) => h("span", {}, format(one, { weekday: "short" }))),
      ...days.map((one) => {
        const button = h(
          "button",
          {
            type: "button",
            class: one.getUTCMonth() === month ? "tool" : "tool outside",
            "aria-label": format(one, { dateStyle: "long" }),
            "aria-selected": String(+one === +selected),
            "aria-current": +one === today && "date",
          },
          String(one.getUTCDate()),
        );
        button.addEventListener("click", () => choose(one.toISOString().slice(0, 10)));
        return button;
      }),
    );
    element.querySelector<HTMLElement>('[aria-selected="true"]')?.focus();
  };

  element.addEventListener("keydown", (event) => {
    const ways: Record<string, number> = {
      ArrowLeft: -1,
      ArrowRight: 1,
      ArrowUp: -7,
      ArrowDown: 7,
    };
    const way = ways[event.key];
    if (!way) return;
    event.preventDefault();
    selected.setUTCDate(selected.getUTCDate() + way);
    show();
  });
  show();
  return element;
}

function format(day: Date, parts: Intl.DateTimeFormatOptions): string {
  const { lang } = document.documentElement;
  return day.toLocaleDateString(lang || undefined, { ...parts, timeZone: "UTC" });
}

function monthName(day: Date): string {
  return format(day, { month: "long", year: "numeric" });
}
