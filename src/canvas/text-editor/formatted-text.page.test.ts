import { expect, test } from "vitest";
import { createLayer } from "../../design/layer-factory.ts";
import { readWords, writeWords } from "./formatted-text.ts";

const body = createLayer("text", { fontFamily: "Lora", fontSize: 20, color: "#222222" });

test.each([
  [
    "a page of the web",
    "One bold word,\nx² and more",
    "<p>One <b>bold</b> word,</p><p>x<sup>2</sup> <span style='font: italic 40px Arial; color: red'>and</span> more",
    "One |bold:700| word,\nx|²| |and:italic| more",
  ],
  [
    "a writing program, which wraps all in an empty <b>",
    "• First\n• Second",
    "<b style='font-weight:normal'><ul><li>First</li><li style='text-decoration:underline'>Second</li></ul></b>",
    "• First\n• |Second:true",
  ],
  ["lists", "\uf0b7\tFirst\n\t\uf0d8\tThen \uf0b7", "", "•\tFirst\n\t➢\tThen \uf0b7"],
  ["plain text", "<b>one</b>\r\ntwo", "", "<b>one</b>\ntwo"],
  [
    "slides, whose lines end in their own way, with accents apart and hyphens for line ends",
    "The\vCafe\u0301 of Ca\u00adsa\u00adblanca\u2028one",
    "The<br><b>Cafe\u0301</b> of <i>Ca\u00adsa\u00adblanca</i><br>one",
    "The\n|Café:700| of |Casablanca:italic|\none",
  ],
])("from %s come the words with what marks them out", (_, text, html, expected) => {
  const runs = readWords({ text, html: html.replace("<sup>2", "<sup>²") }, body, {});
  const shown = runs.map(({ text: words, ...style }) =>
    [words, ...Object.values(style).filter((value) => value !== "super")].join(":"),
  );
  expect(shown.join("|")).toBe(expected);
});

test("words of the studio keep their looks, and follow a text that looks the same", () => {
  const data = new DataTransfer();
  const title = createLayer("text", { fontFamily: "Satisfy", fontSize: 90, color: "#222222" });
  writeWords(data, title, [{ text: "The " }, { text: "<Sea>", color: "#aa0000", strike: true }]);
  const clip = { text: data.getData("text/plain"), html: data.getData("text/html") };
  expect(clip.text).toBe("The <Sea>");
  expect(clip.html).toMatch(/Satisfy.*line-through.*&lt;Sea&gt;/);
  expect(readWords(clip, title, {})).toEqual([
    { text: "The " },
    { text: "<Sea>", color: "#aa0000", strike: true },
  ]);
  const look = { fontFamily: "Satisfy", fontSize: 90 };
  expect(readWords(clip, body, {})).toEqual([
    { text: "The ", ...look },
    { text: "<Sea>", ...look, color: "#aa0000", strike: true },
  ]);
  expect(readWords({ ...clip, html: "" }, body, { fontWeight: 700 })).toEqual([
    { text: "The <Sea>", fontWeight: 700 },
  ]);
  writeWords(data, { ...title, color: "none" }, [{ text: "Hollow" }]);
  expect(readWords({ text: "Hollow", html: data.getData("text/html") }, body, {})).toEqual([
    { text: "Hollow", ...look },
  ]);
});
