import { expect, test } from "vitest";
import {
  type ClipGrade,
  createGradeCurves,
  createGradeNode,
  createGradeQualifier,
  createGradeWindow,
  type GradeNode,
} from "../../../model/records/grade.ts";
import { colourAt, drawFrames, filled } from "../frames-for-tests.ts";

const node = (id: string, inputs: string[], patch: Partial<GradeNode> = {}): GradeNode => ({
  ...createGradeNode(id),
  id,
  inputs,
  ...patch,
});

const pictures = {
  colour: filled("#40608c"),
  both(context: OffscreenCanvasRenderingContext2D) {
    filled("#c04040")(context);
    context.fillStyle = "#4040c0";
    context.fillRect(160, 0, 160, 180);
  },
};

function graded(nodes: readonly GradeNode[], name: keyof typeof pictures = "colour"): Uint8Array {
  const grade: ClipGrade = { nodes, output: nodes[nodes.length - 1].id };
  const luts = { "/cold.cube": { size: 2, data: coldTable } };
  return drawFrames({ clips: [{ name, grade }], pictures, luts })[0];
}

/** Takes all red out */
const coldTable = Float32Array.from({ length: 32 }, (_, i) => [0, (i >> 3) & 1, i >> 4, 1][i % 4]);

const master = (value: number) => [0, 0, 0, value] as const;
const close = (colour: readonly number[], expected: readonly number[], what: string) => {
  for (const k of [0, 1, 2]) expect(Math.abs(colour[k] - expected[k]), `${what}: ${colour}`).toBeLessThan(2);
};

test("each control does to a colour what its formula says", () => {
  const [r, g, b] = [64, 96, 140];
  const cases: [string, Partial<GradeNode>, number[]][] = [
    ["untouched", {}, [r, g, b]],
    ["a stop of exposure", { exposure: 0.5 }, [r, g, b].map((v) => v * Math.SQRT2)],
    ["temperature", { temperature: 1 }, [(r * 1.22) / 1.04, g / 1.04, (b * 0.78) / 1.04]],
    ["gain", { gain: master(0.5) }, [r * 1.5, g * 1.5, b * 1.5]],
    ["gain below black", { gain: master(-2) }, [0, 0, 0]],
    ["lift", { lift: master(1) }, [r, g, b].map((v) => v + 0.5 * (255 - v))],
    ["gamma", { gamma: master(0.625) }, [r, g, b].map((v) => 255 * Math.sqrt(v / 255))],
    ["a third of a turn", { hue: 120 }, [b, r, g]],
    [
      "a curve for red",
      {
        curves: {
          ...createGradeCurves(),
          r: [
            [0, 1],
            [1, 0],
          ],
        },
      },
      [255 - r, g, b],
    ],
    ["a LUT", { lut: { name: "", path: "/cold.cube", size: 2, strength: 1 } }, [0, g, b]],
    ["half of a node", { saturation: 0, exposure: -20, keyGain: 0.5 }, [r / 2, g / 2, b / 2]],
  ];
  for (const [what, patch, expected] of cases)
    close(colourAt(graded([node("a", [], patch)]), 0.5, 0.5), expected, what);
});

test("a qualifier and a window limit a node, with its blur", () => {
  const qualifier = { ...createGradeQualifier(), enabled: true, hue: 240, hueWidth: 60 };
  const blue = graded([node("a", [], { exposure: -20, qualifier })], "both");
  close(colourAt(blue, 0.25, 0.5), [192, 64, 64], "red stays");
  close(colourAt(blue, 0.75, 0.5), [0, 0, 0], "blue goes");

  const window = { ...createGradeWindow(), type: "rect" as const, cx: 0.25, w: 0.45, h: 2, soft: 0.01 };
  const blur = graded([node("a", [], { blur: 60, window })], "both");
  close(colourAt(blur, 0.51, 0.5), [64, 64, 192], "outside the window it stays sharp");
  expect(colourAt(blur, 0.47, 0.5)[0]).toBeLessThan(185);
});

test("branches add up their changes, layers lie by their keys, and a loop ends with the film", () => {
  const red = { offset: [0.1, 0, 0, 0] } as const;
  const parallel = [node("a", [], red), node("b", [], red), node("p", ["a", "b"], { kind: "parallel" })];
  close(colourAt(graded(parallel), 0.5, 0.5), [64 + 51, 96, 140], "parallel");

  const window = { ...createGradeWindow(), type: "circle" as const, soft: 0.05 };
  const layers = graded([
    node("a", [], { exposure: -20 }),
    node("b", [], { window }),
    node("l", ["a", "b"], { kind: "layer" }),
  ]);
  close(colourAt(layers, 0.5, 0.5), [64, 96, 140], "the second layer in its window");
  close(colourAt(layers, 0.05, 0.5), [0, 0, 0], "the first around it");

  const loop = graded([node("a", ["b"], red), node("b", ["a"], red)]);
  close(colourAt(loop, 0.5, 0.5), [64 + 51, 96, 140], "loop");
});
