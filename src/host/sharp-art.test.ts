import { createHash } from "node:crypto";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import type { IncomingMessage } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { Readable } from "node:stream";
import { expect, test } from "vitest";
import { sharpArt } from "./sharp-art.ts";

test("a piece of art is fetched once, and a missing one asked for once", async () => {
  const folder = mkdtempSync(join(tmpdir(), "vemble-art-"));
  const asked: string[] = [];
  let online = true;
  const places = { folder, art: folder, server: "https://art.example/hd/" };
  const route = sharpArt(places, async (address) => {
    asked.push(String(address));
    if (!online) throw new Error("no network");
    return new Response("art", { status: String(address).includes("moth") ? 200 : 404 });
  });
  const ask = async (path: string) =>
    (await route(new URL(path, "http://app.example"), {} as IncomingMessage))?.status ?? "another's";
  for (const [path, status] of [
    ["/vemble-art/moth.webp", "another's"],
    ["/vemble-art/hd/Moth.webp", 404],
    ["/vemble-art/hd/moth.webp", 200],
    ["/vemble-art/hd/moth.webp", 200],
    ["/vemble-art/hd/none.webp", 404],
    ["/vemble-art/hd/none.webp", 404],
  ] as const) {
    expect(await ask(path)).toBe(status);
  }
  expect(asked).toEqual(["https://art.example/hd/moth.webp", "https://art.example/hd/none.webp"]);
  online = false;
  expect([await ask("/vemble-art/hd/moth.webp"), await ask("/vemble-art/hd/new-moth.webp")]).toEqual([
    200, 503,
  ]);
  rmSync(folder, { recursive: true });
});

test("what the page draws is kept under the name of a piece, until the studio comes with another picture", async () => {
  const folder = mkdtempSync(join(tmpdir(), "vemble-art-"));
  const art = mkdtempSync(join(tmpdir(), "vemble-art-"));
  writeFileSync(join(art, "luna.webp"), "wings");
  const route = sharpArt({ folder, art, server: undefined });
  const ask = (id: string, body?: string, shown = "") => {
    const request =
      body === undefined ? {} : Object.assign(Readable.from([Buffer.from(body)]), { method: "PUT" });
    const address = new URL(`/vemble-art/hd/${id}.webp?of=${shown}`, "http://app.example");
    return route(address, request as IncomingMessage);
  };
  expect(await ask("luna")).toMatchObject({ status: 404 });
  expect(await ask("luna", "fine wings")).toMatchObject({ status: 204 });
  expect(await ask("luna")).toMatchObject({ status: 200, body: Buffer.from("fine wings") });
  expect(await ask("..%2Fluna", "out of the folder")).toMatchObject({ status: 404 });
  writeFileSync(join(art, "luna.webp"), "other wings");
  expect(await ask("luna")).toMatchObject({ status: 404 });
  await ask("luna", "other fine wings");
  const shown = (picture: string) => createHash("sha256").update(picture).digest("hex").slice(0, 32);
  const copy = { status: 200, body: Buffer.from("other fine wings") };
  expect(await ask("luna")).toMatchObject(copy);
  expect(await ask("luna", undefined, shown("other wings"))).toMatchObject(copy);
  expect(await ask("luna", undefined, shown("wings"))).toEqual({ status: 410 });
  for (const each of [folder, art]) rmSync(each, { recursive: true });
});
