import { h } from "../dom";
import type { Details, State } from "../protocol";
import { text, type TextName } from "../texts";
import { View } from "../view";

const pauseBetweenTries = 3000;

/** Keeps a WebSocket to a program that only the browser reaches. */
export class AgentView extends View {
  readonly element: HTMLElement = h("div", { hidden: true });
  private socket?: WebSocket;
  private timer = 0;
  private told?: string;

  protected draw(changes: Partial<State>): void {
    this.element.hidden = true;
    if (!("host" in changes || "port" in changes)) return;
    this.told = undefined; // the server waits to hear of this one
    if (this.socket?.readyState === WebSocket.OPEN && this.socket.url === this.address)
      this.tell(true);
    else this.connect();
  }

  override free(): void {
    super.free();
    this.disconnect();
  }

  override act(action: string, details: Details): void {
    if (action !== "agentSend") super.act(action, details);
    else if (this.socket?.readyState === WebSocket.OPEN)
      this.socket.send(JSON.stringify(details.message));
    else this.context.notice(text("agentAway")); // it went while the message was on its way
  }

  private get address(): string | null {
    return agentAddress(this.state.host, this.state.port);
  }

  private disconnect(): void {
    clearTimeout(this.timer);
    const socket = this.socket;
    this.socket = undefined;
    socket?.close();
  }

  private connect(): void {
    this.disconnect();
    const { host } = this.state;
    if (!host) return;
    const { address } = this;
    if (!address) return this.tell(false, "agentHost");
    if (location.protocol === "https:" && !["localhost", "127.0.0.1"].includes(host))
      return this.tell(false, "agentInsecure");
    const socket = new WebSocket(address);
    this.socket = socket;
    socket.onopen = () => this.tell(true);
    socket.onmessage = (event) => {
      try {
        this.send("message", { message: JSON.parse(event.data) });
      } catch {
        // An agent that speaks something else has nothing to say to us.
      }
    };
    socket.onclose = () => {
      if (this.socket !== socket) return;
      this.tell(false, "agentAway");
      this.timer = window.setTimeout(() => this.connect(), pauseBetweenTries);
    };
  }

  private tell(connected: boolean, reason?: TextName): void {
    if (this.told === String(reason)) return;
    this.told = String(reason);
    this.send("connection", { connected, reason: reason ? text(reason) : "" });
  }
}

/** Null when the host is more than a host. */
function agentAddress(host: string, port: number): string | null {
  try {
    const url = new URL(`ws://${host}:${port}`);
    return url.host === `${host.toLowerCase()}:${port}` || url.host === host.toLowerCase()
      ? url.href
      : null;
  } catch {
    return null;
  }
}
