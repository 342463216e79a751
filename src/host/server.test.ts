import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { pageFiles } from "./page-files.ts";
import { type StudioServer, startServer } from "./server.ts";

let server: StudioServer;
let folder = "";
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), "vemble-page-"));
  const page = join(folder, "page");
  mkdirSync(join(page, "assets"), { recursive: true });
  writeFileSync(join(folder, "secret.txt"), "secret");
  writeFileSync(join(page, "index.html"), "the studio");
  writeFileSync(join(page, "assets/worker-Ab12Cd34.js"), "");
  writeFileSync(join(page, "art.webp"), "");
  server = await startServer([pageFiles(page)]);
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});

const host = "app.vemble.localhost";
function ask(path: string, headers: Record<string, string> = {}) {
  const cookie = `${server.cookie.name}=${server.cookie.value}`;
  return new Promise<{ status?: number; headers: Record<string, unknown>; body: string }>(
    (resolve, reject) => {
      const asked = request({ port: server.port, path, headers: { host, cookie, ...headers } }, (answer) => {
        let body = "";
        answer.on("data", (data) => (body += data));
        answer.on("end", () => resolve({ status: answer.statusCode, headers: answer.headers, body }));
      });
      asked.on("error", reject).end();
    },
  );
}

test("only the studio's own page is answered", async () => {
  expect((await ask("/")).body).toBe("the studio");
  expect((await ask("/", { cookie: "" })).body).not.toContain("studio");
  expect((await ask("/index.html", { cookie: "vemble=00" })).status).toBe(403);
  expect((await ask("/", { host: "127.0.0.1" })).status).toBe(403);
  expect((await ask("/", { origin: "https://example.com" })).status).toBe(403);
});

test("no path leaves the page's folder", async () => {
  for (const path of [
    "/../secret.txt",
    "/%2e%2e/secret.txt",
    "/..%2fsecret.txt",
    "/%00",
    "/%zz",
    "/assets/",
  ]) {
    expect((await ask(path)).status).toBe(404);
  }
});

test("what is named by its content lasts for a year, the page itself is asked for each time", async () => {
  const kept = async (path: string) => (await ask(path)).headers["cache-control"];
  expect(await kept("/assets/worker-Ab12Cd34.js")).toContain("max-age=31536000");
  expect(await kept("/art.webp")).toBe("no-cache");
  const { headers } = await ask("/");
  expect(headers["cache-control"]).toBe("no-cache");
  expect(headers["content-security-policy"]).toContain("default-src 'self'");
  expect(headers["x-content-type-options"]).toBe("nosniff");
});
