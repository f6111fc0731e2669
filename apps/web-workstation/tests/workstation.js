// The server on a plant of its own for the tests of a file, and what a worker does with its pages.
import { execFileSync } from "node:child_process";
import { randomInt } from "node:crypto";

import {
  becomes,
  cookie,
  glimpse,
  notices,
  openPage,
  scan,
  start,
  widget,
} from "../../../platform/web/client/tests/harness.js";
import { startPrintAgent } from "./print_agent.js";

export { becomes, cookie, glimpse, notices, openPage, scan, widget };

export const plant = JSON.parse((await start(process.env.WEB_WORKSTATION)).line);

/** What a statement on the plant's tracking tables answers. */
export function sql(statement) {
  const [PGHOST, PGPORT, PGUSER, PGPASSWORD] = process.env.TEST_POSTGRES.split(" ");
  const PGOPTIONS = "-c search_path=ovtarkon";
  const env = { ...process.env, PGHOST, PGPORT, PGUSER, PGPASSWORD, PGOPTIONS };
  return String(execFileSync("psql", ["-XAtc", statement, plant.database], { env })).trim();
}

/** Gives a configuration frames of these kinds, side by side. */
export function showFrames(configuration, kinds) {
  const parts = ([first, ...rest]) =>
    `<SidePanel Region="west" Width="${Math.round(100 / (rest.length + 1))}%" PanelType="${first}"/>` +
    `<CenterPanel PanelType="${rest[0]}">${rest.length > 1 ? parts(rest) : ""}</CenterPanel>`;
  sql(
    `UPDATE ConfigClientSrv SET Forma='<Base>${parts(kinds)}</Base>' WHERE Cod='${configuration}'`,
  );
}

export async function logIn(page, badge) {
  await widget(page, "cbxLimba").waitFor();
  await scan(page, badge);
  await widget(page, "pnlJos").waitFor();
}

/** Logs in at a workstation, in Romanian. `cookies` are named without their prefix. */
export async function workAt(t, configuration, { badge = plant.badge, cookies, prepare } = {}) {
  const all = { CodConfig: configuration, Lang: "Romana", FullScr: "no", ...cookies };
  const url = `http://localhost:${plant.port}`;
  const page = await openPage(t, plant.port, async (page) => {
    await page
      .context()
      .addCookies(
        Object.entries(all).map(([name, value]) => ({ name: `TalloxSrv_${name}`, value, url })),
      );
    await prepare?.(page);
  });
  await logIn(page, badge);
  return page;
}

/** Scans, and waits until an answer with that text shows: maybe the one before. */
export async function read(page, code, text = "OK") {
  await scan(page, code);
  await becomes(() => field(page, "edtInput").inputValue(), code);
  await page.getByRole("status").getByText(text).and(page.locator(":visible")).waitFor();
}

export const field = (page, name) => widget(page, name).locator("input, textarea, select").first();
export const rows = (page, name) => widget(page, name).locator(".grid-row");
export const background = (element) => element.evaluate((e) => getComputedStyle(e).backgroundColor);
export const button = (page, name) => page.getByRole("button", { name, exact: true });

/** The address of a picture, once it shows. */
export async function picture(page, name) {
  const image = widget(page, name).first().locator("img");
  await becomes(() => image.evaluate((e) => !e.hidden && e.complete && e.naturalWidth > 0), true);
  return image.getAttribute("src");
}

/** The port is fixed, so each agent gets an address of this computer for itself. */
export function printAgent(t) {
  const host = `127.${randomInt(1, 255)}.${randomInt(255)}.${randomInt(1, 255)}`;
  const agent = { host, jobs: [] };
  agent.start = async () =>
    (agent.stop = await startPrintAgent(host, (job) => agent.jobs.push(job)));
  t.after(() => agent.stop?.());
  return agent;
}
