/*
 * Runs a real server on the loopback address over a temporary page folder and checks what it
 * answers to plain HTTP requests. The folder and server are made once and shared by the tests,
 * which only read from them. A helper sends each request with this run's cookie and the page's
 * host unless a test replaces them, and gathers status, headers and body for comparison.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { pageFiles } from "./page-files.ts";
import { type StudioServer, startServer } from "./server.ts";

/** Five megabytes, each byte another than its neighbours */
const film = Buffer.from(Array.from({ length: 5_000_000 }, (_, index) => index % 251));
let server: StudioServer;
let folder = "";
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), "vemble-page-"));
  const page = join(folder, "page");
  mkdirSync(join(page, "assets"), { recursive: true });
  // Lies beside the page's folder, one step up, so a path that climbed out would find a real file
  // and the 404 below would fail.
  writeFileSync(join(folder, "secret.txt"), "secret");
  writeFileSync(join(page, "index.html"), "the studio");
  writeFileSync(join(page, "assets/worker-Ab12Cd34.js"), "");
  writeFileSync(join(page, "art.webp"), "");
  writeFileSync(join(page, "film.mp4"), film);
  server = await startServer([pageFiles(page)]);
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});

const host = "app.vemble.localhost";
/**
 * Later headers win, so a test can spoil the cookie or host. Node's `request` sends the path as
 * written, where `fetch` would resolve the dots before sending.
 */
function ask(path: string, headers: Record<string, string> = {}, method = "GET") {
  const cookie = `${server.cookie.name}=${server.cookie.value}`;
  return new Promise<{ status?: number; headers: Record<string, unknown>; body: string }>(
    (resolve, reject) => {
      const options = { port: server.port, path, method, headers: { host, cookie, ...headers } };
      const asked = request(options, (answer) => {
        let body = "";
        // One character for each byte, so the body's length counts bytes and `charCodeAt` gives a
        // byte's value; UTF-8 would garble the film.
        answer.setEncoding("latin1");
        answer.on("data", (data) => (body += data));
        answer.on("end", () => resolve({ status: answer.statusCode, headers: answer.headers, body }));
      });
      asked.on("error", reject).end();
    },
  );
}

test("only the studio's own page is answered", async () => {
  expect((await ask("/")).body).toBe("the studio");
  // Without the secret, a GET of "/" is sent again by a 307 rather than refused, so the body is
  // checked here and not the status.
  expect((await ask("/", { cookie: "" })).body).not.toContain("studio");
  // The value has 2 digits where the secret has 64. The lengths are compared first because
  // `timingSafeEqual` throws on unequal ones.
  expect((await ask("/index.html", { cookie: "vemble=00" })).status).toBe(403);
  expect((await ask("/", { host: "127.0.0.1" })).status).toBe(403);
  expect((await ask("/", { origin: "https://example.com" })).status).toBe(403);
});

test("no path leaves the page's folder", async () => {
  // The first two become "/secret.txt" when the server parses the address, while "%2f" stays
  // encoded until later. "%zz" can't be decoded at all, and the last path names a folder.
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

test("files are handed out by parts, and only so much at a time to who names no end", async () => {
  const size = film.length;
  // The Range header, then the expected status, Content-Range and body length. An open end is cut
  // at 4 MiB, so "bytes=0-" ends at 4194303; a film shorter than that wouldn't show it.
  const cases: [string, number, string | undefined, number][] = [
    ["", 200, undefined, size],
    ["bytes=10-19", 206, `bytes 10-19/${size}`, 10],
    ["bytes=-500", 206, `bytes ${size - 500}-${size - 1}/${size}`, 500],
    ["bytes=0-", 206, `bytes 0-${2 ** 22 - 1}/${size}`, 2 ** 22],
    [`bytes=${size - 5}-${size + 100}`, 206, `bytes ${size - 5}-${size - 1}/${size}`, 5],
    [`bytes=${size}-`, 416, `bytes */${size}`, 0],
  ];
  for (const [range, status, said, length] of cases) {
    const answer = await ask("/film.mp4", range ? { range } : {});
    expect([answer.status, answer.headers["content-range"], answer.body.length]).toEqual([
      status,
      said,
      length,
    ]);
    // The first number of Content-Range is where the part starts, or 0 for the whole file. For the
    // last 500 bytes that is 4999500, whose byte is 4999500 % 251 = 82.
    const start = Number(/\d+/.exec(said ?? "")?.[0] ?? 0);
    if (length) expect(answer.body.charCodeAt(0)).toBe(film[start]);
  }
  const head = await ask("/film.mp4", {}, "HEAD");
  expect([head.status, head.headers["content-length"], head.headers["accept-ranges"]]).toEqual([
    200,
    String(size),
    "bytes",
  ]);
});
