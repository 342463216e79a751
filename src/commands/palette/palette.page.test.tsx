/*
 * Checks the scores and the ranking as plain functions, then the mounted palette by way of its
 * keys. Commands and onClose push into one list, `ran`, so that it shows what was called and in
 * which order.
 */
import { flushSync } from "react-dom";
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../tests/page/show.tsx";
import { Overlays } from "../../kit/index.ts";
import type { PaletteCommand } from "../menu-item.ts";
import { CommandPalette, rankCommands } from "./command-palette.tsx";
import { fuzzyScore } from "./fuzzy-score.ts";

// The palette keeps its recent list here, and the last test expects exactly one id in it.
beforeEach(() => localStorage.clear());

/**
 * The id is the label, so a recent list can be written with labels.
 */
const command = (label: string, fields: Partial<PaletteCommand> = {}): PaletteCommand => ({
  id: label,
  label,
  group: "Edit",
  run: () => undefined,
  ...fields,
});

// A match in one piece gives 1000 less its place, plus 200 where a word begins: "ave" stands at 1
// inside a word, so 999. For "sv", the s gives 10 + 6 + 14 = 30 and the v, one letter skipped, 10
// - 1 = 9.
test.each([
  ["", "Save", 1],
  ["save", "Save as", 1200],
  ["ave", "Save", 999],
  ["xyz", "Save", 0],
  ["sv", "Save", 39],
])("“%s” in “%s” is worth %i", (query, text, score) => {
  expect(fuzzyScore(query, text)).toBe(score);
});

test("what was used lately comes first, what can't run last, and letters may be left out", () => {
  const list = [command("Undo", { disabled: true }), command("Copy"), command("Paste"), command("Duplicate")];
  const ranked = (query: string) => rankCommands(list, query, ["Paste"]).map(({ label }) => label);
  // Paste has 1 + 50; the others have 1 each and keep their order, with the disabled one behind
  // them.
  expect(ranked("")).toEqual(["Paste", "Copy", "Duplicate", "Undo"]);
  expect(ranked("dplc")).toEqual(["Duplicate"]);
});

test("what can't run now stays in front when its own name is typed, and Return says what it needs", async () => {
  const ran: string[] = [];
  const needs = "Select two shapes first.";
  const list = [
    command("Unlock everything", { run: () => ran.push("unlock") }),
    command("Brontivo", { keywords: "unite", run: () => ran.push("brontivo") }),
    command("Unite", { disabled: true, needs, run: () => ran.push("unite") }),
  ];
  const ranked = (query: string) => rankCommands(list, query, []).map(({ label }) => label);
  // For "uni", Unite scores 1200 and Brontivo, by its keyword, 1186. For "un", Unite and Unlock
  // everything both have 1200, and the one that can run wins.
  expect([ranked("uni")[0], ranked("un")[0]]).toEqual(["Unite", "Unlock everything"]);
  const page = show(
    <>
      <CommandPalette commands={list} onClose={() => ran.push("closed")} />
      <Overlays />
    </>,
  );
  await userEvent.type(named("Search commands"), "unite{Enter}");
  await expect.poll(() => page.querySelector(".vm3-toasts")?.textContent).toContain(needs);
  expect(ran).toEqual(["closed"]);
});

test("a submenu's name leads to what stands first in it, and both ways to spell are found", () => {
  const group = "Layer › Layer style";
  const list = [command("Blending options", { group }), command("Copy layer style", { group })];
  // By letters alone the copy would win, 1195 against 1175; the submenu's name lifts both to 1500,
  // and the first in the list stays first.
  expect(rankCommands(list, "layer style", []).map(({ label }) => label)[0]).toBe("Blending options");
  const centre = command("Center", { group: "Object › Align" });
  // The words stand the other way round in the text, so each is scored alone and the mean is
  // taken.
  expect(rankCommands([centre], "align centre", [])).toEqual([centre]);
});

test("arrows and Return run a command once the palette is gone, and it is remembered", async () => {
  const ran: string[] = [];
  const list = ["Copy", "Paste"].map((label) => command(label, { run: () => ran.push(label) }));
  show(<CommandPalette commands={list} onClose={() => ran.push("closed")} />);
  const field = named("Search commands");
  // Each key needs the render after the one before, since the handler reads the selection of its
  // own render. The second ArrowDown stays on the last row.
  for (const key of ["ArrowDown", "ArrowDown", "Enter"])
    flushSync(() => field.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true })));
  await expect.poll(() => ran).toEqual(["closed", "Paste"]);
  expect(JSON.parse(localStorage.getItem("vemble-palette-recent-v1")!)).toEqual(["Paste"]);
});
