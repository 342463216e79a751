/*
 * Checks the calculations behind the Color page without rendering it: edits of the node graph, the
 * choice of the clip to grade, curve points and wheel colours. Graphs are compared as short texts
 * made by pathOf. Several cases compare by identity, because a refused edit is expected to hand
 * back the very object it was given.
 */
import { expect, test } from "vitest";
import { evalCurve } from "../../engine/looks/grade/curves.ts";
import {
  type ClipGrade,
  createGrade,
  createGradeCurves,
  createGradeNode,
} from "../../model/records/grade.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { clipToGrade } from "../editor/graded-clip.ts";
import { addMixedNode, addSerialNode, connectNodes, deleteNode } from "./nodes/graph-edits.ts";
import { movePoint, removePoint, withPointAt } from "./tools/curve-points.ts";
import { colourAt, puckOf } from "./tools/wheel-colours.ts";

/** Each node by its label, with what it takes; the last one is the output. */
function pathOf({ nodes, output }: ClipGrade): string {
  // A question mark shows a link to a node that is no longer there.
  const name = (id: string) => nodes.find((node) => node.id === id)?.label ?? "?";
  return [...nodes.map(({ label, inputs }) => `${label}(${inputs.map(name)})`), name(output)].join(" ");
}

test("nodes are added, deleted and connected, and the others follow", () => {
  const one = createGrade();
  const two = addSerialNode(one, one.output);
  expect(pathOf(two.grade)).toBe("Primary() Node 2(Primary) Node 2");
  // Added after Primary, the new node slips in between, so Node 2 takes Node 3 instead of Primary.
  const between = addSerialNode(two.grade, one.output).grade;
  expect(pathOf(between)).toBe("Primary() Node 2(Node 3) Node 3(Primary) Node 2");
  // Deleting the one in between joins its neighbours again.
  expect(pathOf(deleteNode(between, between.nodes[2]!.id)!)).toBe("Primary() Node 2(Primary) Node 2");
  expect(pathOf(deleteNode(two.grade, two.selected!)!)).toBe("Primary() Primary");
  // The only node cannot be deleted, which undefined reports.
  expect(deleteNode(one, one.output)).toBeUndefined();

  const { grade: mixed, selected } = addMixedNode(one, one.output, "parallel");
  expect(pathOf(mixed)).toBe("Primary() Node 2() Parallel(Primary,Node 2) Parallel");
  expect(selected).toBe(mixed.nodes[1]!.id);
  const others = ["C", "D", "E"].map((label) => createGradeNode(label));
  const mixer = mixed.output;
  // Offers three more inputs to a mixer that already has two.
  const full = others.reduce<ClipGrade>((grade, { id }) => connectNodes(grade, id, mixer), {
    ...mixed,
    nodes: [...mixed.nodes, ...others],
  });
  // Four inputs are the limit: C and D fit, E is left out.
  expect(pathOf(full)).toContain("Parallel(Primary,Node 2,C,D)");
  // Connecting an input again moves it to the end, even when the mixer is full.
  expect(pathOf(connectNodes(full, one.output, mixer))).toContain("Parallel(Node 2,C,D,Primary)");
  expect(connectNodes(full, mixer, mixer)).toBe(full);
});

test("without a selection, the clip is graded that is seen at the playhead", () => {
  const film = sampleFilm([
    ["cover", "V3", 0, 90, { id: "off", enabled: false }],
    ["cover", "V2", 0, 90, { id: "hidden" }],
    ["talk", "V1", 0, 60, { id: "slowed" }],
    ["talk", "V1", 40, 90, { id: "next" }],
  ]);
  // Hides V2, so its clip is passed over although it lies above the talks.
  const tracks = film.tracks.map((track) => ({ ...track, hidden: track.name === "V2" }));
  const at = (frame: number, ...selected: string[]) =>
    clipToGrade({ ...film, tracks }, new Set(selected), frame)?.id;
  // Both talks cover frame 50, and the one that starts later is chosen. A selected clip is taken
  // even if it is disabled, and at 95 the film is over.
  expect([at(10), at(50), at(50, "off"), at(95)]).toEqual(["slowed", "next", "off", undefined]);
});

test("a new point leaves the curve as it is, and points keep their order", () => {
  const curve = [
    [0, 0],
    [0.4, 0.7],
    [1, 1],
  ] as const;
  const { points, index } = withPointAt(curve, 0.7, false);
  expect(points[index]![1]).toBeCloseTo(evalCurve(curve, 0.7));
  // The neighbour stands at 0.7 and a gap of 0.005 is kept, so 0.9 stops at 0.695; the height 2 is
  // cut to 1.
  expect(movePoint(points, 1, [0.9, 2], false)[1]).toEqual([0.695, 1]);
  // On an open curve an end point keeps its x and moves up and down only; with `true`, as for hue
  // curves, it also moves sideways.
  expect(movePoint(points, 0, [0.2, 0.3], false)[0]).toEqual([0, 0.3]);
  expect(movePoint(points.slice(0, 3), 0, [0.2, 0.3], true)[0]).toEqual([0.2, 0.3]);
  // An end point of an open curve stays, and the same array comes back.
  expect(removePoint(points, 0, false)).toBe(points);
  expect(removePoint(points, 0, true)).toHaveLength(3);
});

test.each([0, 1])("red is changed as one colour, whichever end of a hue curve is pulled", (end) => {
  const pulled = movePoint(createGradeCurves().hueSat, end, [0.1, 0.9], true);
  // Hue 0 and hue 1 are the same red, so both must give the pulled height, and 0.999 must come
  // close without a jump.
  expect([0, 0.999, 1].map((hue) => evalCurve(pulled, hue, true))).toEqual([0.9, expect.closeTo(0.9), 0.9]);
  const shaped = movePoint(withPointAt(pulled, 0.5, true).points, 1, [0.5, 0.5], true);
  expect(evalCurve(shaped, 0.5, true)).toBe(0.5);
});

test("a wheel never adds more than its rim, and shows its colour where it was put", () => {
  // A pull of length 3 counts as 1, the rim.
  expect(colourAt([0, -3], 0.5)).toEqual(colourAt([0, -1], 0.5));
  // This point is about 0.67 from the middle, within the rim, so the way back from red and blue
  // must return it unchanged.
  const [red, , blue] = colourAt([0.3, -0.6], 0.45);
  const [x, y] = puckOf(red, blue, 0.45);
  expect([x, y]).toEqual([expect.closeTo(0.3), expect.closeTo(-0.6)]);
  expect(red).toBeGreaterThan(0);
});
