/*
 * Runs the API client in a page against a stubbed `fetch`, which gives one prepared body and
 * records what it was asked. The tests cover how failures are worded, how incomplete entries are
 * read, how queries and addresses are written, and how pictures are shrunk before they go up.
 */
import { afterEach, expect, test, vi } from "vitest";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { plimsaApi } from "./plimsa-api.ts";
import { apiRequest } from "./request.ts";
import { shrinkImageForUpload } from "./upload-pictures.ts";

// Takes the stubbed `fetch` away, so that one test's answer doesn't reach the next.
afterEach(() => vi.unstubAllGlobals());

const answerWith = (body: BodyInit | null, status = 200) => {
  // A new `Response` for each call, since a body can be read only once. The unused parameters give
  // the recorded calls their types.
  const ask = vi.fn(async (_address: string, _options: RequestInit) => new Response(body, { status }));
  vi.stubGlobal("fetch", ask);
  return ask;
};

test("failures carry the service's own words, else the client's", async () => {
  // Each case holds a body, the message and the code expected. An empty `message` still counts as
  // the message; `error` takes its place only when `message` is missing.
  const cases: [string, string, string?][] = [
    ['{"message":"","error":"full"}', "", "full"],
    ['{"error":"full"}', "full", "full"],
    ["<html>", "Plimsa could not complete that request."],
  ];
  for (const [body, message, code] of cases) {
    answerWith(body, 403);
    await expect(apiRequest("/me")).rejects.toMatchObject({ message, code, status: 403 });
  }
  // Status 204 allows no body, hence null; the result is undefined rather than a failure to parse.
  answerWith(null, 204);
  expect(await apiRequest("/me")).toBeUndefined();
});

test("an answer that breaks off on its way, or that isn't the service's, is told of in a sentence", async () => {
  const cut = () =>
    new ReadableStream({
      // Gives one byte and then fails, so the break comes after the status has arrived and while
      // the body is being read.
      pull(stream) {
        stream.enqueue(new Uint8Array([123]));
        stream.error(new TypeError("network error"));
      },
    });
  answerWith(cut());
  await expect(apiRequest("/me")).rejects.toThrow("Plimsa can't be reached just now.");
  answerWith(cut());
  await expect(plimsaApi.vembleCommonsFile("a")).rejects.toThrow("Plimsa can't be reached just now.");
  answerWith("<html>Welcome to our hotel</html>");
  await expect(apiRequest("/me")).rejects.toThrow("Plimsa could not complete that request.");
});

test("entries of which something is missing can be drawn, and those that say nothing are left out", async () => {
  const thing = {
    id: "a",
    kind: "asset",
    title: "Moth",
    tags: null,
    creator: null,
    licence: "new",
    uses: "3",
  };
  // Null and the unknown kind are left out; in the entry that stays, the text "3" is read as the
  // number 3.
  answerWith(JSON.stringify({ items: [thing, null, { id: "b", kind: "hologram" }], cursor: null }));
  const { items } = await plimsaApi.vembleCommons();
  expect(items).toMatchObject([{ id: "a", tags: [], creator: { handle: "" }, licence: "credit", uses: 3 }]);
  answerWith(JSON.stringify({ item: thing }));
  expect((await plimsaApi.updateVembleCommons("a", { hidden: true })).tags).toEqual([]);
  // The id 7 becomes the text "7", the null title becomes "", and the null rating gives no value
  // at all.
  answerWith('{"books":[{"id":7,"title":null,"rating":null},"?"]}');
  expect((await plimsaApi.profileLibrary("me")).books).toEqual([{ id: "7", title: "", author: "" }]);
  answerWith('{"assets":"none"}');
  await expect(plimsaApi.vemblePexels({ type: "photo" })).rejects.toThrow("could not complete");
});

test("queries hold what is set, and addresses are written safely", async () => {
  const ask = answerWith('{"items":[],"assets":[]}');
  await plimsaApi.vembleCommons({ q: "a & b", mine: true, cursor: "" });
  await plimsaApi.vemblePexels({ type: "photo" });
  await plimsaApi.setBookClubRole("a/b", 7, { role: "host" });
  expect(ask.mock.calls.map(([address]) => address)).toEqual([
    "/api/plimsa/vemble/commons?q=a+%26+b&mine=1",
    "/api/plimsa/vemble/pexels?type=photo&page=1&perPage=24",
    "/api/plimsa/book-clubs/a%2Fb/members/7/role",
  ]);
  expect(ask.mock.lastCall?.[1]).toMatchObject({ method: "PUT", body: '{"role":"host"}' });
  expect(plimsaApi.libraryCoverURL("a b", 0)).toBe("/api/plimsa/sync/books/a%20b/cover");
});

/** Noise, which no format makes small */
async function noise(side: number, type: string, name: string): Promise<File> {
  const canvas = createCanvas(side, side);
  const pixels = new ImageData(side, side);
  // `getRandomValues` throws when asked for more than 65,536 bytes, so the pixels are filled in
  // pieces; `subarray` shares their memory instead of copying it.
  for (let at = 0; at < pixels.data.length; at += 65_536)
    crypto.getRandomValues(pixels.data.subarray(at, at + 65_536));
  context2D(canvas).putImageData(pixels, 0, 0);
  const blob = await new Promise<Blob>((resolve) => canvas.toBlob((made) => resolve(made!), type, 0.95));
  return new File([blob], name, { type });
}

test("pictures go up as they are while they are small enough, and transparent ones stay so", async () => {
  // 300 × 300 × 4 = 360,000 bytes even before compression, well below 2 ** 20 = 1,048,576, so the
  // very same File comes back.
  const small = await noise(300, "image/png", "small.png");
  expect(await shrinkImageForUpload(small)).toBe(small);
  // 560 × 560 × 4 = 1,254,400 bytes, and noise hardly compresses, so the PNG stays above
  // 1,048,576.
  const large = await noise(560, "image/png", "cover.PNG");
  const { name, type, size } = await shrinkImageForUpload(large);
  expect([name, type, size <= 2 ** 20, large.size > 2 ** 20]).toEqual([
    "cover.webp",
    "image/webp",
    true,
    true,
  ]);
  // 10 × 200,000 = 2,000,000 bytes, too large to go up as it is, so shrinking has to open it and
  // fails.
  const broken = new File(["no picture".repeat(200_000)], "broken.jpg", { type: "image/jpeg" });
  await expect(shrinkImageForUpload(broken)).rejects.toThrow("broken.jpg couldn't be opened.");
});
