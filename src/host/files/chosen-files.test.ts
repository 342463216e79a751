import { expect, test } from "vitest";
import { testFolder } from "../test-folder.ts";
import { rememberChosen } from "./chosen-files.ts";
import { createJsonStore } from "./json-store.ts";

const at = testFolder();

test("frames taken in by the thousand neither keep a design from being saved nor hold up the next one", async () => {
  const chosen = rememberChosen(createJsonStore(at()));
  chosen.add(at("cover.vemble"));
  for (let frame = 0; frame < 3000; frame++) chosen.add(at(`frame ${frame}.png`));
  await chosen.addFirst(at("new.vemble"));
  const next = rememberChosen(createJsonStore(at()));
  expect([at("cover.vemble"), at("new.vemble"), at("frame 10.png")].map(next.has)).toEqual([
    true,
    true,
    false,
  ]);
});
