/*
 * Compares two states of a design and derives steps that would bring about similar changes
 * elsewhere. Page proportions and size come first, then edits, cut-outs and flips of photos
 * present in both states, then the first new text layer as a watermark, and last an even growth of
 * the page as a border. Only the two end states are read, so the order in which the changes were
 * made is not recovered.
 */
import { roundTo } from "../../base/maths.ts";
import { activeArtboard, artboardOrFirst } from "../../design/document.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { hasBackgroundRemoval } from "../cut-out/background-mask.ts";
import { type ActionStep, newActionStep, ratioLabel, type WatermarkPosition } from "./steps.ts";

export const nothingRecorded =
  "Nothing to record yet — crop, edit a photo, add a watermark or remove a background, then press Stop.";

/** The steps that turn other pictures as this design was turned, as far as they can be told from both states. */
export function recordActionSteps(before: Design, after: Design): ActionStep[] {
  const now = activeArtboard(after);
  const old = artboardOrFirst(before, now.id);
  const steps: ActionStep[] = [];
  const ratio = now.width / now.height;
  // The tolerance absorbs sides rounded to whole pixels: 1000×800 scaled to 333×266 gives 1.252
  // against 1.25. Once a crop is found, neither a resize nor a border is recorded.
  const isCropped = Math.abs(old.width / old.height - ratio) > 0.005;
  const longEdge = Math.max(now.width, now.height);
  if (isCropped) steps.push(newActionStep("crop-ratio", { ratio, label: ratioLabel(ratio) }));
  else if (Math.abs(Math.max(old.width, old.height) - longEdge) > 1)
    steps.push(newActionStep("resize", { size: longEdge }));

  const oldPhotos = new Map(photosOf(old).map((photo) => [photo.id, photo]));
  // Photos are paired by id; one added meanwhile is left out, because it has no earlier state to
  // compare with.
  const kept = photosOf(now).flatMap((photo) => {
    const earlier = oldPhotos.get(photo.id);
    return earlier ? [{ photo, earlier }] : [];
  });
  const edited = kept.find(
    ({ photo, earlier }) =>
      differ(photo.adjustments, earlier.adjustments) || differ(photo.filters, earlier.filters),
  )?.photo;
  if (edited) {
    // The first changed photo supplies the values for the step, without its local adjustments.
    const { locals: _, ...adjustments } = edited.adjustments ?? {};
    steps.push(
      newActionStep("photo-edits", { adjustments, ...(edited.filters && { filters: edited.filters }) }),
    );
  }
  if (kept.some(({ photo, earlier }) => hasBackgroundRemoval(photo) && !hasBackgroundRemoval(earlier)))
    steps.push(newActionStep("remove-bg"));
  // The negations make an absent flag equal to false.
  const flipped = kept.find(
    ({ photo, earlier }) => !photo.flipX !== !earlier.flipX || !photo.flipY !== !earlier.flipY,
  );
  if (flipped)
    steps.push(newActionStep("flip", { axis: !flipped.photo.flipX !== !flipped.earlier.flipX ? "x" : "y" }));

  const known = new Set(old.layers.map(({ id }) => id));
  const added = now.layers.find(({ id, kind }) => kind === "text" && !known.has(id));
  if (added) steps.push(watermarkOf(added, now));

  const [wider, higher] = [now.width - old.width, now.height - old.height];
  if (wider > 2 && Math.abs(wider - higher) < 2 && !isCropped) {
    // Half the growth is the margin on one side, in percent of the old shorter side: 1000×1000 to
    // 1080×1080 gives 40 px, thus 4.
    const size = roundTo((100 * (wider / 2)) / Math.min(old.width, old.height), 1);
    steps.push(newActionStep("border", { size, color: now.background || "#ffffff" }));
  }
  return steps;
}

const photosOf = ({ layers }: Artboard): readonly Layer[] => layers.filter(({ kind }) => kind === "image");

/**
 * Compares by content, key order included. Two absent values are equal, but absent and empty
 * differ.
 */
const differ = (a: unknown, b: unknown): boolean => JSON.stringify(a) !== JSON.stringify(b);

function watermarkOf(layer: Layer, board: Artboard): ActionStep {
  // Layer places are percentages of the page. The layer's middle decides the corner, and both
  // coordinates must lie between 35 and 65 to count as centred.
  const [x, y] = [layer.x + layer.w / 2, layer.y + layer.h / 2];
  const isCentred = [x, y].every((place) => place > 35 && place < 65);
  const corner = `${y < 50 ? "t" : "b"}${x < 50 ? "l" : "r"}` as WatermarkPosition;
  return newActionStep("watermark", {
    text: layer.text || "©",
    position: isCentred ? "c" : corner,
    size: roundTo((100 * (layer.fontSize || 32)) / board.width, 1),
    opacity: layer.opacity,
    color: layer.color || "#ffffff",
    font: layer.fontFamily || "Inter",
  });
}
