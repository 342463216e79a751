/*
 * Builds sample sheets for checking colour grades by eye. The first samples put one look on a row
 * of photographs; the next build small node graphs on the portrait; the last shows keying and an
 * animated mask. Every sample loads its pictures before it puts frames on the canvas, and makes
 * its grade or mask afresh when drawn.
 */
import type { Sample } from "../../../../tests/sheet/sample.ts";
import {
  type ClipGrade,
  createGradeNode,
  createGradeQualifier,
  createGradeWindow,
  type GradeNode,
} from "../../model/records/grade.ts";
import { createKey, createMask } from "../../model/records/look.ts";
import { applyLookToNode, looksCatalog } from "./grade/looks-catalog.ts";
import { filmOf, loadPicture, putFrame } from "./sample-frames.ts";

// The ready-made looks on six photographs, then what keys, masks and nodes do together.

const photographs = ["portrait", "night-launch", "garden", "shore", "workshop", "storm"];
const [w, h] = [320, 180];

/**
 * The empty patch comes first, as a plain row to compare the looks with.
 */
const looks: Sample[] = [{ name: "No look", patch: {} }, ...looksCatalog].map((look) => ({
  name: look.name,
  width: w * photographs.length,
  height: h,
  draw: async (canvas) => {
    const node = applyLookToNode(createGradeNode(), look);
    const grade = { nodes: [node], output: node.id };
    for (const [i, name] of photographs.entries()) {
      // `putFrame` isn't awaited, so the picture has to be loaded before it is called.
      await loadPicture(name);
      putFrame(canvas, filmOf({ name, grade }), { x: i * w, w, h });
    }
  },
}));

/**
 * The patch is spread last, so it wins over the defaults and even over `id` and `inputs`.
 */
const node = (id: string, inputs: string[], patch: Partial<GradeNode>): GradeNode => ({
  ...createGradeNode(id),
  id,
  inputs,
  ...patch,
});
const window = { ...createGradeWindow(), type: "circle" as const, cx: 0.45, cy: 0.3, w: 0.3, h: 0.55 };
const skin = { ...createGradeQualifier(), enabled: true, hue: 20, hueWidth: 40 };

/**
 * The last node of each list is the output, so a node that joins others has to follow them.
 */
const grades: { readonly [name: string]: readonly GradeNode[] } = {
  "A face darkened in a window": [node("a", [], { exposure: -1.5, window })],
  "A face blurred in a window": [node("a", [], { blur: 30, window })],
  "Skin picked by colour, shown": [node("a", [], { qualifier: { ...skin, show: true } })],
  "Skin made blue": [node("a", [], { qualifier: skin, hue: 180 })],
  "Two into a parallel node": [
    node("a", [], { offset: [0.15, 0, 0, 0] }),
    node("b", [], { offset: [0, 0, 0.15, 0] }),
    node("p", ["a", "b"], { kind: "parallel" }),
  ],
  "Two into a layer mixer with a window": [
    node("a", [], { saturation: 0 }),
    node("b", [], { saturation: 1.3, window }),
    node("l", ["a", "b"], { kind: "layer" }),
  ],
  "Middle details and sharpness": [node("a", [], { midDetail: 0.8, sharpen: 1 })],
  "Soft middle details": [node("a", [], { midDetail: -0.8 })],
};

const samples: Sample[] = [
  ...looks,
  ...Object.entries(grades).map(
    ([name, nodes]): Sample => ({
      name,
      width: 480,
      height: 270,
      draw: async (canvas) => {
        await loadPicture("portrait");
        // An empty list would throw here, as there is no last node to take the id from.
        const grade: ClipGrade = { nodes, output: nodes[nodes.length - 1].id };
        putFrame(canvas, filmOf({ name: "portrait", grade }));
      },
    }),
  ),
  {
    name: "A green screen, its matte, and a mask that grows",
    width: 480 * 5,
    height: 270,
    draw: async (canvas) => {
      const name = "green screen";
      for (const picture of [name, "shore"]) await loadPicture(picture);
      const key = createKey();
      // The mask is made before the keys because its id is part of their path; another mask's id
      // would leave this one still.
      const mask = { ...createMask("ellipse"), w: 0.2, h: 0.35, y: 0.55, feather: 40 };
      const keys = {
        [`mask.${mask.id}.expand`]: [
          { f: 0, v: 0, ease: "linear" as const },
          { f: 90, v: 700, ease: "linear" as const },
        ],
      };
      putFrame(canvas, filmOf({ name }));
      putFrame(canvas, filmOf({ name, key }, { name: "shore" }), { x: 480 });
      putFrame(canvas, filmOf({ name, key: { ...key, viewMatte: true } }), { x: 960 });
      // The growth is linear, 700 over 90 frames: about 78 at frame 10 and 350 at frame 45. These
      // are the fourth and fifth panes, at 1440 and 1920.
      for (const [i, frame] of [10, 45].entries())
        putFrame(canvas, filmOf({ name, key, masks: [mask], keys }, { name: "shore" }), {
          x: 1440 + i * 480,
          frame,
        });
    },
  },
];

export default samples;
