import { afterEach, expect, test, vi } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { ImageCache } from "../render/image-cache.ts";
import { createPosting, cropNote, formatWarning, fullCaption, oneKivo, readTags } from "./post.ts";

afterEach(() => vi.unstubAllGlobals());

const design = designFromArtboards([{ name: "One", width: 60, height: 60, background: "#ffffff" }]);
const boardIDs = [design.artboards[0].id];
const post = {
  ...{ design, title: "", boardIDs },
  draft: { caption: "", postType: "general", format: "post", tags: [] },
} as const;

test("captions, tags and shapes are told as the service takes them", () => {
  const caption = (typed: string, madeWith: boolean) =>
    fullCaption(design, boardIDs, typed, madeWith).caption;
  expect([caption(" ", true), caption("", false), caption(" Hello ", true)]).toEqual([
    "Made in Vemble ✦",
    "",
    "Hello\n\nMade in Vemble ✦",
  ]);
  expect(readTags("#books,, cosy ")).toEqual(["books", "cosy"]);
  const noted = [1300, 1250].map((height) => cropNote({ width: 1000, height }) !== "");
  expect(noted).toEqual([true, false]);
  const [board] = design.artboards;
  expect(formatWarning("kivo", [board, board])).toBe(oneKivo);
  expect(formatWarning("kivo", [board])).toContain("letterboxed");
  expect(formatWarning("kivo", [{ ...board, width: 1080, height: 1920 }])).toBe("");
});

test("a time that has passed is refused before anything is sent, and a retry repeats nothing that went well", async () => {
  const asked: string[] = [];
  let failing = true;
  vi.stubGlobal("fetch", async (address: string, { body }: RequestInit) => {
    asked.push(address.replace("/api/plimsa/plimsa/", ""));
    if (address.endsWith("/posts")) asked.push(JSON.parse(String(body)).idempotencyKey);
    const refused = failing && address.endsWith("/publish");
    return new Response(refused ? "{}" : '{"id":"p","status":"draft"}', { status: refused ? 500 : 200 });
  });
  const submit = createPosting(new ImageCache(), () => undefined);
  await expect(submit(post, new Date(Date.now() - 1000))).rejects.toThrow("Pick a time in the future.");
  expect(asked).toEqual([]);
  await expect(submit(post, "now")).rejects.toThrow("Plimsa could not complete that request.");
  failing = false;
  await submit(post, "now");
  expect(asked).toEqual([
    "posts",
    expect.stringMatching(/^vemble_[0-9a-f]{32}$/),
    "posts/p/media/0",
    "posts/p/publish",
    "posts/p/publish",
  ]);
});
