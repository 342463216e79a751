import { expect, test } from "vitest";
import { createLayer } from "../../design/layer-factory.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { oldWordsElsewhere } from "./old-words.ts";

test("a changed title tells of its copies in other sizes, not of slides beside it", () => {
  const page = (id: string, height: number, text: string) => ({
    ...{ id, name: id, x: 0, y: 0, width: 400, height },
    layers: [createLayer("text", { text })],
  });
  const slides = [page("cover", 600, "New"), page("slide", 600, "Old")];
  const told = (...sizes: ReturnType<typeof page>[]) => {
    const design = normalizeDesign({ version: 2, engine: 3, artboards: [...slides, ...sizes] });
    return oldWordsElsewhere(design, design.artboards[0]!, "Old");
  };
  expect(told(page("square", 400, "New"))).toBeNull();
  expect(told(page("square", 400, "Old"))).toMatch(/^Another size still has/);
  expect(told(page("square", 400, "Old"), page("story", 900, "Old"))).toMatch(/^2 other sizes still have/);
});
