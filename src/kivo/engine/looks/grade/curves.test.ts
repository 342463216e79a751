import { expect, test } from "vitest";
import { createGrade, createGradeNode } from "../../../model/records/grade.ts";
import { evalCurve } from "./curves.ts";
import { applyLookToNode, cloneGrade, looksCatalog } from "./looks-catalog.ts";

const line = Array.from({ length: 101 }, (_, i) => i / 100);

test("curves go through their points, never beyond them, and round the circle of hues", () => {
  for (const x of line)
    expect(
      evalCurve(
        [
          [0, 0],
          [1, 1],
        ],
        x,
      ),
    ).toBeCloseTo(x);
  const rising = line.map((x) =>
    evalCurve(
      [
        [0, 0],
        [0.5, 0.8],
        [0.5, 0.8],
        [1, 1],
      ],
      x,
    ),
  );
  expect(rising.every((y, i) => y <= 1 && (i === 0 || y >= rising[i - 1]))).toBe(true);
  const peak = line.map((x) =>
    evalCurve(
      [
        [1, 0],
        [0, 0],
        [0.5, 1],
      ],
      x,
    ),
  );
  expect(Math.max(...peak)).toBe(peak[50]);
  const hues = [
    [0.5, 0.5],
    [0.9, 1],
  ] as const;
  expect(evalCurve(hues, 0.05, true)).toBeGreaterThan(0.8);
  expect(evalCurve(hues, 0, true)).toBeCloseTo(evalCurve(hues, 1, true));
});

test("a look replaces all settings of its node, and a copied grade has ids of its own", () => {
  const mixer = { ...createGradeNode("Mix", 5, 6, "parallel"), inputs: ["a"], exposure: 2 };
  const look = looksCatalog.find(({ name }) => name === "Black & white")!;
  const { id, inputs, x, kind, label, exposure, saturation, curves } = applyLookToNode(mixer, look);
  expect([id, inputs, x, kind, label, exposure, saturation]).toEqual([
    mixer.id,
    ["a"],
    5,
    "corrector",
    "Black & white",
    0,
    0,
  ]);
  expect([curves.y.length, curves.r.length]).toEqual([4, 2]);

  const grade = createGrade();
  const second = { ...createGradeNode("B"), inputs: [grade.output, "gone"] };
  const copy = cloneGrade({ nodes: [...grade.nodes, second], output: second.id });
  expect(copy.output).toBe(copy.nodes[1].id);
  expect(copy.nodes[1].inputs).toEqual([copy.nodes[0].id, "gone"]);
  expect(copy.nodes.map((node) => node.id)).not.toContain(second.id);
});
