/** A widget as the server describes it. What else its kind has stands beside these. */
export interface State {
  id: number;
  kind: string;
  name?: string;
  hidden?: boolean;
  disabled?: boolean;
  hint?: string;
  label?: string;
  caption?: string;
  icon?: string;
  color?: string;
  textColor?: string;
  fontSize?: number;
  bold?: boolean;
  fixedPitch?: boolean;
  region?: number;
  width?: string;
  height?: string;
  leastHeight?: number;
  grow?: boolean;
  resizable?: boolean;
  children?: State[];
  [property: string]: any;
}

export interface Row {
  cells: string[];
  colors?: Record<string, string>;
}

export interface Question {
  id: number;
  text: string;
  kind: "information" | "warning" | "error";
  asks?: boolean;
}

/** From the server. */
export type Message =
  | { t: "open"; page: State }
  | { t: "close"; id: number }
  | { t: "set"; id: number; state: Partial<State> }
  | { t: "gridData"; id: number; version: number; from: number; rows: Row[] }
  | ({ t: "dialog" } & Question)
  | { t: "cookie"; name: string; value: string; days: number }
  | { t: "action"; id?: number; action: string; [detail: string]: unknown }
  | { t: "download"; address: string; name: string }
  | { t: "end"; reason: "closed" | "timedOut" | "elsewhere" };

/** What goes together: `done` is the last event that the server has handled. */
export interface Batch {
  n: number;
  done: number;
  fresh: boolean;
  m: Message[];
}

export type Details = Record<string, unknown>;
