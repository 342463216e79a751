// npm run dev: the studio's window on the sources themselves; the page follows every change.
import { createServer as createPort } from "node:net";
import { setUp } from "./setup.mjs";

setUp();
const { createServer } = await import("vite");
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
const port = await freePort();
// The window's page comes by way of the host; its news of changes come directly.
const ws = { protocol: "ws", host: "127.0.0.1", clientPort: port };
const server = await createServer({ server: { port, strictPort: true, ws } });
await server.listen();
process.env.VEMBLE_DEV ??= "1";
process.env.VEMBLE_PAGE_SERVER = `http://127.0.0.1:${port}`;
server.httpServer.unref();
await import("../dist/host/main.js");

function freePort() {
  return new Promise((resolve) => {
    const probe = createPort().listen(0, "127.0.0.1", () => {
      const { port } = probe.address();
      probe.close(() => resolve(port));
    });
  });
}
