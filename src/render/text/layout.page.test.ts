import { beforeAll, describe, expect, test } from "vitest";
import { createLayer } from "../../design/layer-factory.ts";
import type { Layer, LayerPatch } from "../../design/records/index.ts";
import { caretAt, lineEndsAt, placeAtPoint, selectionBars } from "./caret.ts";
import { drawTextLayer } from "./draw.ts";
import { waitForFonts } from "./fonts/faces.ts";
import { layoutTextLayer, measureTextLayer } from "./layout.ts";
import { lettersOnPath, ringSide } from "./path-text.ts";

const text = (words: string, fields: LayerPatch = {}): Layer =>
  createLayer("text", { text: words, fontFamily: "Lora", fontSize: 40, textSizing: "fixed", ...fields });

const linesOf = (layer: Layer, width: number, height?: number): string[] =>
  layoutTextLayer(layer, width, height).lines.map((line) =>
    [...line.segments]
      .sort((a, b) => a.start - b.start)
      .map((segment) => segment.text)
      .join(""),
  );

/** From the leftmost to the rightmost pixel of ink. */
function inkWidth(layer: Layer, width: number, zoom = 1): number {
  const canvas = document.createElement("canvas");
  const [across, down] = [width * zoom, 200 * zoom];
  canvas.width = across;
  canvas.height = down;
  const context = canvas.getContext("2d")!;
  context.scale(zoom, zoom);
  drawTextLayer(context, layer, { width, height: 200 });
  const { data } = context.getImageData(0, 0, across, down);
  const columns = Array.from({ length: across }, (_, x) => x).filter((x) => {
    for (let y = 0; y < down; y += 1) if (data[4 * (y * across + x) + 3] > 100) return true;
    return false;
  });
  return columns.at(-1)! - columns[0] + 1;
}

beforeAll(() =>
  waitForFonts([
    { fontFamily: "Lora" },
    { fontFamily: "Lora", fontWeight: 700 },
    { fontFamily: "Georgia", text: "Łódź" },
    { fontFamily: "Gelasio", text: "Łódź" },
  ]),
);

describe("line breaks", () => {
  test("plain text keeps a paragraph's first word whole, styled text cuts it", () => {
    const words = "Incomprehensibilities incomprehensibilities";
    const plain = linesOf(text(words), 200);
    expect(plain[0]).toBe("Incomprehensibilities");
    expect(plain.length).toBeGreaterThan(2);
    const cut = linesOf(text(words, { paragraphSpacing: 1 }), 200);
    expect(cut[0].length).toBeLessThan(14);
    expect([plain.join(""), cut.join("")]).toEqual(Array(2).fill(words.replace(" ", "")));
  });

  test.each([
    [
      "a word keeps the comma that has another style",
      [{ text: "Once the " }, { text: "word", fontWeight: 700 }, { text: ", ends" }],
      "word, ends",
    ],
    [
      "a no-break space holds",
      [{ text: "Once the\u00a0word" }, { text: " ends", color: "#ff0000" }],
      "the\u00a0word",
    ],
  ])("%s", (_, runs, last) => {
    const layer = text(runs.map((run) => run.text).join(""), { runs });
    expect(linesOf(layer, 190).some((line) => line.startsWith(last.split(" ")[0]))).toBe(true);
  });

  test("a paragraph that is scaled as a whole breaks where it did", () => {
    const words = "Every night she lit the lamp, counted the moths and wrote their names in a book of salt. ";
    const breaks = (width: number, scale: number) =>
      linesOf(text(words.repeat(3), { fontSize: 24 * scale }), width * scale).join("|");
    for (let width = 250; width < 550; width += 3) {
      const scales = [0.83, 1.117, 1.291, 1.513, 1.909];
      expect(scales.map((scale) => breaks(width, scale))).toEqual(scales.map(() => breaks(width, 1)));
    }
  });

  test("joined emoji are not cut apart", () => {
    const family = "👩‍👩‍👧‍👦";
    const lines = linesOf(text(family.repeat(6), { paragraphSpacing: 1 }), 90);
    expect(lines.length).toBeGreaterThan(1);
    for (const line of lines) expect(line.replaceAll(family, "")).toBe("");
  });

  test("a box measured from its text holds it without another break", () => {
    const words = "The quiet lighthouse at the end of the world";
    const { width } = measureTextLayer(text(words, { textSizing: "auto", letterSpacing: 1.37 }), 10);
    expect(linesOf(text(words, { letterSpacing: 1.37 }), width)).toEqual([words]);
  });
});

test.each([
  ["Straße", "STRASSE"],
  ["Kitabın içi", "KİTABIN İÇİ"],
  ["Η Αθήνα μου", "Η ΑΘΗΝΑ ΜΟΥ"],
])("the capitals of %s are %s, whatever style its words have", (words, capitals) => {
  const [first, ...others] = words.split(" ");
  const runs = [{ text: first!, fontWeight: 700 }, { text: ["", ...others].join(" ") }];
  const layer = text(words, { runs, textTransform: "uppercase" });
  expect(layoutTextLayer(layer, 900).content.text).toBe(capitals);
});

describe("styling one word", () => {
  const words = "The Quiet\nLighthouse";
  const runs = [{ text: "The " }, { text: "Quiet", color: "#ff0000" }, { text: "\nLighthouse" }];

  test.each(["left", "center", "right"] as const)("moves nothing when aligned %s", (textAlign) => {
    for (const textSizing of ["auto", "fixed"] as const) {
      const fields = { textAlign, textSizing, textDecoration: "underline" };
      const plain = layoutTextLayer(text(words, fields), 400);
      const styled = layoutTextLayer(text(words, { ...fields, runs }), 400);
      const places = (layout: typeof plain) =>
        layout.lines.map((line) => [line.x, line.baseline, line.width].map((value) => value.toFixed(2)));
      expect(places(styled)).toEqual(places(plain));
    }
  });
});

test("letters of an Arabic word stay joined where one of them has another style", () => {
  const runs = ["#ff0000", "#00aa00", "#0000ff"].map((color) => ({ text: "ه", color }));
  const [{ segments }] = layoutTextLayer(text("ههه", { runs }), 400).lines;
  expect(segments.map(({ drawn }) => drawn)).toEqual(["\u200dه", "\u200dه\u200d", "ه\u200d"]);
});

test("letters with spacing run as wide as they measure, kerning kept", () => {
  const layer = text("WAVATAR", { letterSpacing: 12, textSizing: "auto", color: "#000000" });
  const { width } = measureTextLayer(layer, 10);
  expect(Math.abs(inkWidth(layer, 600) - width)).toBeLessThan(4);
  const unkerned = measureTextLayer({ ...layer, typography: { kerning: false } }, 10);
  expect(unkerned.width - width).toBeGreaterThan(5);
});

test("words stand in the same place at every zoom", () => {
  const layer = text("Every word stands where it stood", { fontSize: 23.7, color: "#000000" });
  const widths = [0.3, 1, 4].map((zoom) => inkWidth(layer, 500, zoom) / zoom);
  for (const width of widths) expect(Math.abs(width - widths[2])).toBeLessThan(5);
  expect(Math.abs(widths[1] - widths[2])).toBeLessThan(1.5);
});

test("an empty text is one line high", () => {
  expect(measureTextLayer(text("", { lineHeight: 1.5 }), 300)).toMatchObject({ height: 64.8, lines: 1 });
});

test.each([
  ["Once upon", 3, "O"],
  ["“Once upon", 3, "“O"],
  ["„Es war", 3, "„E"],
  ["7 days", 3, "7"],
  ["— Once", 3, undefined],
  ["Once upon", 1, undefined],
])("%s with a drop cap over %i lines drops %s", (words, lines, letter) => {
  const layout = layoutTextLayer(text(words, { dropCap: { lines }, firstIndent: 30 }), 300);
  expect(layout.dropCap?.text).toBe(letter);
  const indented = lines === 1;
  if (!letter) expect(layout.lines[0].x).toBe(indented ? 30 : 0);
  else expect(layout.dropCap!.baseline).toBeCloseTo(layout.lines[0].baseline + 2 * 46, 5);
});

test("every line beside a drop cap keeps clear of it, whatever its paragraph", () => {
  const words =
    "Once.\nA second paragraph runs on beside the capital and then below it, over the whole width.";
  const layer = text(words, { dropCap: { lines: 3 }, firstIndent: 12 });
  const { lines, dropCap } = layoutTextLayer(layer, 300);
  const room = dropCap!.width + 10;
  expect(lines.slice(0, 4).map(({ x }) => x - room)).toEqual([0, 12, 0, -room]);
  for (const line of lines) expect(line.x + line.width).toBeLessThanOrEqual(300.01);
});

test("where letters run from right to left, indents and drop caps stand at the right", () => {
  const words = "היה היה פעם שומר מגדלור שגר לבדו על שפת הים הגדול והרחוק מכל עיר ומכל אדם";
  const ends = (fields: LayerPatch) => {
    const layout = layoutTextLayer(text(words, { textAlign: "right", ...fields }), 300);
    return { ...layout, ends: layout.lines.map((line) => Math.round(300 - line.x - line.width)) };
  };
  expect(ends({ firstIndent: 30 }).ends.slice(0, 2)).toEqual([30, 0]);
  const { dropCap, ends: capEnds } = ends({ dropCap: { lines: 2, gap: 10 } });
  expect([dropCap!.text, dropCap!.x + dropCap!.width]).toEqual(["ה", 300]);
  const room = Math.round(dropCap!.width + 10);
  expect(capEnds.slice(0, 3)).toEqual([room, room, 0]);
});

test("columns are balanced and at most six", () => {
  const xs = (words: string, columns: number) =>
    layoutTextLayer(text(words, { columns, columnGap: 10 }), 650).lines.map((line) => Math.round(line.x));
  expect(xs("a\nb\nc", 2)).toEqual([0, 0, 330]);
  expect(new Set(xs("a\nb\nc\nd\ne\nf\ng\nh\ni\nj\nk\nl", 9)).size).toBe(6);
});

describe("fitted text", () => {
  test("fills its box, and never cuts a word for it", () => {
    const layer = text("Words grow until the box is full", { textFit: "fill", textTransform: "uppercase" });
    const layout = layoutTextLayer(layer, 500, 300);
    expect(layout.height).toBeLessThanOrEqual(300);
    expect(layoutTextLayer(layer, 500, 30).scale).toBeLessThan(layout.scale);
    const single = layoutTextLayer({ ...layer, text: "Lighthouse" }, 500, 900);
    expect(single.lines.length).toBe(1);
    expect(single.lines[0].width).toBeGreaterThan(498);
    expect(layoutTextLayer(layer, 1, 1).scale).toBeCloseTo(0.02, 3);
  });

  test("a lockup stretches every line to the box", () => {
    const words = "Nine bright hungry wolves crossed silent frozen northern rivers";
    const layout = layoutTextLayer(text(words, { textFit: "lockup" }), 500);
    expect(layout.lines.length).toBe(5);
    for (const line of layout.lines) expect(Math.abs(line.width - 500)).toBeLessThan(0.5);
    expect(linesOf(text("The girl\n\nwho fell", { textFit: "lockup" }), 500)).toEqual([
      "The girl",
      "who fell",
    ]);
    expect(linesOf(text("The girl who fell into the sea", { textFit: "lockup" }), 500)).toEqual([
      "The girl",
      "who",
      "fell",
      "into the sea",
    ]);
  });

  test("boxes of automatic width take no part in it", () => {
    const auto = text("A title", { textSizing: "auto" });
    for (const textFit of ["fill", "lockup"] as const) {
      expect(layoutTextLayer({ ...auto, textFit }, 500, 500).height).toBe(layoutTextLayer(auto, 500).height);
    }
  });
});

describe("the caret", () => {
  test.each<[string, Layer]>([
    [
      "styled words",
      text("The quiet light", {
        runs: [{ text: "The " }, { text: "quiet", fontSize: 60 }, { text: " light" }],
      }),
    ],
    ["a drop cap", text("Once upon a time there was a keeper of a light", { dropCap: { lines: 2 } })],
    ["columns", text("Once upon a time\nthere was a keeper", { columns: 2 })],
    ["capitals that take two letters", text("Große Straße", { textTransform: "uppercase" })],
    ["Hebrew with English", text("abc שלום עולם def")],
  ])("finds its way back in %s", (_, layer) => {
    const layout = layoutTextLayer(layer, 420);
    for (let offset = 0; offset <= layer.text!.length; offset += 1) {
      const caret = caretAt(layer, layout, offset);
      const found = placeAtPoint(layer, layout, caret.x, caret.top + caret.height / 2);
      const again = caretAt(layer, layout, found.offset, found.line);
      expect([again.x, again.line], `offset ${offset}`).toEqual([caret.x, caret.line]);
    }
  });

  test("moves on while spaces are typed, and shows on a new empty line", () => {
    const at = (words: string) => {
      const layer = text(words);
      return caretAt(layer, layoutTextLayer(layer, 400), words.length);
    };
    expect(at("word ").x).toBeGreaterThan(at("word").x + 5);
    expect(at("word\n")).toMatchObject({ x: 0, line: 1 });
    // Behind the line, not in the word that runs the other way
    expect(at("abc שלום ").x).toBeGreaterThan(layoutTextLayer(text("abc שלום"), 400).width + 5);
    expect(at("")).toMatchObject({ x: 0, line: 0, height: 40 });
  });

  test("a line's end lies before the space that it breaks at", () => {
    const layout = layoutTextLayer(text("One two three four"), 200);
    const { start, end } = lineEndsAt(layout, 2);
    expect("One two three four".slice(start, end)).toBe("One two");
  });

  test("a line's end is no other line's start, also where lines break without a space", () => {
    const layer = text("海山川森林空雨雪風花".repeat(2));
    const layout = layoutTextLayer(layer, 210);
    const [{ end, width, baseline }] = layout.lines;
    expect(placeAtPoint(layer, layout, 210, baseline - 5)).toEqual({ offset: end, line: 0 });
    expect(caretAt(layer, layout, end, 0)).toMatchObject({ x: width, line: 0 });
    expect(caretAt(layer, layout, end)).toMatchObject({ x: 0, line: 1 });
    expect(lineEndsAt(layout, end, 0).end).toBe(end);
  });

  test("selected letters are covered, line by line", () => {
    const layer = text("One two\nthree");
    const layout = layoutTextLayer(layer, 400);
    const bars = selectionBars(layer, layout, 4, 11);
    expect(bars.map((bar) => bar.y)).toEqual([0, 0, 46]);
    expect(bars[0].x).toBeCloseTo(caretAt(layer, layout, 4).x, 5);
    expect(bars[2].w).toBeCloseTo(caretAt(layer, layout, 11).x, 5);
    for (const words of ["שלום abc", "مرحبا بالعالم"]) {
      const whole = text(words);
      const laidOut = layoutTextLayer(whole, 400);
      const [{ x, width }] = laidOut.lines;
      expect(selectionBars(whole, laidOut, 0, words.length)).toMatchObject([
        { x: expect.closeTo(x), w: expect.closeTo(width) },
      ]);
    }
  });
});

test("text on a path keeps its kerning, and its joined letters joined", () => {
  const along = (words: string) => {
    const layer = text(words, { textPath: { mode: "arc", amount: 0 } });
    return lettersOnPath(layer, words, 600, 200).letters;
  };
  const [a, space, v] = along("A\n\nV");
  expect([a!.text, space!.text, v!.text]).toEqual(["A", " ", "V"]);
  const gap = (words: string) => along(words)[1].x - along(words)[0].x;
  expect(gap("AV")).toBeLessThan((gap("AA") + gap("VV")) / 2 - 1);
  expect(along("بيت").map((letter) => letter.text)).toEqual(["\u200dت", "\u200dي\u200d", "ب\u200d"]);
});

test("a ring has room for its words, whose ends don't touch", () => {
  for (const words of ["Hi", "The long way round the lighthouse"]) {
    const layer = text(words, { textPath: { mode: "circle", amount: 0 } });
    const side = ringSide(layer, words);
    const { letters } = lettersOnPath(layer, words, side, side);
    const [first, last] = [letters[0]!, letters.at(-1)!];
    expect(Math.hypot(last.x - first.x, last.y - first.y)).toBeGreaterThan(20);
    expect(last.angle - first.angle).toBeLessThan(2 * Math.PI);
    expect(Math.min(...letters.map(({ y }) => y))).toBeGreaterThan(20);
  }
});

test("a text bound to a book shows the book's words, plain", () => {
  const layer = text("own", { bind: { bookID: "b", field: "title" }, runs: [{ text: "own", fontSize: 90 }] });
  const design = { books: { b: { title: "Salt" } } } as never;
  const layout = layoutTextLayer(layer, 400, undefined, { design });
  expect(layout.content.text).toBe("Salt");
  expect(layout.lines[0].segments[0].drawSize).toBe(40);
});

test("a family that the computer lacks measures like its stand-in", () => {
  const width = (fontFamily: string) =>
    measureTextLayer(text("Łódź", { fontFamily, textSizing: "auto" }), 9).width;
  expect(width("Georgia")).toBe(width("Gelasio"));
  expect(width("Georgia")).not.toBe(width("No Such Family"));
});
