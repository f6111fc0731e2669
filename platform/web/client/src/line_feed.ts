import { endPatience } from "./burst";

/**
 * Readers that end a code with a line feed type Ctrl+J: browsers open their downloads, or go to their
 * address field, and would type the next codes there. The page gets an Enter instead.
 */
export function turnLineFeeds(): void {
  let last: KeyboardEvent | undefined;
  const turn = (event: KeyboardEvent) => {
    const { key, timeStamp } = event;
    if (!event.ctrlKey) {
      if (key.length === 1 || key === "Enter") last = event;
      return;
    }
    if (key.toLowerCase() !== "j" || !last || timeStamp - last.timeStamp > endPatience) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (last.key === "Enter") return; // many send both
    const enter = new KeyboardEvent("keydown", { key: "Enter", bubbles: true, cancelable: true });
    Object.defineProperty(enter, "timeStamp", { value: timeStamp }); // the page may be late
    event.target?.dispatchEvent(enter);
  };
  window.addEventListener("keydown", turn, { capture: true });
}
