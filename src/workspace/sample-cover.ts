/*
 * Builds a small design in code: a book cover and a square-ish post, with shapes, texts and a
 * group. A local helper turns a name, a box and some extra fields into a layer and stacks each
 * above the one before. Shared looks are kept in constants and spread into the layers that use
 * them.
 */
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import type { Design, LayerKind, LayerPatch } from "../design/records/index.ts";

/** A cover and a post with every common kind of layer. */
export function sampleCover(): Design {
  let z = 0;
  // The name doubles as the id, so names must differ, and a child names its group by it: Dome and
  // House have "Glasshouse" as parent. Extra fields come last and would win over the box.
  const layer = (kind: LayerKind, name: string, box: readonly number[], fields: LayerPatch = {}) => {
    // In percent of the page. The moon's 53.8 of 1600 and 33.6 of 2560 both come to about 860
    // pixels, which makes the ellipse a circle.
    const [x, y, w, h] = box as [number, number, number, number];
    // Runs on across both pages: Moon gets 10, Author 60, and Sun on the second page 80.
    z += 10;
    return createLayer(kind, { id: name, name, x, y, w, h, z, ...fields });
  };
  const night = { background: "#10232e", backgroundAlt: "#2d5a54", gradient: true, gradientAngle: 170 };
  // Spread first into each text, so that a later field can replace one of these, as the post's
  // darker colour does.
  const title = { fontFamily: "Playfair Display", color: "#fff3d8", textAlign: "center" } as const;
  const moonlight = {
    type: "linear",
    angle: 148,
    stops: [
      { offset: 0, color: "#fff3d8" },
      { offset: 1, color: "#efa98f" },
    ],
  } as const;
  return designFromArtboards(
    [
      {
        name: "Cover",
        width: 1600,
        height: 2560,
        ...night,
        layers: [
          layer("shape", "Moon", [23.1, 27, 53.8, 33.6], {
            shape: "ellipse",
            background: "#efa98f",
            fillGradient: moonlight,
            effects: {
              outerGlow: { enabled: true, color: "#efa98f", opacity: 0.5, size: 120, spread: 0 },
            },
          }),
          layer("group", "Glasshouse", [15, 42, 70, 30]),
          layer("shape", "Dome", [32, 42, 36, 23], {
            parent: "Glasshouse",
            shape: "ellipse",
            background: "#c98442",
            borderColor: "#10232e",
            borderWidth: 10,
          }),
          layer("shape", "House", [15, 55, 70, 17], {
            parent: "Glasshouse",
            background: "#e2a650",
            borderColor: "#10232e",
            borderWidth: 10,
          }),
          layer("text", "Title", [5, 9, 90, 9], { ...title, text: "Glasshouse", fontSize: 250 }),
          layer("text", "Author", [5, 89, 90, 4], {
            ...title,
            text: "OTTOLINE VARRICK",
            fontSize: 72,
            letterSpacing: 0.12,
          }),
        ],
      },
      {
        name: "Launch post",
        width: 1080,
        height: 1350,
        background: "#f4cdb4",
        layers: [
          layer("text", "Step inside", [5, 6, 90, 12], {
            ...title,
            color: "#17313a",
            text: "Step inside",
            fontSize: 150,
          }),
          layer("shape", "Sun", [20, 30, 60, 48], { shape: "ellipse", background: "#c56b3c" }),
        ],
      },
    ],
    { gap: 130 },
  );
}
