/*
 * Runs brushes on small fields and reads the offsets in `dx` and `dy` directly. An offset leads
 * from a shown cell to where its content comes from, so content moved to the right has a negative
 * `dx`. What one undo takes back depends on where endStep was called.
 */
import { expect, test } from "vitest";
import { LiquifyField, type LiquifyTool } from "./liquify-field.ts";

const brush = { size: 40, pressure: 100, rate: 100 };
const still = { x: 0, y: 0 };
const middle = { x: 50, y: 40 };

/** From where the content shown beside the middle comes, seen from there */
function shownBeside(tool: LiquifyTool, motion = still): { x: number; y: number } {
  const field = new LiquifyField(100, 80);
  field.dab(tool, middle, motion, brush);
  // Row 40, column 55: 5 cells right of the middle, a quarter of the radius of 20, where the
  // falloff is (1 - 1/16)² = 0.88.
  const place = 40 * 100 + 55;
  return { x: field.dx[place], y: field.dy[place] };
}

test("each brush moves the content in its own way", () => {
  // Dragged to the right, the content comes from the left; pushed, it goes to the left of the way: upwards.
  expect(shownBeside("warp", { x: 4, y: 0 }).x).toBeLessThan(-2);
  expect(shownBeside("push", { x: 4, y: 0 }).y).toBeGreaterThan(2);
  expect(shownBeside("bloat").x).toBeLessThan(0);
  expect(shownBeside("pucker").x).toBeGreaterThan(0);
  expect(shownBeside("twirl").y).toBeGreaterThan(0);
  expect(shownBeside("twirlLeft").y).toBeLessThan(0);
});

test("frozen cells stay through every brush, and Undo takes a stroke back as a whole", () => {
  const field = new LiquifyField(100, 80);
  field.dab("freeze", middle, still, { ...brush, size: 10 });
  field.endStep();
  expect(field.isStill).toBe(true);
  for (const x of [30, 40, 50]) field.dab("warp", { x, y: 40 }, { x: 10, y: 0 }, brush);
  field.endStep();
  const moved = field.dx.slice();
  expect(field.dx[40 * 100 + 50]).toBe(0);
  expect(field.isStill).toBe(false);
  // This stroke isn't ended here: relax ends it before making its own step, so two undos lead back
  // to the warped state.
  field.dab("reconstruct", { x: 40, y: 40 }, still, brush);
  field.relax();
  field.undo();
  field.undo();
  expect(field.dx).toEqual(moved);
  field.undo();
  expect(field.isStill).toBe(true);
  expect(field.frozen.some(Boolean)).toBe(true);
});

test("the last 25 strokes can be taken back", () => {
  const field = new LiquifyField(20, 20);
  for (let stroke = 0; stroke < 30; stroke++) {
    field.dab("bloat", { x: 10, y: 10 }, still, brush);
    field.endStep();
  }
  let steps = 0;
  while (field.undo()) steps++;
  // Of 30 steps the first 5 were dropped, so their bloat stays in the field.
  expect(steps).toBe(25);
  expect(field.isStill).toBe(false);
});
