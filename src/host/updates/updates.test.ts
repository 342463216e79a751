import { createHash, generateKeyPairSync, randomBytes, sign } from "node:crypto";
import { EventEmitter } from "node:events";
import { chmodSync, existsSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { UpdateState } from "../../bridge/records.ts";
import { writeBlockMap } from "./block-map.ts";
import { handToPlatformUpdater, type PlatformUpdater } from "./installers.ts";
import { createUpdater } from "./updater.ts";
import { isNewer } from "./version-order.ts";

// Numbers compare as numbers, so 10 is above 9. A finished version is above its betas, a longer
// beta above its shorter beginning, a word above a number, and a missing last part doesn't make a
// version older than one with a zero.
test.each([
  ["1.10.0", "1.9.2", true],
  ["1.2.0", "1.2.0-beta.2", true],
  ["1.2.0-beta.10", "1.2.0-beta.9", true],
  ["1.2.0-beta", "1.2.0-beta.1", false],
  ["1.2.0-rc", "1.2.0-2", true],
  ["1.2", "1.2.0", false],
])("%s is newer than %s: %s", (one, other, answer) => {
  expect(isNewer(one, other)).toBe(answer);
});

/**
 * The feed verifies with no digest named, which suits Ed25519 keys.
 */
const keys = generateKeyPairSync("ed25519");
const key = keys.publicKey.export({ type: "spki", format: "pem" }).toString();

/** An installer that notes that it ran, with much in it */
const installer = (log: string, body: Buffer) =>
  Buffer.concat([Buffer.from(`#!/bin/sh\necho "$@" > '${log}'\nexit 0\n#`), body]);

/** A feed with a release, and a studio that follows it */
async function setUp(files: Record<string, Buffer> = {}) {
  const folder = mkdtempSync(join(tmpdir(), "vemble-updates-"));
  const log = join(folder, "ran");
  // Base64 makes 2,000,000 characters without a line break, so all of it stays in the script's
  // last comment. With blocks of at most 262,144 bytes that gives at least eight of them, enough
  // to see which are reused.
  const body = Buffer.from(randomBytes(1_500_000).toString("base64"));
  const release = installer(log, body);
  const feed: Record<string, Buffer> = {};
  // Publishes a signed manifest, the file and its map twice: under the plain name for updates to
  // this version, and below the version for later updates away from it.
  const announce = (version: string, content: Buffer, name = "Vemble.exe") => {
    const sha256 = createHash("sha256").update(content).digest("hex");
    const manifest = {
      version,
      notes: ["Quicker"],
      win: { x64: { exe: name, size: content.length, sha256 } },
    };
    const text = Buffer.from(JSON.stringify(manifest));
    Object.assign(feed, {
      "/latest.json": text,
      "/latest.json.sig": Buffer.from(sign(null, text, keys.privateKey).toString("base64")),
      [`/${name}`]: content,
      [`/${name}.blockmap`]: writeBlockMap(content),
      [`/${version}/${name}.blockmap`]: writeBlockMap(content),
    });
  };
  announce("2.0.0", release);
  // Comes after announce, so a file given here replaces the right one while signature and checksum
  // still belong to the original.
  Object.assign(feed, files);
  let sent = 0;
  const server = createServer((request, response) => {
    // Only the path counts, because manifests are asked for with a changing "t" in the query.
    const content = feed[new URL(request.url!, "http://feed").pathname];
    if (!content) return response.writeHead(404).end();
    const [, from, to] = /^bytes=(\d+)-(\d+)$/.exec(request.headers.range ?? "") ?? [];
    // The last byte of a range is included: bytes=100-159 becomes subarray(100, 160), which is 60
    // bytes.
    const part = from === undefined ? content : content.subarray(Number(from), Number(to) + 1);
    // Counts the body of every file found, manifests and maps as well.
    sent += part.length;
    response.writeHead(from === undefined ? 200 : 206).end(part);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  onTestFinished(() => void server.close());
  const states: UpdateState[] = [];
  const closing: Promise<void>[] = [];
  // Studios of one setUp share their folders, so a later one finds the base that an earlier one
  // kept.
  const studio = (version: string) =>
    createUpdater({
      base: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
      ...{ key, version, platform: "win32", arch: "x64", auto: false, channel: "stable" },
      folder: join(folder, "Updates"),
      downloads: folder,
      changed: (state) => states.push(state),
      // Runs the action at once and keeps its promise, so a test can wait for it or look at its
      // rejection.
      closeThen: (action) => closing.push(action()),
    });
  return { folder, log, body, feed, announce, studio, states, closing, sent: () => sent };
}

test("a newer release is fetched, checked and installed; the next one fetches only what has changed", async () => {
  const { log, body, announce, studio, closing, sent } = await setUp();
  const first = studio("1.0.0");
  // auto is off, so the state rests at "available" until the test asks for the download.
  expect(await first.handlers.check()).toMatchObject({
    status: "available",
    latest: "2.0.0",
    notes: ["Quicker"],
  });
  expect(await first.handlers.download()).toMatchObject({ status: "ready", progress: 1 });
  first.handlers.install();
  await Promise.all(closing);
  // The installer counts as started when its process runs, not when it has ended, so the log may
  // come a little later.
  await expect.poll(() => existsSync(log) && readFileSync(log, "utf8")).toBe("--updated /S --force-run\n");

  // Something new near the start moves all that follows.
  const next = installer(
    log,
    Buffer.concat([body.subarray(0, 9000), Buffer.from("new".repeat(300)), body.subarray(9000)]),
  );
  // Under another name, so the first release is cleared from the folder and only its base copy is
  // left to build from.
  announce("2.1.0", next, "Vemble-2.1.exe");
  const before = sent();
  // Its version must be that of the kept base, or findBase would pass it over.
  const second = studio("2.0.0");
  await second.handlers.check();
  const { status, download } = await second.handlers.download();
  expect(status).toBe("ready");
  // 900 bytes were inserted into about 2,000,000, and the plan may fetch at most some 400,000: the
  // changed blocks, not all that moved.
  expect(download!.bytes).toBeLessThan(0.2 * next.length);
  // Also leaves room for manifests and maps. If the smaller update failed and the whole file were
  // fetched, more than 2,000,000 bytes would be sent and this would fail.
  expect(sent() - before).toBeLessThan(0.3 * next.length);
});

test("what was changed on its way, in the feed or on the disk, is refused with a sentence", async () => {
  // The signature in the feed is still that of the real manifest, so verifying fails. The user
  // reads the same sentence as for a server out of reach.
  const forged = await setUp({ "/latest.json": Buffer.from('{"version":"9.0.0"}') });
  expect(await forged.studio("1.0.0").handlers.check()).toMatchObject({
    status: "error",
    error: "Couldn't reach the update server. Check your connection and try again.",
  });

  // The manifest is genuine and only the file differs. No base exists for 1.0.0, so the whole file
  // is fetched and its checksum refuses it.
  const damaged = await setUp({ "/Vemble.exe": Buffer.from("#!/bin/sh\nrm -rf everything") });
  const first = damaged.studio("1.0.0");
  await first.handlers.check();
  const { status, error } = await first.handlers.download();
  expect([status, error]).toEqual(["error", expect.stringContaining("didn't match its checksum")]);

  const { studio, folder, log, closing, states } = await setUp();
  const second = studio("1.0.0");
  await second.handlers.check();
  await second.handlers.download();
  const file = join(folder, "Updates", "Vemble.exe");
  chmodSync(file, 0o700);
  // Changed after the download was found right, which only the second checksum in install can
  // notice.
  writeFileSync(file, "#!/bin/sh\ntouch elsewhere");
  second.handlers.install();
  // closeThen ran the action within install, so its promise is already in the list.
  await expect(closing[0]).rejects.toThrow("changed since");
  // No log means that the release never ran.
  expect([states.at(-1)!.status, existsSync(log)]).toEqual(["error", false]);
});

test("an update is never fetched over an open connection from elsewhere, nor without a key", async () => {
  const { studio } = await setUp();
  // With a key and a local address the updater starts as "idle"; the cases below differ from that.
  expect(studio("2.0.0").handlers.state().status).toBe("idle");
  const options = {
    ...{ key, version: "1.0.0", platform: "win32", arch: "x64", auto: false, channel: "stable" as const },
    ...{ folder: tmpdir(), downloads: tmpdir(), changed: () => undefined, closeThen: () => undefined },
  };
  const open = createUpdater({ ...options, base: "http://updates.example" });
  // feedAddress throws before any connection is made. The error shows because this handler checks
  // as if the user had asked.
  expect((await open.handlers.check()).status).toBe("error");
  expect(
    createUpdater({ ...options, base: "https://updates.example", key: "" }).handlers.state().status,
  ).toBe("dev");
});

test("on a Mac the system's own updater gets the checked release from this computer", async () => {
  const path = join(mkdtempSync(join(tmpdir(), "vemble-mac-")), "Vemble.zip");
  writeFileSync(path, "release");
  const events = new EventEmitter();
  // Holds the feed's address first, and then the version and content that were fetched through it.
  let taken = "";
  const updater: PlatformUpdater = {
    on: (event: string, listener: (error: Error) => void) => void events.on(event, listener),
    quitAndInstall: () => undefined,
    setFeed: (address) => (taken = address),
    async check() {
      const { releases } = await (await fetch(taken)).json();
      taken = `${releases[0].updateTo.version} ${await (await fetch(releases[0].updateTo.url)).text()}`;
      // Sent only after both answers were read, because the server closes as soon as this event
      // arrives.
      events.emit("downloaded");
    },
  };
  // The file may be null here: only the version and notes are used, and the path is given
  // separately.
  const manifest = { version: "2.0.0", notes: [], date: null, page: null, file: null };
  await handToPlatformUpdater(updater, path, manifest);
  // Shows that the feed named the right version and that its address led to the file's very
  // content.
  expect(taken).toBe("2.0.0 release");
});
