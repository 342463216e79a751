/*
 * Runs table cases through recording and description together: each row patches one base page into
 * a before and an after state, and the steps found between them are compared as the text a user
 * reads. Because the expected values are descriptions, a change of wording in the step table fails
 * these cases too. A second test checks the ratio names alone.
 */
import { expect, test } from "vitest";
import { designFromArtboards, updateArtboard } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { withBackgroundRemovalMask } from "../cut-out/background-mask.ts";
import { recordActionSteps } from "./record-steps.ts";
import { describeActionStep, ratioLabel } from "./steps.ts";

const photo = createLayer("image", { x: 0, y: 0, w: 100, h: 100 });
/**
 * Its middle lies at 75% across and 92.5% down, which makes the expected position bottom right.
 */
const name = createLayer("text", { text: "Nell", x: 60, y: 90, w: 30, h: 5, fontSize: 50, color: "#112233" });

type Page = Partial<Artboard>;
/**
 * Keeps the photo's id, so that the recorder pairs it with the earlier photo and compares the two.
 */
const edited = (fields: Partial<Layer>): Page => ({ layers: [{ ...photo, ...fields }] });

test.each<[what: string, from: Page, to: Page, steps: string[]]>([
  ["nothing", {}, {}, []],
  [
    "a crop and a name",
    {},
    { width: 800, layers: [photo, name] },
    ["1:1 from the centre", "“Nell” · bottom right"],
  ],
  ["a smaller page", {}, { width: 500, height: 400 }, ["Long edge 500 px"]],
  ["a larger square", { height: 1000 }, { width: 1080, height: 1080 }, ["Long edge 1080 px", "4% #ffffff"]],
  [
    "photo edits without their masks",
    {},
    edited({ adjustments: { exposure: 10, locals: [] }, filters: [] }),
    ["1 adjustment"],
  ],
  ["a mirrored photo", {}, edited({ flipY: true }), ["Vertically"]],
  [
    "a cut-out",
    {},
    edited(withBackgroundRemovalMask(photo, "m") as Layer),
    ["Cut every photo out of its background"],
  ],
])("%s is recorded as what it was", (_what, from, to, steps) => {
  const page = { name: "A", width: 1000, height: 800, background: "#ffffff", layers: [photo] };
  const before = designFromArtboards([{ ...page, ...from }]);
  const after = updateArtboard(before, before.activeArtboardID, (board) => ({ ...board, ...to }));
  expect(recordActionSteps(before, after).map(describeActionStep)).toEqual(steps);
});

test("ratios have the names that people know", () => {
  expect([1, 0.8, 1.779, 1.85, 0.5].map(ratioLabel)).toEqual(["1:1", "4:5", "16:9", "1.85:1", "1:2"]);
});
