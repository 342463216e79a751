// npm run demo: the studio with a Plimsa of its own beside it, to sign in, post and share for a try.
import { mkdirSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { startService } from "./service.mjs";

const usualPort = 4640;
const folder = fileURLToPath(new URL("../.build/demo/", import.meta.url));
mkdirSync(folder, { recursive: true });
const setup = { file: `${folder}state.json` };
const service = await startService({ ...setup, port: usualPort }).catch(() => startService(setup));
process.env.VEMBLE_PLIMSA_ORIGIN = service.origin;
console.log(`Plimsa, for this demo alone: ${service.origin} · its switches: ${service.origin}/switches`);
service.unref();
await import("../scripts/start.cjs");
