import { Burst } from "../burst";
import type { State } from "../protocol";

export type TextField = HTMLInputElement | HTMLTextAreaElement;

/** How a piece's code begins. Anything else, such as a rack's label, may be meant for a text field. */
const piece = /^T?\d{12}/;
/**
 * Keywords that do something with a window or its worker. They are meant for none, but a "defect" in
 * small letters is a word that somebody types quickly.
 */
const keyword = /^(WNDCODE.*|(NOT)?DEFECT\d*|CORRECTED|CANCEL|LOGOFF|LOGOUT)$/;

/**
 * Whoever has touched a text field and scans on would write all codes into it. So the field is left
 * behind a piece's code, which stays there, as it may be meant, and behind a badge's or a
 * keyword, which don't.
 */
export class FieldScans {
  private readonly burst = new Burst();
  private code = ""; // of the burst
  private isBadge = false;
  private field?: TextField;
  private textBefore = "";
  private isAwaited = false;

  /** `reader` tells how codes begin, and `missed` gets the time of a scan. */
  constructor(
    private readonly reader: State,
    private readonly missed: (time: number) => void,
  ) {}

  /** Whether the key is kept from the field. */
  take(field: TextField, key: string, time: number): boolean {
    if (this.burst.isOver(time)) {
      if (this.leave()) return false; // the next scan has come already
      this.clear();
    }
    if (key === "Enter" || key === "Tab") {
      const isScan = this.leave();
      this.clear();
      return isScan;
    }
    if (key.length !== 1) return false;
    if (!this.code) this.begin(field);
    this.code += key;
    this.burst.add(time);
    this.burst.whenOver(() => this.leave());
    this.isBadge ||= this.burst.isScan() && this.beginsLikeBadge;
    return this.isBadge; // so that nobody sees the rest, nor gets it back with Ctrl+Z
  }

  clear(): void {
    this.burst.clear();
    this.code = "";
    this.isBadge = false;
  }

  private begin(field: TextField): void {
    this.field = field;
    this.textBefore = field.value;
    // A line that is empty or marked waits for a code, such as a tag's.
    const isMarked = field.selectionStart === 0 && field.selectionEnd === field.value.length;
    this.isAwaited = field instanceof HTMLInputElement && isMarked;
  }

  private get beginsLikeBadge(): boolean {
    const prefixes: string[] = this.reader.hideOnly ?? [""];
    return prefixes.some((p) => this.code.length > p.length && this.code.startsWith(p));
  }

  /** Leaves the field behind a scan that it shouldn't have got. */
  private leave(): boolean {
    const { burst, code, field } = this;
    const isNoText = this.isBadge || (burst.isScan() && keyword.test(code));
    const isPiece = burst.isScan() && piece.test(code);
    if (!field || !(isNoText || (isPiece && !this.isAwaited))) return false;
    this.clear();
    if (isNoText) {
      field.value = this.textBefore;
      field.dispatchEvent(new Event("input"));
    }
    field.blur();
    this.missed(burst.lastKey);
    return true;
  }
}
