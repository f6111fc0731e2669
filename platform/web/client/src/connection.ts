import type { Batch, Details } from "./protocol";

export type Situation =
  "connecting" | "connected" | "lost" | "full" | "closed" | "timedOut" | "elsewhere";

const aliveInterval = 10_000;
const alivePatience = 6_000;
const greetPatience = 20_000; // a session may have to connect to its database first
const sessionKey = "web-session";

interface Place {
  server: string;
  state: "new" | "known" | "gone" | "full";
  session?: string;
  socket?: string;
}

/**
 * Keeps the page connected to its session. Events are numbered and kept until the server has handled
 * them, so that each counts once even when the connection is lost between.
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
  private pending: { n: number; message: Details }[] = [];
  private answerBy = 0;
  private started = 0;

  constructor(
    private readonly receive: (batch: Batch) => void,
    private readonly tell: (situation: Situation) => void,
  ) {
    window.setInterval(() => this.checkAlive(), 1000);
    // A page that comes back from the browser's memory has lost its socket.
    window.addEventListener("pageshow", (event) => event.persisted && this.socket?.close());
    window.addEventListener("online", () => this.nextTry && this.connectIn(0));
  }

  get isBusy(): boolean {
    return this.pending.length > 0;
  }

  start(): void {
    this.tell("connecting");
    this.connectIn(0);
  }

  /** Forgets the session that was, and begins another one. */
  startAgain(): void {
    sessionStorage.removeItem(sessionKey);
    this.pending = [];
    this.wasConnected = false;
    // A session that ends at once isn't asked for again and again.
    const pause = Math.max(0, this.started + 2000 - Date.now());
    this.tell("connecting");
    this.connectIn(pause);
  }

  send(message: Details): void {
    const n = ++this.number;
    this.pending.push({ n, message });
    this.transmit(n, message);
  }

  /** Lets the server forget what it would send again after a lost connection. */
  confirm(): void {
    this.send({ t: "event", id: 0, event: "seen" });
  }

  private transmit(n: number, message: Details): void {
    if (this.isReady) this.socket?.send(JSON.stringify({ ...message, n, seen: this.seen }));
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
        signal: AbortSignal.timeout?.(10_000),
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
      this.tell("full");
      return this.connectIn(5000);
    }
    if (place.state === "gone") {
      sessionStorage.removeItem(sessionKey);
      return this.wasConnected ? this.tell("timedOut") : this.connectIn(0);
    }
    if (place.session) {
      sessionStorage.setItem(sessionKey, place.session);
      this.started = Date.now();
      this.number = this.seen = 0;
      this.pending = [];
      this.wasConnected = false;
    }
    this.open(place.socket!);
  }

  private open(path: string): void {
    const socket = new WebSocket(location.origin.replace(/^http/, "ws") + path);
    this.socket = socket;
    this.isReady = false;
    this.answerBy = Date.now() + greetPatience;
    const isNew = !this.wasConnected;
    socket.onopen = () =>
      socket.send(
        JSON.stringify({ t: "hello", isNew, seen: this.seen, ratio: window.devicePixelRatio }),
      );
    socket.onmessage = (event) => {
      this.answerBy = 0;
      if (event.data !== "alive") this.take(JSON.parse(event.data) as Batch);
    };
    socket.onclose = () => {
      if (this.socket === socket) this.tryLater();
    };
  }

  private take(batch: Batch): void {
    const end = batch.m.find((message) => message.t === "end");
    if (batch.n) this.seen = batch.n;
    this.pending = this.pending.filter((event) => event.n > batch.done);
    if (batch.fresh) {
      this.tries = 0;
      this.wasConnected = this.isReady = true;
      for (const { n, message } of this.pending) this.transmit(n, message);
    }
    this.receive(batch);
    if (batch.fresh) this.tell("connected");
    if (end?.t !== "end") return;
    this.dropSocket();
    this.pending = [];
    this.wasConnected = false; // another window may have numbered events since
    this.tell(end.reason);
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
    this.tell(this.wasConnected ? "lost" : "connecting");
    const pause = Math.min(200 * 2 ** this.tries++, 3000);
    this.connectIn(pause * (0.7 + 0.6 * Math.random()));
  }

  /** A connection that went silently is found out by asking. */
  private checkAlive(): void {
    if (!this.socket) return;
    const now = Date.now();
    if (this.answerBy && now > this.answerBy) {
      this.tryLater();
    } else if (this.isReady && !this.answerBy && (this.isBusy || now % aliveInterval < 1000)) {
      this.answerBy = now + alivePatience;
      this.socket?.send("alive");
    }
  }
}
