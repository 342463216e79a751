// npm start: brings what is missing, builds what has changed, opens the studio.
import { setUp } from "./setup.mjs";

setUp();
const { ensureBuilt } = await import("./build.mjs");
await ensureBuilt();
await import("../dist/host/main.js");
