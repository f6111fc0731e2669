import assert from "node:assert/strict";
import { test } from "node:test";

import { printers } from "./print_agent.js";
import {
  becomes,
  button,
  cookie,
  field,
  notices,
  openPage,
  picture,
  plant,
  printAgent,
  read,
  rows,
  scan,
  sql,
  widget,
  workAt,
} from "./workstation.js";

async function openSettings(page, tab) {
  await widget(page, "btnSetari").click();
  await page.getByRole("tab", { name: tab }).click();
}

async function closeSettings(page) {
  await button(page, "Închide").click();
  await widget(page, "pnlJos").waitFor();
}

async function dismiss(page, message) {
  await page.getByRole("alertdialog").getByText(message).waitFor();
  await button(page, "OK").click();
}

async function editCell(page, row, column, text) {
  await row.locator(".grid-cell").nth(column).click();
  await page.locator(".grid-editor").fill(text);
  await page.keyboard.press("Enter");
}

/** Silence of that many milliseconds. */
function wav(milliseconds) {
  const header = Buffer.from(
    "RIFF....WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data....",
    "latin1",
  );
  const samples = Buffer.alloc(8 * milliseconds, 128);
  header.writeUInt32LE(36 + samples.length, 4);
  header.writeUInt32LE(samples.length, 40);
  return Buffer.concat([header, samples]);
}

test("a sound is uploaded, and heard with each registered read", async (t) => {
  const prepare = (page) =>
    page.addInitScript(() => {
      window.heard = [];
      const { play } = HTMLMediaElement.prototype;
      HTMLMediaElement.prototype.play = function () {
        this.addEventListener("ended", () => window.heard.push(Math.round(this.duration * 1000)));
        return play.call(this);
      };
    });
  const page = await workAt(t, "P4", { badge: plant.admin, prepare });
  const heard = () => page.evaluate(() => window.heard.join());
  const upload = async (name, buffer) => {
    const chooser = page.waitForEvent("filechooser");
    await widget(page, "uploadSunetOK").click();
    await (await chooser).setFiles({ name, mimeType: "audio/wav", buffer });
  };
  await openSettings(page, "Configurații");
  await upload("pagina.wav", Buffer.from("<script>alert(1)</script>"));
  await dismiss(page, "nu este un sunet");
  await notices(page, "prea mare", () => upload("lung.wav", wav(300_000)));
  await notices(page, "nu poate reda", () => upload("stricat.wav", wav(0).subarray(0, 16)));
  await upload("..\\..\\bun.wav", wav(120));
  await becomes(() => field(page, "FisierSunetOK").inputValue(), "bun.wav");
  await becomes(heard, "120");
  await closeSettings(page);

  await read(page, "NOTHING", "negăsit");
  await read(page, plant.inWork);
  await becomes(heard, "120,120");
});

test("a changed layout shows at once, with what was read", async (t) => {
  const page = await workAt(t, "P3", { badge: plant.admin });
  await read(page, plant.inWork);
  await openSettings(page, "Configurații");
  await widget(page, "btnModificaForma").click();
  await page.getByRole("treeitem", { name: "Base" }).click();
  await widget(page, "btnSterge").click();
  await becomes(() => page.getByRole("treeitem", { name: "SidePanel" }).count(), 0);
  await widget(page, "btnVertical").click();
  await page.getByRole("treeitem", { name: "SidePanel" }).click();
  await page.getByLabel("Tip cadran").selectOption("Text");
  await page.getByLabel("Poziție").selectOption("Jos");
  await field(page, "cbxHeightType").selectOption("px");
  await widget(page, "frmEditareForma").getByLabel("Înălțime").fill("240");
  await button(page, "OK").click();
  await closeSettings(page);
  await becomes(async () => (await field(page, "UniMemo1").inputValue()) !== "", true);
  assert.equal(await widget(page, "dbgTabel").count(), 0);
  const frame = page.locator(".framed", { has: widget(page, "UniMemo1") });
  assert.equal((await frame.boundingBox()).height, 240);

  await openSettings(page, "Configurații");
  await field(page, "Forma").fill('<Base ID="1"><SidePanel PanelType="x"/></Base>');
  await button(page, "Închide").click();
  await page.getByRole("alertdialog").waitFor();
  await button(page, "OK").click();
  await read(page, plant.notStarted); // no frames, but the work goes on
});

test("a configuration is added, offered to browsers, hidden and deleted", async (t) => {
  const prepare = (page) => page.setViewportSize({ width: 1280, height: 500 }); // not all fit
  const page = await workAt(t, "", { badge: plant.admin, prepare });
  const current = rows(page, "dbgConfigClient").and(page.locator("[aria-selected=true]"));
  const isOffered = async () => {
    const other = await openPage(t, plant.port);
    await field(other, "cbxDenConfig").getByText("Sudare").waitFor({ state: "attached" });
    return (await field(other, "cbxDenConfig").getByText("Vopsire").count()) === 1;
  };
  const stored = () => sql("SELECT Post, ExVizualizare FROM ConfigClientSrv WHERE Cod='V1'");
  await openSettings(page, "Configurații");
  await button(page, "Adaugă").click();
  await current.locator(".grid-editor:focus").waitFor();
  await editCell(page, current, 1, "Vopsire");
  await widget(page, "dbnConfigClient").getByText("Salvează").click();
  await dismiss(page, "Completați coloana „Cod”.");
  for (const [column, text] of ["V1", "Vopsire", "4"].entries())
    await editCell(page, current, column, text);
  await widget(page, "dbnConfigClient").getByText("Salvează").click();
  await becomes(stored, "4|");
  assert.equal(await isOffered(), true);
  await field(page, "ExVizualizare").check();
  await becomes(stored, "4|X");
  assert.equal(await isOffered(), false);
  await button(page, "Șterge").click();
  await button(page, "Da").click();
  await becomes(stored, "");
  await closeSettings(page);
  await scan(page, plant.inWork); // a browser without a configuration is no workstation
  await dismiss(page, "Setați numărul postului!");
});

test("margins belong to their document", async (t) => {
  const page = await workAt(t, "P2", { badge: plant.admin });
  await openSettings(page, "Ajustare documente");
  await picture(page, "UniImageDoc");
  await button(page, "3").click();
  await page.getByLabel("Stânga").fill("x");
  await button(page, "Aplică").click();
  await dismiss(page, "Stânga: Nu este un număr");
  for (const [label, value] of Object.entries({ Stânga: "5", Dreapta: "6", Sus: "7", Jos: "8" }))
    await page.getByLabel(label, { exact: true }).fill(value);
  await button(page, "Aplică").click();
  await becomes(
    () => sql("SELECT DocFerBorder FROM Posturi WHERE Cod=2"),
    "0 0 0 0\r\n\r\n5 6 7 8",
  );
  await button(page, "Accesorii").click();
  await becomes(() => page.getByLabel("Stânga").inputValue(), "0");
  await button(page, "Ferestre").click();
  await becomes(() => page.getByLabel("Stânga").inputValue(), "5");

  // Another administrator has changed the second document meanwhile, and the left of this one.
  sql("UPDATE Posturi SET DocFerBorder='0 0 0 0\r\n1 2 3 4\r\n4 6 7 8' WHERE Cod=2");
  await page.getByLabel("Jos", { exact: true }).fill("9");
  await button(page, "Aplică").click();
  await becomes(
    () => sql("SELECT DocFerBorder FROM Posturi WHERE Cod=2"),
    "0 0 0 0\r\n1 2 3 4\r\n4 6 7 9",
  );
});

test("texts that another administrator has changed meanwhile stay", async (t) => {
  const page = await workAt(t, "P6", { badge: plant.admin });
  await openSettings(page, "Ajustare documente");
  await page.getByRole("tab", { name: "Texte suplimentare" }).click();
  await button(page, "Adaugă").click();
  await editCell(page, rows(page, "dbgTexteSup").first(), 0, "2");
  const save = () => widget(page, "btnSaveCdsTexteSup").click();
  await notices(page, "a fost salvat", save);
  sql("UPDATE Posturi SET cdsTexteSup=NULL WHERE Cod=6");
  await save();
  await dismiss(page, "Altcineva a schimbat textele");
  await becomes(() => rows(page, "dbgTexteSup").count(), 0);
  assert.equal(sql("SELECT cdsTexteSup FROM Posturi WHERE Cod=6"), "");
});

test("each read is printed where this browser says, with the workstation's texts", async (t) => {
  const agent = printAgent(t);
  await agent.start();
  const page = await workAt(t, "P5", { badge: plant.admin });
  await openSettings(page, "Ajustare documente");
  await page.getByRole("tab", { name: "Texte suplimentare" }).click();
  await button(page, "Adaugă").click();
  const text = rows(page, "dbgTexteSup").first();
  await editCell(page, text, 0, "2");
  await text.locator(".grid-cell").nth(1).click();
  await page.locator(".grid-editor").selectOption("time");
  await notices(page, "a fost salvat", () => widget(page, "btnSaveCdsTexteSup").click());

  await page.getByRole("tab", { name: "Setări locale" }).click();
  await page.getByLabel("Cod stație").fill("TABLETA-2");
  await page.getByLabel("Locație").fill(" HALA ");
  await field(page, "edtPrinterServer").fill(agent.host);
  await page.keyboard.press("Tab");
  await page.getByLabel("Document 2").selectOption(printers[1]);
  await field(page, "cbxPrintDocXAuto").selectOption("2");
  await closeSettings(page);
  await read(page, plant.inWork);
  await becomes(() => agent.jobs.length, 1);
  const [{ docIndex, PrnName, cdsTexteSup }] = agent.jobs;
  assert.deepEqual([docIndex, PrnName], [1, printers[1]]);
  assert.ok(cdsTexteSup.includes(Buffer.from("time", "utf16le")));
  assert.equal((await cookie(page, "TalloxSrv_Statie")).value, "TABLETA-2");
  assert.equal((await cookie(page, "TalloxSrv_Locatie")).value, "HALA");
});

test("the server's settings hold for new browsers and for the counter", async (t) => {
  const page = await workAt(t, "P7", { badge: plant.admin });
  await read(page, plant.notStarted);
  await widget(page, "lblNrFerAzi").getByText("1/zi").waitFor();
  await openSettings(page, "Setări pe server");
  await page.getByLabel("Limbă").selectOption("Română");
  await page.getByLabel("Temă").selectOption("graphite");
  await field(page, "edtListaPosturiAuto").fill("3, x,7");
  await field(page, "edtCoefMulAfisCitiri").fill("abc");
  await button(page, "Închide").click();
  await dismiss(page, "Nu este un număr (abc)");
  await openSettings(page, "Setări pe server");
  await field(page, "edtCoefMulAfisCitiri").fill("12");
  await closeSettings(page);
  await widget(page, "lblNrFerAzi").getByText("12/zi").waitFor();
  await openSettings(page, "Setări pe server");
  assert.equal(await field(page, "edtListaPosturiAuto").inputValue(), "3,7");
  await page.getByRole("tab", { name: "Informații" }).click();
  await becomes(() => page.getByLabel("Lățime").inputValue(), "1280");

  const fresh = await openPage(t, plant.port);
  await becomes(() => fresh.getByLabel("Temă").inputValue(), "graphite");
});
