import { Burst } from "./burst";
import { h } from "./dom";
import { text } from "./texts";

const storageKey = "web-missed-scans";
/** Somebody who works on has seen it by then, and may have nothing to touch the button with. */
const readingTime = 60_000;

/**
 * Tells the worker how many scans got no answer: the scanner has beeped all the same. The number
 * outlives the session and the page; the codes aren't kept, as one may be a badge.
 */
export class MissedScans {
  readonly element = h("div", { class: "missed-scans", role: "alert" });
  private readonly burst = new Burst();
  private isScan = false; // the burst is one, and was counted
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
    if (this.burst.isOver(event.timeStamp)) this.endBurst();
    // A scan's Tab would lead to "yes", or out of the page.
    if (event.key === "Tab" && isBlocked && this.isScan) event.preventDefault();
    if (event.key === "Enter" || event.key === "Tab") this.endBurst();
    if (!isBlocked || event.key.length !== 1 || event.repeat) return;
    this.burst.add(event.timeStamp);
    if (this.isScan || !this.burst.isScan()) return;
    this.isScan = true;
    this.add();
  }

  private endBurst(): void {
    this.burst.clear();
    this.isScan = false;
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
