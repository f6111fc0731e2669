import { h } from "./dom";
import { text } from "./texts";
import { longestPause } from "./widgets/reader";

const storageKey = "web-missed-scans";
/** As readers tell a scan from keys that are typed. */
const shortestCode = 4;
/** Somebody who works on has seen it by then, and may have nothing to touch the button with. */
const readingTime = 60_000;

/**
 * Tells the worker how many scans got no answer: the scanner has beeped all the same. The number
 * outlives the session and the page; the codes aren't kept, as one may be a badge.
 */
export class MissedScans {
  readonly element = h("div", { class: "missed-scans", role: "alert" });
  private burst = 0;
  private lastKey = 0;
  private timer = 0;

  /** `isBlocked`: something stands between the keys and the page's reader. */
  constructor(isBlocked: () => boolean) {
    document.addEventListener("keydown", (event) => this.countKey(event, isBlocked()), {
      capture: true,
    });
    this.show(this.count);
  }

  add(): void {
    this.show(this.count + 1);
  }

  /** A scan has gone its way. */
  workGoesOn(): void {
    if (this.count > 0) this.timer ||= window.setTimeout(() => this.show(0), readingTime);
  }

  private get count(): number {
    return Number(sessionStorage.getItem(storageKey));
  }

  private countKey(event: KeyboardEvent, isBlocked: boolean): void {
    if (event.timeStamp - this.lastKey > longestPause) this.burst = 0;
    // A scan's Tab would lead to "yes", or out of the page.
    if (event.key === "Tab" && isBlocked && this.burst >= shortestCode) event.preventDefault();
    if (event.key === "Enter" || event.key === "Tab") this.burst = 0;
    if (!isBlocked || event.key.length !== 1 || event.repeat) return;
    this.lastKey = event.timeStamp;
    if (++this.burst === shortestCode) this.add();
  }

  private show(count: number): void {
    sessionStorage.setItem(storageKey, String(count));
    clearTimeout(this.timer);
    this.timer = 0;
    const button = h("button", { type: "button", class: "button" }, text("ok"));
    button.addEventListener("click", () => this.show(0));
    const message = text(count === 1 ? "scanMissed" : "scansMissed").replace("%1", String(count));
    this.element.replaceChildren(...(count > 0 ? [message, button] : []));
  }
}
