/*
 * Encodes one small design into both forms of the project file and decodes it again, then gives
 * the decoder files that are damaged, old, oversized or otherwise unfit. The tests share `input`
 * and `library`, which `pictureOf` reads in place of the picture store, and none of them changes
 * these. Encoder and decoder are called directly, without a worker. Damage is done to copies of
 * the encoded bytes, and files that the encoder wouldn't write are put together by `project`.
 */
import { unzipSync } from "fflate";
import { expect, test } from "vitest";
import { decodeProjectFile } from "./decode.ts";
import { encodeProjectFile } from "./encode.ts";

/**
 * Equal seed and size give equal bytes, which the tests of shared pictures rely on. Seed 1 begins
 * 1, 8, 15: no PNG signature, so only the blob's type says what it is.
 */
const png = (seed: number, size = 40) =>
  new Blob([Uint8Array.from({ length: size }, (_, index) => (index * 7 + seed) & 255)], {
    type: "image/png",
  });
const reference = (digit: string) => `picture:${digit.repeat(32)}`;
const svgURL = (markup: string) => `data:image/svg+xml;charset=utf-8,${encodeURIComponent(markup)}`;

const board = (fields: object = {}) => ({
  id: "a",
  name: "Cover",
  width: 600,
  height: 900,
  layers: [],
  ...fields,
});

/** Two names for one picture, a second picture in a mask, a third in a brush, and a text that looks like one. */
const library = new Map([
  [reference("1"), png(1)],
  [reference("2"), png(1)],
  [reference("3"), png(3, 5000)],
]);
/**
 * `madeByALaterVersion` has to survive although nothing here knows it. The text of `l3` has the
 * form of an asset reference but must stay as it is, since it doesn't stand where a picture is
 * named.
 */
const design = {
  version: 2,
  madeByALaterVersion: { keep: [1, null, true] },
  assets: { sky: { src: reference("1"), metadata: { name: "Sky.png", provider: "upload" } } },
  books: { one: { cover: reference("3") } },
  artboards: [
    board({
      layers: [
        { id: "l1", kind: "image", src: reference("2") },
        { id: "l2", kind: "image", assetID: "sky", mask: { ops: [{ type: "bitmap", src: reference("3") }] } },
        { id: "l3", kind: "text", text: "vemble-asset://asset_1" },
        { id: "l4", kind: "image", src: "/vemble-art/moon.webp" },
      ],
    }),
  ],
};
const input = { title: "  My cover ", templateID: "t", preset: "p", document: design };
const pictureOf = async (name: string) => library.get(name) ?? null;

/** The document with the size of its picture in place of each reference: identities differ from those above. */
async function withSizes(project: Awaited<ReturnType<typeof decodeProjectFile>>): Promise<unknown> {
  // Non-strings pass through as well: the map has no such keys, so they stay as they are.
  return JSON.parse(JSON.stringify(project.document), (_key, value) =>
    project.pictures.has(value) ? project.pictures.get(value)!.size : value,
  );
}

// An `undefined` threshold leaves the encoder's default in force, under which this small design
// becomes JSON text; 0 makes a package of it.
test.each([
  ["JSON text", undefined],
  ["a package", 0],
])("a design comes back from %s as it was, equal pictures stored once", async (_form, threshold) => {
  const file = await encodeProjectFile(input, pictureOf, threshold);
  const project = await decodeProjectFile(file);
  expect(project).toMatchObject({ title: "My cover", templateID: "t", preset: "p", warnings: [] });
  // Three references but two contents: the first two both name `png(1)`.
  expect(project.pictures.size).toBe(2);
  // `sky` and `l1` become 40 here, the cover and the mask 5000, so both sides can be compared
  // without their references.
  const sizes = JSON.parse(JSON.stringify(design), (_key, value) => library.get(value)?.size ?? value);
  expect(await withSizes(project)).toMatchObject(sizes);
});

test("other tools can unpack a package, and its checksums hold", async () => {
  const file = await encodeProjectFile(input, pictureOf, 0);
  const entries = unzipSync(new Uint8Array(await file.arrayBuffer()));
  expect(Object.keys(entries)).toEqual([
    "mimetype",
    "project.json",
    "assets/asset_1.png",
    "assets/asset_2.png",
  ]);
  expect(entries["assets/asset_1.png"]).toEqual(new Uint8Array(await png(1).arrayBuffer()));
  const { assets } = JSON.parse(new TextDecoder().decode(entries["project.json"]));
  // `data` is empty because the bytes lie in the entry that `file` names.
  expect(assets[0]).toEqual({
    id: "asset_1",
    name: "Sky.png",
    mime: "image/png",
    bytes: 40,
    data: "",
    metadata: { name: "Sky.png", provider: "upload" },
    file: "assets/asset_1.png",
  });
});

test("a picture that is gone or damaged costs the picture, not the design", async () => {
  // Null for the first two references means that their picture is gone; encoding still has to
  // succeed.
  const withoutSky = await encodeProjectFile(input, async (name) =>
    name === reference("3") ? png(3) : null,
  );
  const opened = await decodeProjectFile(withoutSky);
  expect(opened.warnings.join()).toMatch(/missing. Its layer was kept/);

  const bytes = new Uint8Array(await (await encodeProjectFile(input, pictureOf, 0)).arrayBuffer());
  const sky = new Uint8Array(await png(1).arrayBuffer());
  // A package stores pictures uncompressed, so their bytes can be found by a plain search.
  const start = bytes.findIndex((_, at) => sky.every((byte, index) => bytes[at + index] === byte));
  // The sixth byte goes from 36 to 37: the size stays right and only the checksum can tell.
  bytes[start + 5] ^= 1;
  const damaged = await decodeProjectFile(new Blob([bytes]));
  expect(damaged.warnings).toEqual([expect.stringMatching(/“Sky.png” is damaged/)]);
  expect(damaged.pictures.size).toBe(2);

  const words = new TextEncoder().encode("My cover");
  // “My cover” becomes “Ly cover”, which is still valid JSON, so again only a checksum shows it.
  // The sky picture is still altered too, hence the look at the first warning alone.
  bytes[bytes.findIndex((_, at) => words.every((byte, index) => bytes[at + index] === byte))] ^= 1;
  const altered = await decodeProjectFile(new Blob([bytes]));
  expect(altered.warnings[0]).toMatch(/^This file is damaged/);
});

/**
 * `nested(31)` puts the 1 thirty-one levels below the root, one more than `deepest`.
 */
const nested = (levels: number): unknown => (levels ? [nested(levels - 1)] : 1);
/**
 * `fields` replaces whole members, while `document` is merged over a document that has one page.
 * So a `document` within `fields` may lack pages, but `project({}, { guides })` keeps its page.
 */
const project = (fields: object = {}, document: object = design) => ({
  signature: "MV-VEMBLE-PROJECT",
  formatVersion: 1,
  project: {},
  document: { artboards: [board()], ...document },
  assets: [],
  ...fields,
});
const points = (count: number) => Array.from({ length: count }, () => ({ x: 1, y: 2 }));

test.each<[string, unknown, string]>([
  ["no JSON", "{", "That .vemble file is not valid project data."],
  ["another kind of file", { signature: "X" }, "That is not a valid .vemble project."],
  [
    "a newer format",
    project({ formatVersion: 2 }),
    "This project was created by a newer version of Vemble. Update Vemble before opening it.",
  ],
  ["an older format", project({ formatVersion: 0 }), "This Vemble project version is no longer supported."],
  ["no assets", project({ assets: null }), "This .vemble project is incomplete."],
  ["no pages", project({ document: { title: "Cover" } }), "This .vemble project is incomplete."],
  [
    "an asset without a picture",
    project({ assets: [{ id: "a", data: "x" }] }),
    "This project contains an invalid embedded asset.",
  ],
  ["a prototype", `{"a": {"__proto__": 1}}`, "This project contains an unsafe property."],
  ["deep nesting", nested(31), "This project is nested too deeply."],
  ["a long list", project({}, { guides: points(10_001) }), "This project contains an oversized list."],
  [
    "no canvas",
    project({}, { artboards: [board({ width: 0 })] }),
    "This project contains an invalid canvas size.",
  ],
  [
    "a vast canvas",
    project({}, { artboards: [board({ height: 30_001 })] }),
    "This project contains an invalid canvas size.",
  ],
  [
    "a script",
    project({ assets: [{ id: "a", data: svgURL("<svg><script/></svg>") }] }),
    "This project contains an unsafe SVG asset.",
  ],
  [
    "a script in an old file",
    { format: "vemble", version: 1, document: { layers: [{ src: svgURL("<svg onload='x()'/>") }] } },
    "This project contains an unsafe SVG asset.",
  ],
  [
    "an old file with a vast canvas",
    { format: "vemble", version: 2, document: { artboards: [board({ width: 1e9 })] } },
    "This project contains an invalid canvas size.",
  ],
])("refuses %s with its own sentence", async (_what, content, message) => {
  // Strings go in unchanged, so that a row can hold broken JSON or a `__proto__` member, which
  // `JSON.stringify` would not write from a literal.
  const text = typeof content === "string" ? content : JSON.stringify(content);
  await expect(decodeProjectFile(new Blob([text]))).rejects.toThrow(message);
});

test("a page with too many layers to be saved says so", async () => {
  const layers = Array.from({ length: 10_001 }, () => ({ kind: "shape" }));
  const document = { artboards: [board({ layers })] };
  // Here the encoder refuses, before there is any file.
  await expect(encodeProjectFile({ ...input, document }, pictureOf)).rejects.toThrow(
    "An artboard contains too many layers.",
  );
});

test("takes long strokes, old files, and no picture from elsewhere", async () => {
  // 10,001 guides are refused above, yet a stroke may have 20,000 points.
  const layers = [
    { kind: "brush", points: points(20_000) },
    { kind: "image", src: "https://example.org/spy.png" },
  ];
  const opened = await decodeProjectFile(
    new Blob([
      JSON.stringify({ format: "vemble", version: 2, document: { artboards: [board({ layers })] } }),
    ]),
  );
  expect(opened.migratedFrom).toBe(2);
  expect(opened.warnings).toEqual([
    "This older Vemble project was upgraded to the current portable format.",
    "Pictures that this file would load from elsewhere were left out.",
  ]);
  expect(JSON.stringify(opened.document)).not.toContain("example.org");
});

test("a file that has lost its list of pages opens with the active one, and says so", async () => {
  // Passed within `fields`, this replaces the whole document, so no page from `board` fills the
  // gap.
  const document = { engine: 3, artboards: "lost", layers: [] };
  const opened = await decodeProjectFile(new Blob([JSON.stringify(project({ document }))]));
  expect(opened.warnings).toEqual([expect.stringMatching(/^This file is damaged/)]);
});

test("a line that lost its points costs the line, not the design", async () => {
  const layers = [{ kind: "vector", path: { contours: [{ closed: true }] } }];
  const file = new Blob([JSON.stringify(project({ document: { artboards: [board({ layers })] } }))]);
  expect(JSON.stringify((await decodeProjectFile(file)).document)).toContain('"nodes":[]');
});

test("200 damaged files of each form open or are refused with a sentence", async () => {
  let state = 7;
  // A fixed start makes every run damage the same bytes, so a failure can be repeated. The first
  // state is 7 × 48,271 = 337,897; products stay below 2^53 and are therefore exact.
  const random = (below: number) => (state = (state * 48_271) % 2_147_483_647) % below;
  for (const threshold of [undefined, 0]) {
    const whole = new Uint8Array(await (await encodeProjectFile(input, pictureOf, threshold)).arrayBuffer());
    for (let round = 0; round < 200; round++) {
      // Rounds 0, 3, 6 and so on cut the file at a random length; the others keep it whole.
      const bytes = whole.slice(0, round % 3 ? whole.length : random(whole.length));
      // One to five bytes change, five in round 4. If the cut left nothing, the index is NaN, and
      // writing there does nothing to a typed array.
      for (let change = 0; change < 1 + (round % 5); change++) bytes[random(bytes.length)] = random(256);
      // Opening is fine too; any other kind of error fails the test, with its stack as the
      // message.
      await decodeProjectFile(new Blob([bytes])).catch((error: Error) => {
        expect(error.name, error.stack).toBe("VembleProjectFileError");
      });
    }
  }
});
