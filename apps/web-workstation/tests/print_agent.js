// A print agent that prints nothing: it names its printers, and keeps what it is given.
//
//     node print_agent.js     listens on this computer and tells what would be printed
import { once } from "node:events";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";

const tools = createRequire(new URL("../../../platform/web/client/", import.meta.url));
const { WebSocketServer } = tools("ws");

export const printers = ["HP 1", "Etichete hală"];

/** `printed` is called with each job, its texts and tables decoded. Answers what stops the agent. */
export async function startPrintAgent(host, printed) {
  const server = new WebSocketServer({ host, port: 56001 });
  server.on("connection", (socket) =>
    socket.on("message", (text) => {
      const { action, ...job } = JSON.parse(text);
      if (action === "GetSettings") {
        const PrnList = Buffer.from(printers.join("\r\n"), "utf16le").toString("hex").toUpperCase();
        socket.send(JSON.stringify({ action: "settings", PrnList }));
      } else if (action === "print") {
        const PrnName = bytes(job.PrnName).toString("utf16le");
        printed({ ...job, PrnName, doc: bytes(job.doc), cdsTexteSup: bytes(job.cdsTexteSup) });
      }
    }),
  );
  await once(server, "listening");
  return () => {
    for (const socket of server.clients) socket.terminate();
    return new Promise((resolve) => server.close(resolve));
  };
}

function bytes(digits) {
  if (!/^[0-9A-F]*$/.test(digits) || digits.length % 2) throw new Error("No hexadecimal bytes");
  return Buffer.from(digits, "hex");
}

if (process.argv[1] === fileURLToPath(import.meta.url))
  await startPrintAgent("localhost", ({ docIndex, doc, NrBucatiTotal, PrnName }) =>
    console.log(
      `Document ${docIndex + 1}, ${doc.length} bytes, ${NrBucatiTotal} × on "${PrnName}"`,
    ),
  );
