// Bundles the client, and writes it as a C++ file that holds every asset:
//
//     node build.js ESBUILD OUTPUT.cpp
import { execFileSync } from "node:child_process";
import { createHash } from "node:crypto";
import { readFileSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { gzipSync } from "node:zlib";

const [esbuild, output] = process.argv.slice(2);
const folder = fileURLToPath(new URL(".", import.meta.url));
const types = {
  js: "text/javascript; charset=utf-8",
  css: "text/css; charset=utf-8",
  html: "text/html; charset=utf-8",
  json: "application/json; charset=utf-8",
  svg: "image/svg+xml; charset=utf-8",
  woff2: "font/woff2",
};

// The program, not its module, which each system keeps elsewhere.
const bundled = `${output}.bundled`;
rmSync(bundled, { recursive: true, force: true });
const options = [
  "--bundle",
  "--minify",
  "--target=chrome100,firefox100,safari15",
  "--legal-comments=inline",
  "--loader:.woff2=file",
  "--public-path=/assets",
  "--log-level=warning",
];
execFileSync(esbuild, ["src/main.ts", `--outdir=${bundled}`, ...options], {
  cwd: folder,
  stdio: "inherit",
});

const assets = ["texts.json", "icon.svg"].map((name) => [
  name,
  readFileSync(`${folder}src/${name}`),
  false,
]);
let page = readFileSync(`${folder}src/index.html`, "utf8");
for (const name of readdirSync(bundled)) {
  const contents = readFileSync(`${bundled}/${name}`);
  // Browsers keep assets for good, so each version has a name of its own.
  if (name.endsWith(".woff2")) {
    assets.push([name, contents, false]); // named and packed already
    continue;
  }
  const hash = createHash("sha256").update(contents).digest("hex").slice(0, 12);
  const ownName = name.replace(".", `-${hash}.`);
  page = page.replace(`/assets/${name}`, `/assets/${ownName}`);
  assets.push([ownName, gzipSync(contents, { level: 9 }), true]);
}
assets.push(["index.html", Buffer.from(page), false]);

const described = assets.map(([name, content, isZipped]) => {
  const type = types[name.split(".").pop()];
  const text = [...content].map((byte) => `\\${byte.toString(8).padStart(3, "0")}`).join("");
  const lines = text.match(/.{1,4000}/g).map((line) => `"${line}"`);
  return `{"${name}", "${type}", {\n${lines.join("\n")}, ${content.length}}, ${isZipped}},`;
});
writeFileSync(
  output,
  `#include "platform/web/internal/assets.h"

const TAsset* FindAsset(const QByteArray& name) {
    static const TAsset assets[] = {
${described.join("\n")}
    };
    for (const TAsset& asset : assets)
        if (name == asset.Name)
            return &asset;
    return nullptr;
}
`,
);
