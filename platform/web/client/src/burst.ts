/** A longer pause between two keys ends a code: readers on the radio make some of 60 ms. */
const longestPause = 100;
/** Fingers may keep to that pause for a few keys, but need longer for a key on average. */
const slowestReader = 75;
/** For the key that many readers send behind a code, which may have been sent already. */
export const endPatience = 300;

/**
 * Characters that were typed without a pause, a reader's or a hand's. They are told apart by the time
 * at which their keys were pressed, not at which a busy page comes to them.
 */
export class Burst {
  length = 0;
  lastKey = 0;
  private firstKey = 0;
  private timer = 0;

  add(time: number): void {
    if (++this.length === 1) this.firstKey = time;
    this.lastKey = time;
  }

  clear(): void {
    clearTimeout(this.timer);
    this.length = 0;
  }

  /** Whether a key of that time belongs to it no more. */
  isOver(time: number): boolean {
    return time - this.lastKey > longestPause;
  }

  /** Whether it is long enough for a code, and came too quickly for fingers. */
  isScan(shortest = 4): boolean {
    const time = this.lastKey - this.firstKey;
    return this.length >= shortest && time <= (this.length - 1) * slowestReader;
  }

  /** Calls `run` after the pause behind the last key, unless it is cleared before. */
  whenOver(run: () => void): void {
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      // Keys that have waited for a page that was held up need a moment to arrive.
      this.timer = window.setTimeout(() => {
        if (this.isOver(performance.now())) run();
        else this.whenOver(run);
      }, 25);
    }, longestPause - 20);
  }
}
