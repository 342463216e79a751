/*
 * Checks how a post is worded, drawn and sent, with `fetch` replaced by a stub that notes what the
 * service is asked. The tests of sending each make their own `createPosting`, whose remembered
 * attempt is what they are about: they submit several times and compare which requests, keys or
 * pictures went out. Failing answers from the publish endpoint are what leave an attempt open for
 * the next submit.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { dayAhead } from "../base/date-and-time.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import type { LayerPatch } from "../design/records/index.ts";
import { ImageCache } from "../render/image-cache.ts";
import { account } from "./account.ts";
import { createPosting, cropNote, formatWarning, fullCaption, oneKivo, readTags } from "./post.ts";

afterEach(() => vi.unstubAllGlobals());

const design = designFromArtboards([{ name: "One", width: 60, height: 60, background: "#ffffff" }]);
const boardIDs = [design.artboards[0].id];
/**
 * Shared by the tests on purpose: an attempt goes on only for the same design object, so a copy of
 * the design would start a new post.
 */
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
  // 1000 / 1300 is about 0.77, below the bound of 0.79; 1000 / 1250 is 0.8 and passes without a
  // note.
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
    // Leaves the end of the address, such as "posts/p/publish", for the list below.
    asked.push(address.replace("/api/plimsa/plimsa/", ""));
    if (address.endsWith("/posts")) asked.push(JSON.parse(String(body)).idempotencyKey);
    const refused = failing && address.endsWith("/publish");
    // The refusal's body names no reason, so the error carries the general text of `apiRequest`,
    // which is expected below.
    return new Response(refused ? "{}" : '{"id":"p","status":"draft"}', { status: refused ? 500 : 200 });
  });
  const submit = createPosting(new ImageCache(), () => undefined);
  await expect(submit(post, new Date(Date.now() - 1000))).rejects.toThrow("Pick a time in the future.");
  expect(asked).toEqual([]);
  await expect(submit(post, "now")).rejects.toThrow("Plimsa could not complete that request.");
  failing = false;
  await submit(post, "now");
  // The second submit adds only the last entry: the post's id and the count of sent pictures were
  // kept from the first. The one key in the list shows that the post was created once.
  expect(asked).toEqual([
    "posts",
    expect.stringMatching(/^vemble_[0-9a-f]{32}$/),
    "posts/p/media/0",
    "posts/p/publish",
    "posts/p/publish",
  ]);
});

test("a page with a picture that is missing is posted only when the user presses again", async () => {
  const ask = vi.fn(async () => new Response('{"id":"p","status":"published"}'));
  vi.stubGlobal("fetch", ask);
  // An image layer without a picture, which drawing reports as a problem.
  const frame = createLayer("image", { name: "Sea" });
  const page = designFromArtboards([
    { name: "One", width: 60, height: 60, background: "#ffffff", layers: [frame] },
  ]);
  const empty = { ...post, design: page, boardIDs: [page.artboards[0].id] };
  const submit = createPosting(new ImageCache(), () => undefined);
  await expect(submit(empty, "now")).rejects.toThrow("Check “Sea”: not everything could be drawn.");
  expect(ask).not.toHaveBeenCalled();
  // The drawn pictures were kept before the error was thrown, so this submit neither draws nor
  // checks again.
  await submit(empty, "now");
  // One request creates the post and one uploads its picture. The answer already says "published",
  // so no third request follows.
  expect(ask).toHaveBeenCalledTimes(2);
});

test("whoever signs in after somebody else's post broke off makes a post of her own", async () => {
  const made: string[] = [];
  vi.stubGlobal("fetch", async (address: string, { body }: RequestInit) => {
    if (address.endsWith("/posts")) made.push(JSON.parse(String(body)).idempotencyKey);
    // 403 keeps the attempt open; a 404 would drop it, and even the same user would then start
    // anew.
    return new Response('{"id":"p","status":"draft"}', { status: address.endsWith("/publish") ? 403 : 200 });
  });
  const submit = createPosting(new ImageCache(), () => undefined);
  // The account is shared by the whole module, so the handle must not stay for later tests.
  onTestFinished(() => account.patch({ handle: null }));
  for (const handle of ["ottoline", "ottoline", "brennig"]) {
    account.patch({ handle });
    await expect(submit(post, "now")).rejects.toThrow();
  }
  // Three submits make two posts: ottoline's second goes on with her first, and brennig gets a key
  // of his own.
  expect([made.length, new Set(made).size]).toEqual([2, 2]);
});

test("a countdown in a scheduled post says what is true when it is seen, also when the day is changed", async () => {
  const sent: string[] = [];
  vi.stubGlobal("fetch", async (address: string, { body }: RequestInit) => {
    // The picture's bytes as text, so that two uploads can be compared as strings.
    if (address.includes("/media/")) sent.push(`${new Uint8Array(await (body as Blob).arrayBuffer())}`);
    return new Response('{"id":"p","status":"draft"}', { status: address.endsWith("/publish") ? 500 : 200 });
  });
  const launch = dayAhead(9);
  const words = {
    text: "Soon",
    color: "#000000",
    fontFamily: "Inter",
    fontSize: 40,
    x: 0,
    y: 0,
    w: 100,
    h: 30,
  } as const;
  const text = (fields: LayerPatch) => createLayer("text", { ...words, ...fields });
  const board = { name: "Soon", width: 400, height: 100, background: "#ffffff" };
  const postOf = (fields: LayerPatch) => {
    const soon = designFromArtboards([{ ...board, layers: [text(fields)] }]);
    return { ...post, design: soon, boardIDs: [soon.artboards[0].id] };
  };
  const counting = postOf({ bind: { bookID: "", field: "countdown", date: launch } });
  const submit = createPosting(new ImageCache(), () => undefined);
  const inDays = (days: number) => new Date(`${dayAhead(days)}T12:00`);
  // The post is the same both times; only the countdown's words differ, and that alone must make
  // new pictures. Nine days ahead less two leaves 7, less five leaves 4.
  for (const time of [inDays(2), inDays(5)]) await expect(submit(counting, time)).rejects.toThrow();
  // Plain text with the expected words gives the pictures to compare with.
  for (const said of ["7 days to go", "4 days to go"])
    await expect(submit(postOf({ text: said }), "now")).rejects.toThrow();
  // Without this line, four equal pictures would pass the comparison below.
  expect(sent[0]).not.toBe(sent[1]);
  expect(sent.slice(0, 2)).toEqual(sent.slice(2));
});
