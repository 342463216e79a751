import { afterEach, expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { setTextMeasurer } from "../../design/operations/text-reflow.ts";
import { refitTexts } from "./refit-texts.ts";

afterEach(() => setTextMeasurer(null));

test("only texts that an arrived font has resized become new records", async () => {
  const text = (id: string, fontFamily: string, h: number) =>
    createLayer("text", { id, fontFamily, h, text: "a", textSizing: "fixed" });
  const layers = [text("grown", "Lora", 10), text("same", "Lora", 20), text("other", "Inter", 10)];
  const page = { name: "Page", width: 100, height: 100, background: "#ffffff", layers };
  const design = designFromArtboards([page]);
  setTextMeasurer(() => ({ width: 50, height: 20 }));
  const [grown, same, other] = design.artboards[0].layers;

  const refit = await refitTexts(design, new Set(["Lora"]));
  const edited = { ...design, rulerGuides: { x: [1], y: [] } };
  const next = refit(edited);
  expect(next.rulerGuides).toBe(edited.rulerGuides);
  expect(next.artboards[0].layers[0]).toEqual({ ...grown, h: 20 });
  expect(next.artboards[0].layers[1]).toBe(same);
  expect(next.artboards[0].layers[2]).toBe(other);
  expect((await refitTexts(design, new Set(["Caveat"])))(design)).toBe(design);
});
