import { expect, test } from "vitest";
import { textBlob } from "./text-blob.ts";

test("long texts arrive as they were, whatever stands where they are cut", async () => {
  for (const before of ["", "a", "ab"]) {
    const text = before + "🦋é".repeat(150_000);
    expect((await (await textBlob(text)).text()) === text).toBe(true);
  }
  expect((await textBlob("")).size).toBe(0);
});
