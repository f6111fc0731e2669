// Starts a browser for the tests of a file, and the example program. What a test starts ends with it.
import { spawn } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { createServer, connect } from "node:net";
import { delimiter, join } from "node:path";
import { after } from "node:test";
import { setTimeout as pause } from "node:timers/promises";

import { chromium } from "playwright-core";

/** Nothing that comes takes this long, even on a crowded machine. */
const patience = 90_000;

function findBrowser() {
  const folders = process.env.PATH.split(delimiter);
  for (const path of folders.flatMap((folder) =>
    ["chromium", "google-chrome"].map((name) => join(folder, name)),
  )) {
    try {
      accessSync(path, constants.X_OK);
      return path;
    } catch {
      // the next one
    }
  }
  throw new Error("No Chromium on the PATH; tools/install installs it");
}

/** Answers the first line that a program says, once it serves. */
export async function start(path, ...settings) {
  const program = spawn(path, settings, { stdio: ["ignore", "pipe", "inherit"] });
  const line = await new Promise((resolve, reject) => {
    program.stdout.once("data", (text) => resolve(String(text)));
    program.once("exit", () => reject(new Error(`${path} doesn't start`)));
  });
  const stop = () =>
    new Promise((resolve) => {
      if (program.exitCode !== null || program.signalCode !== null) return resolve();
      program.once("exit", resolve);
      program.kill();
    });
  after(stop);
  return { line, stop };
}

export async function startProgram(maxSessions = 100) {
  const { line, stop } = await start(process.env.EXAMPLE_WEB, 0, maxSessions);
  return { port: Number(line.match(/:(\d+)/)[1]), stop };
}

/**
 * A door to the program's port that can be slammed, or swallow what passes, as a network does. It
 * may open to another program: a port that was let go is soon somebody else's.
 */
export async function startDoor(port) {
  const sockets = new Set();
  const muted = new WeakSet();
  const fromServer = new WeakSet();
  let isOpen = true;
  const door = createServer((inner) => {
    if (!isOpen) return inner.destroy();
    const outer = connect(port, "127.0.0.1");
    fromServer.add(outer);
    for (const [socket, other] of [
      [inner, outer],
      [outer, inner],
    ]) {
      sockets.add(socket);
      socket.on("error", () => other.destroy());
      socket.on("close", () => sockets.delete(socket) && other.end());
      socket.on("data", (data) => muted.has(socket) || other.write(data));
    }
  });
  await new Promise((resolve) => door.listen(0, "127.0.0.1", resolve));
  const close = () => {
    isOpen = false;
    for (const socket of sockets) socket.destroy();
  };
  after(() => {
    close();
    door.close();
  });
  /** Of the connections that there are: "all", or the server's "answers". */
  const swallow = (what) => {
    for (const socket of sockets) if (what === "all" || fromServer.has(socket)) muted.add(socket);
  };
  const open = (to = port) => {
    port = to;
    isOpen = true;
  };
  return { port: door.address().port, close, open, swallow };
}

const browser = await chromium.launch({
  executablePath: findBrowser(),
  env: { ...process.env, LD_PRELOAD: "" }, // a faked clock (TEST_CLOCK) makes it crawl
  args: process.getuid() === 0 ? ["--no-sandbox"] : [],
});
after(() => browser.close());

/** A page of a browser that nobody has used yet. What goes wrong in it fails the test. */
export async function openPage(test, port, prepare = () => {}) {
  const context = await browser.newContext({
    locale: "ro-RO",
    viewport: { width: 1280, height: 800 },
  });
  context.setDefaultTimeout(patience);
  const page = await context.newPage();
  await prepare(page);
  const faults = [];
  page.on("pageerror", (error) => faults.push(error.stack));
  page.on(
    "console",
    (message) => /Content Security|Error:/.test(message.text()) && faults.push(message.text()),
  );
  test.after(async () => {
    await context.close();
    if (faults.length > 0) throw new Error(faults.join("\n"));
  });
  await page.goto(`http://localhost:${port}/`);
  return page;
}

/**
 * Types as a barcode reader does; `pauses` in milliseconds stand before the key of their index.
 * What stands behind a "Stall" comes only once the page takes the rest for typed by hand, and a
 * "LineFeed" comes as Ctrl+J. Answers whether the page keeps the last key from the browser.
 */
export const scan = (page, keys, pauses = {}) =>
  page.evaluate(
    async ([keys, pauses]) => {
      let time = performance.now();
      let isTaken = false;
      for (const [index, key] of keys.entries()) {
        if (key === "Stall") {
          while (!document.querySelector(".reader kbd"))
            await new Promise((resolve) => setTimeout(resolve));
          continue;
        }
        time += pauses[index] ?? 3;
        const pressed = key === "LineFeed" ? { key: "j", ctrlKey: true } : { key };
        const event = new KeyboardEvent("keydown", { ...pressed, bubbles: true, cancelable: true });
        Object.defineProperty(event, "timeStamp", { value: time });
        isTaken = !document.activeElement.dispatchEvent(event);
        if (!isTaken && key === "Enter") document.activeElement.click?.();
        if (!isTaken && key.length === 1) document.execCommand("insertText", false, key);
      }
      return isTaken;
    },
    [typeof keys === "string" ? [...keys] : keys, pauses],
  );

export const widget = (page, name) => page.locator(`[data-name="${name}"]`);

export async function logIn(page) {
  await widget(page, "cbxLimba").waitFor();
  await scan(page, "BADGE1");
  await widget(page, "dbgTabel").locator(".grid-row").first().waitFor();
}

/** Waits until `read` answers what is expected. */
export async function becomes(read, expected) {
  let value;
  for (const end = performance.now() + patience; performance.now() < end; await pause(50)) {
    value = await read();
    if (value === expected) return;
  }
  throw new Error(`Expected ${JSON.stringify(expected)}, but it stays ${JSON.stringify(value)}`);
}

/** Lets `act` bring what shows for a while only. The page itself watches: a slow test looks too late. */
export async function glimpse(page, selector, text, act) {
  const watch = await page.evaluateHandle(
    ([selector, text]) => {
      const watch = { hasSeen: false };
      const isIt = (element) => element.checkVisibility() && element.textContent.includes(text);
      new MutationObserver(() => {
        watch.hasSeen ||= [...document.querySelectorAll(selector)].some(isIt);
      }).observe(document.body, { subtree: true, childList: true, attributes: true });
      return watch;
    },
    [selector, text],
  );
  await act();
  await page.waitForFunction((watch) => watch.hasSeen, watch, { polling: 50 });
}

export const notices = (page, text, act) => glimpse(page, ".notice", text, act);

/** A cookie reaches the browser's store a moment after the page has set it. */
export async function cookie(page, name) {
  const find = async () => (await page.context().cookies()).find((one) => one.name === name);
  await becomes(async () => (await find())?.name, name);
  return find();
}
