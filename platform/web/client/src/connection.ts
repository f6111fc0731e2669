import type { Batch, Details } from "./protocol";

export type Situation =
  "connecting" | "connected" | "lost" | "full" | "closed" | "timedOut" | "elsewhere";

const aliveInterval = 10_000;
const alivePatience = 6_000;
const placePatience = 3_000; // the browser may try it on several connections that are dead, too
const greetPatience = 20_000; // a session may have to connect to its database first
const longestMessage = 1 << 20; // bytes: the server hangs up on more
const sessionKey = "web-session";

interface Place {
  server: string;
  state: "new" | "known" | "gone" | "full";
  session?: string;
  socket?: string;
}

/** An event that the server hasn't handled yet. */
interface Pending {
  n: number;
  seen: number; // the last batch before it happened
  message: Details;
}

export interface Listener {
  take(batch: Batch): void;
  tell(situation: Situation): void;
  /** No answer will come to this event; it may have been handled, or not. */
  lose(event: Details): void;
}

/**
 * Keeps the page connected to its session. Events are numbered and kept until the server has handled
 * them, so that each counts once even when the connection is lost between. Times are the page's own:
 * the computer's clock may jump.
 */
export class Connection {
  private socket?: WebSocket;
  private isReady = false; // the server has answered the greeting
  private nextTry = 0;
  private server = "";
  private wasConnected = false;
  private tries = 0;
  private number = 0;
  private seen = 0;
  private pending: Pending[] = [];
  private answerBy = 0;
  private askAt = 0;
  private silences = 0; // in a row
  private started = -Infinity;

  constructor(private readonly listener: Listener) {
    window.setInterval(() => this.checkAlive(), 1000);
    // A page that comes back from the browser's memory has lost its socket.
    window.addEventListener("pageshow", (event) => event.persisted && this.socket?.close());
    window.addEventListener("pagehide", () => this.losePending());
    window.addEventListener("online", () => this.nextTry && this.connectIn(0));
  }

  get isBusy(): boolean {
    return this.pending.length > 0;
  }

  /** Whether a message with these details is still to be handled. */
  waitsFor(details: Details): boolean {
    return this.pending.some(({ message }) =>
      Object.entries(details).every(([name, value]) => message[name] === value),
    );
  }

  start(): void {
    this.listener.tell("connecting");
    this.connectIn(0);
  }

  /** Forgets the session that was, and begins another one. */
  startAgain(): void {
    sessionStorage.removeItem(sessionKey);
    this.losePending();
    this.wasConnected = false;
    // A session that ends at once isn't asked for again and again.
    const pause = Math.max(0, this.started + 2000 - performance.now());
    this.listener.tell("connecting");
    this.connectIn(pause);
  }

  /** False for what is too long. */
  send(message: Details): boolean {
    if (new Blob([JSON.stringify(message)]).size > longestMessage - 100) return false;
    const event = { n: ++this.number, seen: this.seen, message };
    this.pending.push(event);
    this.transmit(event);
    return true;
  }

  /** Lets the server forget what it would send again after a lost connection. */
  confirm(): void {
    this.send({ t: "event", id: 0, event: "seen" });
  }

  private transmit({ n, seen, message }: Pending): void {
    if (this.isReady) this.socket?.send(JSON.stringify({ ...message, n, seen }));
  }

  private losePending(): void {
    for (const { message } of this.pending.splice(0)) this.listener.lose(message);
  }

  private connectIn(milliseconds: number): void {
    clearTimeout(this.nextTry);
    this.nextTry = window.setTimeout(() => {
      this.nextTry = 0;
      void this.connect();
    }, milliseconds);
  }

  private async connect(): Promise<void> {
    let place: Place;
    try {
      const session = sessionStorage.getItem(sessionKey) ?? "";
      const answer = await fetch("/session", {
        method: "POST",
        body: JSON.stringify({ session }),
        signal: AbortSignal.timeout?.(placePatience),
      });
      if (!answer.ok) throw new Error(answer.statusText);
      place = await answer.json();
    } catch {
      return this.tryLater();
    }
    const isOtherServer = this.server !== "" && this.server !== place.server;
    if (isOtherServer && place.state !== "known") {
      // It was restarted, and may have brought another client.
      sessionStorage.removeItem(sessionKey);
      return location.reload();
    }
    this.server = place.server;
    if (place.state === "full") {
      this.listener.tell("full");
      return this.connectIn(5000);
    }
    if (place.state === "gone") {
      sessionStorage.removeItem(sessionKey);
      return this.wasConnected ? this.listener.tell("timedOut") : this.connectIn(0);
    }
    if (place.session) {
      sessionStorage.setItem(sessionKey, place.session);
      this.started = performance.now();
      this.number = this.seen = 0;
      this.losePending();
      this.wasConnected = false;
    }
    this.open(place.socket!);
  }

  private open(path: string): void {
    this.dropSocket();
    const socket = new WebSocket(location.origin.replace(/^http/, "ws") + path);
    this.socket = socket;
    // A large answer on a slow line looks like silence, and would never get through.
    this.answerBy = performance.now() + greetPatience * Math.max(1, this.silences);
    const isNew = !this.wasConnected;
    socket.onopen = () =>
      socket.send(
        JSON.stringify({ t: "hello", isNew, seen: this.seen, ratio: window.devicePixelRatio }),
      );
    socket.onmessage = (event) => {
      if (this.socket !== socket) return;
      this.answerBy = this.silences = 0;
      this.askAt = performance.now() + aliveInterval;
      if (event.data !== "alive") this.take(JSON.parse(event.data) as Batch);
    };
    socket.onclose = () => {
      if (this.socket === socket) this.tryLater();
    };
  }

  private take(batch: Batch): void {
    const end = batch.m.find((message) => message.t === "end");
    if (batch.n) this.seen = batch.n;
    if (batch.done > this.number) {
      // Another window has had the session meanwhile.
      this.number = batch.done;
      this.losePending();
    }
    this.pending = this.pending.filter((event) => event.n > batch.done);
    if (batch.fresh) {
      this.tries = 0;
      this.wasConnected = this.isReady = true;
      for (const event of this.pending) this.transmit(event);
      this.listener.tell("connected"); // nothing covers the page any more
    }
    this.listener.take(batch);
    if (end?.t !== "end") return;
    this.dropSocket();
    this.losePending();
    this.wasConnected = false; // another window may have numbered events since
    this.listener.tell(end.reason);
  }

  private dropSocket(): void {
    const socket = this.socket;
    this.socket = undefined;
    this.isReady = false;
    this.answerBy = 0;
    socket?.close(); // which may take minutes
  }

  private tryLater(): void {
    this.dropSocket();
    this.listener.tell(this.wasConnected ? "lost" : "connecting");
    const pause = Math.min(200 * 2 ** this.tries++, 3000);
    this.connectIn(pause * (0.7 + 0.6 * Math.random()));
  }

  /** A connection that went silently is found out by asking. */
  private checkAlive(): void {
    if (!this.socket) return;
    const now = performance.now();
    if (this.answerBy && now > this.answerBy) {
      this.silences++;
      this.tryLater();
    } else if (this.isReady && !this.answerBy && (this.isBusy || now >= this.askAt)) {
      this.answerBy = now + alivePatience;
      this.socket?.send("alive");
    }
  }
}
