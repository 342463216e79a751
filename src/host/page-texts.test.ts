/*
 * Checks that dropping a text reaches the disk too, by reading the folder again through a second
 * store.
 */
import { expect, test } from "vitest";
import { createJsonStore } from "./files/json-store.ts";
import { pageTexts } from "./page-texts.ts";
import { testFolder } from "./test-folder.ts";

const at = testFolder();

test("a text that has grown too long to be kept leaves no older one to come back in its place", async () => {
  const texts = pageTexts(createJsonStore(at()));
  texts.keep("presets", "old", 1);
  texts.keep("keys", "new", 2);
  // Null removes the key, yet its time, 3, becomes that of the whole.
  texts.keep("presets", null, 3);
  await texts.written();
  expect(pageTexts(createJsonStore(at())).now()).toEqual({ at: 3, texts: { keys: "new" } });
});
