import assert from "node:assert/strict";
import { test } from "node:test";

import {
  becomes,
  openPage,
  scan,
  start,
  widget,
} from "../../../platform/web/client/tests/harness.js";

const plant = JSON.parse((await start(process.env.WEB_WORKSTATION)).line);

/** Logs in at a workstation. */
async function workAt(t, configuration, badge = plant.badge, prepare = () => {}) {
  const page = await openPage(t, plant.port, async (page) => {
    await page.context().addCookies([
      { name: "TalloxSrv_CodConfig", value: configuration, url: `http://localhost:${plant.port}` },
      { name: "TalloxSrv_Lang", value: "Romana", url: `http://localhost:${plant.port}` },
    ]);
    await prepare(page);
  });
  await widget(page, "cbxLimba").waitFor();
  await scan(page, badge);
  await widget(page, "pnlJos").waitFor();
  return page;
}

const color = (page, name) =>
  widget(page, name)
    .locator("input")
    .evaluate((input) => getComputedStyle(input).backgroundColor);
const accepted = "rgb(0, 255, 0)";
const refused = "rgb(255, 0, 0)";
const picture = (page, name) =>
  widget(page, name)
    .locator("img")
    .evaluate((image) => image.naturalWidth > 0);

test("a new browser chooses its workstation, and remembers it", async (t) => {
  const page = await openPage(t, plant.port);
  await widget(page, "cbxLimba").waitFor();
  await scan(page, "CONF:P5");
  await becomes(() => widget(page, "cbxDenConfig").locator("select").inputValue(), "Feronerie");
  await scan(page, "NOBODY");
  await becomes(() => color(page, "edtInput"), refused);
  await page.reload();
  await becomes(() => widget(page, "cbxDenConfig").locator("select").inputValue(), "Feronerie");
  const cookies = await page.context().cookies();
  const kept = cookies.filter(({ name }) => name.startsWith("TalloxSrv_"));
  assert.equal(kept.length, 8);
});

test("reads are answered with their colours, cancelled and marked as defect", async (t) => {
  const page = await workAt(t, "P5");
  const answers = async (code, panel, text, inputColor = accepted) => {
    await scan(page, code);
    await widget(page, panel).getByText(text).waitFor();
    await becomes(() => color(page, "edtInput"), inputColor);
  };
  await answers(plant.notStarted, "pnlMesajJos", "OK");
  await becomes(() => picture(page, "UniImage1").catch(() => true), true);
  await widget(page, "lblNrFerAzi").getByText("Ferestre: 1/zi").waitFor();
  await answers("CANCEL", "pnlMesajMare", "anulat");
  await widget(page, "lblNrFerAzi").getByText("Ferestre: 0/zi").waitFor();
  await answers("123456789", "pnlMesajMare", "negăsit", refused);
  await answers(plant.notStarted, "pnlMesajJos", "OK");
  await answers("DEFECT1", "pnlMesajMare", "Zgârietură pe profil");

  await scan(page, plant.admin); // two may work here
  await widget(page, "lblNumeUser").getByText("Admin").waitFor();
  await becomes(() => widget(page, "edtInput").locator("input").inputValue(), "");
  await scan(page, "logout");
  await widget(page, "cbxLimba").waitFor();
});

test("what is typed into a text stays there", async (t) => {
  const page = await workAt(t, "P10");
  await scan(page, plant.inWork);
  await widget(page, "pnlMesajJos").getByText("OK").waitFor();
  const location = widget(page, "Memo1").locator("textarea");
  await location.fill("<b>R7</b>");
  await scan(page, plant.notStarted); // a script's keys change no text
  await page.getByRole("button", { name: "Salvează" }).click();
  await scan(page, plant.inWork);
  await becomes(() => location.inputValue(), "<b>R7</b>");
});

test("the administrator changes what a workstation shows", async (t) => {
  const page = await workAt(t, "P3", plant.admin);
  await widget(page, "btnSetari").click();
  const grid = widget(page, "dbgConfigClient");
  await grid.locator(".grid-row", { hasText: "Sudare" }).click();
  const upload = async (name, content) => {
    const [chooser] = await Promise.all([
      page.waitForEvent("filechooser"),
      widget(page, "uploadSunetOK").click(),
    ]);
    await chooser.setFiles({ name, mimeType: "audio/wav", buffer: Buffer.from(content) });
  };
  await upload("pagina.wav", "<script>alert(1)</script>");
  await page.getByRole("alertdialog").getByText("nu este un sunet").waitFor();
  await page.getByRole("button", { name: "OK" }).click();
  await upload("ok.wav", "RIFF\x24\0\0\0WAVEfmt ");
  await becomes(() => widget(page, "FisierSunetOK").locator("input").inputValue(), "ok.wav");
  await widget(page, "btnModificaForma").click();
  await page.getByRole("treeitem", { name: "Base" }).click();
  await widget(page, "btnSterge").click();
  await widget(page, "btnVertical").click();
  await page.getByRole("treeitem", { name: "SidePanel" }).click();
  await page.getByLabel("Tip cadran").selectOption("Text");
  await page.getByRole("button", { name: "OK" }).click();
  await page.getByRole("button", { name: "Închide" }).click();
  await widget(page, "UniMemo1").waitFor();
  assert.equal(await widget(page, "dbgTabel").count(), 0);
  await scan(page, plant.inWork);
  await becomes(async () => (await widget(page, "UniMemo1").locator("textarea").inputValue()) !== "", true);
});

test("documents are printed by the agent beside the browser", async (t) => {
  const printed = [];
  const page = await workAt(t, "P5", plant.badge, (page) =>
    page.routeWebSocket("ws://localhost:56001/", (agent) =>
      agent.onMessage((message) => printed.push(JSON.parse(message))),
    ),
  );
  await scan(page, plant.inWork);
  await widget(page, "pnlMesajJos").getByText("OK").waitFor();
  await scan(page, "PRINTDOC2");
  await becomes(() => printed.length, 1);
  assert.equal(printed[0].action, "print");
  assert.equal(printed[0].docIndex, 1);
  assert.match(printed[0].doc, /^([0-9A-F]{2}){100,}$/);

  const lonely = await workAt(t, "P5", plant.badge, (page) =>
    page.routeWebSocket("ws://localhost:56001/", (agent) => agent.close()),
  );
  await scan(lonely, plant.inWork);
  await widget(lonely, "pnlMesajJos").getByText("OK").waitFor();
  await scan(lonely, "PRINTDOC1");
  await widget(lonely, "pnlMesajJos").getByText("nu a fost tipărit").waitFor();
});
