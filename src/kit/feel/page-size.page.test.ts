import { expect, onTestFinished, test } from "vitest";
import "./page-size.ts";

test("a larger interface makes the window a small one, whatever its pixels", async () => {
  const root = document.documentElement;
  onTestFinished(() => {
    root.style.zoom = "";
  });
  for (const [zoom, marks] of [
    ["0.3", ""],
    ["3", "tight low lowest"],
  ]) {
    root.style.zoom = zoom!;
    await expect.poll(() => root.className).toBe(marks);
  }
});
