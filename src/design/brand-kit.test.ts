import { describe, expect, it } from "vitest";
import { applyBrandKit, dressStyles, newBrandKit } from "./brand-kit.ts";
import { designFromArtboards } from "./document.ts";
import { createLayer } from "./layer-factory.ts";
import { setTextMeasurer } from "./operations/text-reflow.ts";
import type { Artboard, Layer, LayerPatch, TextStyle } from "./records/index.ts";

const kit = newBrandKit();
const text = (fields: LayerPatch) => createLayer("text", fields);

function artboard(layers: readonly Layer[], fields: Partial<Artboard> = {}): Artboard {
  return {
    id: "page",
    name: "Page",
    x: 0,
    y: 0,
    width: 1000,
    height: 1000,
    background: "#FFFFFF",
    backgroundAlt: "#123456",
    gradient: false,
    gradientType: "linear",
    gradientAngle: 0,
    layers,
    ...fields,
  };
}

describe("dressing an artboard in a brand kit", () => {
  it("leaves a page whose colours are alike about as light as it was", () => {
    const dressed = ["#ffffff", "#101010"].map((background) =>
      applyBrandKit(artboard([], { background }), kit),
    );
    expect(dressed.map(({ background }) => background)).toEqual(["#fffaf1", "#2a1530"]);
    const pale = applyBrandKit(artboard([text({ color: "#fff8e8" })]), kit);
    expect([pale.background, pale.layers[0].color]).toEqual(["#fffaf1", "#fffaf1"]);
  });

  it("gives the ranks of lightness their colours, first to first and last to last", () => {
    const page = artboard([
      text({ color: "#000000" }),
      createLayer("vector", {
        fill: "#808080",
        stroke: "none",
        fillGradient: {
          type: "linear",
          angle: 0,
          stops: [
            { offset: 0, color: "#808080" },
            { offset: 1, color: "#abcdef" },
          ],
        },
      }),
      createLayer("shape", { background: "transparent", borderColor: "#00000080" }),
    ]);
    const dressed = applyBrandKit(page, kit, { colours: true });
    const [words, vector, shape] = dressed.layers;
    expect(dressed).toMatchObject({ background: "#fffaf1", backgroundAlt: "#123456" });
    expect(words?.color).toBe("#2a1530");
    expect(vector).toMatchObject({ fill: "#f6d9e1", stroke: "none" });
    expect(vector?.fillGradient?.stops.map((stop) => stop.color)).toEqual(["#f6d9e1", "#abcdef"]);
    expect(shape).toMatchObject({ background: "transparent", borderColor: "#6f2d7280" });
    expect(words?.fontFamily).toBeUndefined();
  });

  it("changes nothing that has the kit's look already", () => {
    const page = artboard([text({ color: "#808080" }), createLayer("vector", { fill: "#101010" })]);
    const dressed = applyBrandKit(page, kit);
    expect(applyBrandKit(dressed, kit)).toBe(dressed);
  });

  it("leaves art alone that is shared to be used as it is", () => {
    const art = createLayer("vector", { fill: "#336699", licenceLocked: true });
    expect(applyBrandKit(artboard([art]), kit).layers[0]).toBe(art);
  });

  it("measures texts anew, and colours single words and drop caps along", () => {
    setTextMeasurer(({ fontFamily }) => ({ width: fontFamily === "Lora" ? 598 : 298, height: 100 }));
    const runs = [{ text: "The " }, { text: "Sea", color: "#000000" }];
    const dropCap = { lines: 3, color: "#000000" };
    const title = text({
      text: "The Sea",
      runs,
      dropCap,
      color: "#808080",
      textSizing: "auto",
      w: 30,
      h: 10,
    });
    const [dressed] = applyBrandKit(artboard([title]), kit).layers;
    setTextMeasurer(null);
    expect(dressed).toMatchObject({
      fontFamily: "Lora",
      w: 60,
      runs: [{ text: "The " }, { color: "#2a1530" }],
      dropCap: { lines: 3, color: "#2a1530" },
    });
  });

  it("lets text styles follow their texts", () => {
    const look = { fontFamily: "Inter", color: "#000000" };
    const style = { id: "body", name: "Body", fontSize: 48, ...look } as TextStyle;
    const other = { ...style, id: "unused" };
    const page = artboard([text({ ...look, fontSize: 48, styleID: "body" })]);
    const design = { ...designFromArtboards([page]), textStyles: [style, other] };
    const dressed = { ...design, artboards: [applyBrandKit(design.artboards[0], kit)] };
    expect(dressStyles(design, dressed).textStyles).toEqual([
      { ...style, fontFamily: "Lora", color: "#2a1530" },
      other,
    ]);
    expect(dressStyles(design, design)).toBe(design);
  });

  it("gives headings, running text and small print their fonts", () => {
    const page = artboard([100, 48, undefined, 45, 30].map((fontSize) => text({ fontSize })));
    const fonts = (heading: typeof kit) =>
      applyBrandKit(page, heading, { fonts: true }).layers.map((layer) => layer.fontFamily);
    expect(fonts(kit)).toEqual(["Playfair Display", "Lora", "Lora", "Lora", "Caveat"]);
    const plain = { ...kit, fonts: { heading: "Playfair Display", body: "Lora" } };
    expect(fonts(plain).at(-1)).toBe("Lora");
  });
});
