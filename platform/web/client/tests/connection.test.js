import assert from "node:assert/strict";
import { test } from "node:test";

import {
  becomes,
  glimpse,
  logIn,
  notices,
  openPage,
  scan,
  startDoor,
  startProgram,
  widget,
} from "./harness.js";

test("a lost connection comes back to the same page", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  await page.getByRole("button", { name: "Setări" }).click();
  await page.getByLabel("Observații").fill("scris înainte");
  await page.getByRole("button", { name: "Eroare" }).click();
  await page.getByText("Sertarul cu șuruburi este gol.").waitFor();
  door.swallow("all");
  await page.getByRole("button", { name: "OK" }).click(); // the server doesn't hear it yet
  door.close();
  await page.getByText("Conexiune întreruptă").waitFor();
  await scan(page, "F100005"); // refused while nobody would hear it
  door.open();
  await becomes(() => page.getByText("Conexiune întreruptă").isVisible(), false);
  assert.equal(await page.getByLabel("Observații").inputValue(), "scris înainte");
  await page.getByRole("button", { name: "Închide" }).click();
  await widget(page, "dbgTabel").getByText("scris înainte").waitFor();
  assert.equal(await widget(page, "pnlMesajMare").textContent(), "Scanați o fereastră");

  await page.reload();
  await widget(page, "dbgTabel").getByText("scris înainte").waitFor();
});

test("who types doesn't notice a connection that comes back at once", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  // While the date stands still, the timers can be stopped without a leap, however slow the machine is.
  const page = await openPage(t, door.port, (page) => page.clock.setFixedTime(0));
  const socket = await page.waitForEvent("websocket");
  await logIn(page);
  const filter = page.getByLabel("Filtru: Cod");
  await filter.press("F");
  const title = await page.getByRole("columnheader").first().elementHandle();

  await page.clock.pauseAt(0);
  const lost = socket.waitForEvent("close");
  door.close();
  await lost;
  door.open();
  await page.clock.runFor(300); // enough to try again; the curtain falls later
  await becomes(() => title.evaluate((e) => e.isConnected), false); // it is drawn anew
  await page.keyboard.type("100002");
  assert.equal(await filter.inputValue(), "F100002");
});

test("cells that are edited while the line is down keep their texts", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  const row = widget(page, "dbgTabel").locator('[aria-rowindex="2"]');
  const type = async (column, text) => {
    await row.locator(".grid-cell").nth(column).click();
    await row.locator(".grid-editor").fill(text);
  };
  door.swallow("all");
  await type(3, "P11");
  await type(4, "fragil");
  door.close();
  await page.getByText("Conexiune întreruptă").waitFor();
  door.open();
  await becomes(() => page.getByText("Conexiune întreruptă").isVisible(), false);
  await page.reload(); // the page shows them by itself
  for (const text of ["P11", "fragil"]) await row.getByText(text).waitFor();
});

test("the cell that was clicked last is edited as soon as the line is back", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  await page.getByRole("button", { name: "Cod", exact: true }).click();
  await page.getByRole("columnheader", { name: "Cod" }).and(page.locator("[aria-sort]")).waitFor();
  const cells = widget(page, "dbgTabel").locator('[aria-rowindex="2"] > .grid-cell');
  await cells.nth(3).click();
  await page.keyboard.type("P11");
  door.swallow("answers");
  await cells.nth(4).click(); // the server says when, since the ordered list may move its rows
  door.close();
  await page.getByText("Conexiune întreruptă").waitFor();
  door.open();
  await cells.nth(4).locator(".grid-editor:focus").waitFor();
});

test("after a restart of the server the worker is told of scans without an answer", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  door.swallow("all");
  await scan(page, [..."F100002", "Enter"]);
  await program.stop();
  door.close();
  await page.getByText("Conexiune întreruptă").waitFor();
  await scan(page, "typed", { 1: 90, 2: 90, 3: 90, 4: 90 }); // by quick fingers
  assert.equal(await scan(page, [..."F100003", "Tab"], { 0: 900 }), true, "the focus stays, too");
  await page.getByText("O citire a rămas fără răspuns").waitFor();
  door.open((await startProgram()).port);
  await logIn(page);
  await page.getByText("Citiri rămase fără răspuns: 2.").waitFor();
  await page.getByRole("alert").getByRole("button").click();
  assert.equal(await page.getByRole("alert").isVisible(), false);
});

test("a connection that went silent is found out, whatever the clock says", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  door.swallow("all");
  await glimpse(page, ".pages.stale", "", () => scan(page, "F100002"));
  await page.evaluate(() => (Date.now = () => 0));
  await widget(page, "pnlMesajMare").getByText("Fereastră 2").waitFor();
  assert.equal(await page.getByRole("alert").isVisible(), false);
});

test("a session that has timed out says so, and starts again", async (t) => {
  const program = await startProgram();
  const door = await startDoor(program.port);
  const page = await openPage(t, door.port);
  await logIn(page);
  // The server forgets a session after a while that no test waits for.
  await page.evaluate(() => sessionStorage.setItem("web-session", "forgotten"));
  door.close();
  await page.getByText("Conexiune întreruptă").waitFor();
  await notices(page, "Sesiunea a expirat", () => door.open());
  await logIn(page);
});

test("a session too many is told so, and waits for its turn", async (t) => {
  const { port } = await startProgram(1);
  const first = await openPage(t, port);
  await widget(first, "edtInput").waitFor();
  const second = await openPage(t, port);
  await second.getByText("Toate locurile sunt ocupate").waitFor();
  await scan(second, [..."F100002", "Enter"]); // there is no page to take it
  await second.getByText("O citire a rămas fără răspuns").waitFor();
  await first.close();
  await widget(second, "edtInput").waitFor();
});

test("a second window takes over when the user wants it", async (t) => {
  const { port } = await startProgram();
  const page = await openPage(t, port);
  await logIn(page);
  const session = await page.evaluate(() => sessionStorage.getItem("web-session"));
  const copy = await page.context().newPage();
  await copy.addInitScript((key) => sessionStorage.setItem("web-session", key), session);
  await copy.goto(`http://localhost:${port}/`);
  await widget(copy, "dbgTabel").waitFor();
  for (const number of [3, 4, 6, 7]) {
    await scan(copy, `F10000${number}`);
    await becomes(() => widget(copy, "pnlMesajMare").textContent(), `Fereastră ${number}`);
  }
  await page.getByRole("button", { name: "Continuă aici" }).click();
  await page.locator(".curtain").waitFor({ state: "hidden" });
  await scan(page, "F100002");
  await becomes(() => widget(page, "pnlMesajMare").textContent(), "Fereastră 2");
  await copy.getByText("Pagina este deschisă în altă fereastră").waitFor();
});
