/*
 * Works out the history label of a step by comparing the designs before and after it, with no
 * record of the command that ran. The search narrows from the number of artboards to guides,
 * changed boards, layers and finally the fields of a layer, and the first difference found
 * decides. Comparison is by object identity, so an edit must replace what it changes and keep the
 * rest; a record altered in place would go unnoticed.
 */
import { layerDisplayName } from "./design-summary.ts";
import type { Artboard, Design, Layer } from "./records/index.ts";

/** What an undo step did, with the name of an icon. */
export interface StepLabel {
  readonly label: string;
  readonly icon: string;
}

const step = (label: string, icon: string): StepLabel => ({ label, icon });

/** Names a step by what differs. Records never change, so one that is the same object is unchanged. */
export function documentChangeLabel(before: Design, after: Design): StepLabel {
  const added = after.artboards.length - before.artboards.length;
  if (added > 0) return step(added === 1 ? "Add artboard" : `Add ${added} artboards`, "artboard");
  if (added < 0) return step("Delete artboard", "trash");
  if (before.rulerGuides !== after.rulerGuides) return step("Guides", "ruler");
  // Compared place by place, so swapping two untouched artboards counts both as changed.
  const changed = after.artboards.filter((board, place) => board !== before.artboards[place]);
  // Looked up by id, because a board may have moved to another place.
  const old = new Map(before.artboards.map((board) => [board.id, board]));
  const [first] = changed;
  if (changed.length === 1 && old.has(first!.id))
    return artboardChangeLabel(old.get(first!.id)!, first!, after);
  if (changed.length > 1) {
    // Several boards with their layers untouched were only moved or reordered; if the layers of
    // even one differ, the label speaks of changes instead.
    return changed.every((board) => old.get(board.id)?.layers === board.layers)
      ? step("Arrange artboards", "grid")
      : step(`Change ${changed.length} artboards`, "artboard");
  }
  if (changed.length) return step("Reorder artboards", "grid");
  if (before.textStyles !== after.textStyles) return step("Text styles", "type");
  if (before.assets !== after.assets) return step("Add picture", "image");
  return step("Change", "adjust");
}

export function artboardChangeLabel(before: Artboard, after: Artboard, doc: Design): StepLabel {
  const nameOf = (layer: Layer) => layerDisplayName(layer, doc.assets);
  const old = new Map(before.layers.map((layer) => [layer.id, layer]));
  // Only the difference in number decides between adding and deleting, so a step that swaps one
  // layer for another is treated as an edit further down.
  const grown = after.layers.length - before.layers.length;
  if (grown > 0) {
    const added = after.layers.filter((layer) => !old.has(layer.id));
    // A layer at the top level gives the name, so a new group with its contents reads "Add Stars"
    // rather than "Add 2 layers".
    const lead = added.find((layer) => !layer.parent) ?? added[0];
    const several = added.length > 1 && lead.kind !== "group";
    return step(several ? `Add ${added.length} layers` : `Add ${nameOf(lead)}`, "plus");
  }
  if (grown < 0) {
    const kept = new Set(after.layers.map((layer) => layer.id));
    const removed = before.layers.filter((layer) => !kept.has(layer.id));
    return step(
      removed.length > 1 ? `Delete ${removed.length} layers` : `Delete ${nameOf(removed[0])}`,
      "trash",
    );
  }
  const changed = after.layers.filter((layer) => old.get(layer.id) !== layer);
  if (!changed.length) return artboardFieldsLabel(before, after);
  // Groups are not counted when something else changed too: a group altered along with one child
  // is labelled by that child.
  const leaves = changed.filter((layer) => layer.kind !== "group");
  if (leaves.length > 1) {
    // The fields of all changed layers are pooled, groups included. If one layer moved and another
    // turned, the pool holds x and rotation, and the step reads "Rotate 2 layers".
    const keys = new Set(
      changed.flatMap((layer) => (old.has(layer.id) ? changedKeys(old.get(layer.id)!, layer) : [])),
    );
    const { verb, icon } = layerChangeVerb([...keys]);
    // "Type in 2 layers" would read badly, so that verb is reworded for the plural.
    return step(`${verb} ${leaves.length} layers`.replace("Type in", "Edit text in"), icon);
  }
  // Falls back to a group when nothing but groups changed.
  const subject = leaves[0] ?? changed[0];
  const earlier = old.get(subject.id);
  // A layer that took the place of another has no earlier state to compare, so no verb can be
  // chosen.
  if (!earlier) return step(`Edit ${nameOf(subject)}`, "adjust");
  const { verb, icon } = layerChangeVerb(changedKeys(earlier, subject));
  return step(`${verb} ${nameOf(subject)}`, icon);
}

/**
 * Size is tested before position, so a resize that also shifts the board's corner still reads as
 * "Resize".
 */
function artboardFieldsLabel(before: Artboard, after: Artboard): StepLabel {
  const differs = (...keys: (keyof Artboard)[]) => keys.some((key) => before[key] !== after[key]);
  if (differs("width", "height")) return step(`Resize ${after.name}`, "artboard");
  if (differs("x", "y")) return step(`Move ${after.name}`, "artboard");
  if (differs("name")) return step("Rename artboard", "artboard");
  return step(`${after.name} background`, "palette");
}

function changedKeys(before: Layer, after: Layer): string[] {
  // Keys of both sides are needed, as an optional field may have been added or removed by the
  // step.
  const keys = new Set([...Object.keys(before), ...Object.keys(after)]) as Set<keyof Layer>;
  return [...keys].filter((key) => before[key] !== after[key]);
}

/**
 * True when at least one wanted key changed, whatever else did.
 */
const has =
  (...wanted: string[]) =>
  (keys: readonly string[]) =>
    keys.some((key) => wanted.includes(key));
/**
 * True when nothing outside the allowed keys changed. A change of x and w therefore fails the test
 * for "Move" and passes the one for "Resize".
 */
const only =
  (...allowed: string[]) =>
  (keys: readonly string[]) =>
    keys.every((key) => allowed.includes(key));

/** The first that fits. */
const verbs: readonly (readonly [(keys: readonly string[]) => boolean, string, string])[] = [
  [only("x", "y"), "Move", "select"],
  [only("w", "h", "x", "y", "fontSize"), "Resize", "artboard"],
  [has("rotation"), "Rotate", "restore"],
  [has("text", "runs"), "Type in", "text"],
  [has("mask", "masks"), "Mask", "eraser"],
  [has("filters"), "Filter", "wand"],
  [has("adjustments"), "Adjust", "adjust"],
  [has("path"), "Reshape", "direct"],
  [has("effects"), "Effects on", "fx"],
  [has("hidden"), "Show / hide", "eye"],
  [has("locked"), "Lock / unlock", "lock"],
  [has("fill", "background", "color", "stroke", "fillGradient", "borderColor"), "Colour", "palette"],
  [has("z", "parent"), "Arrange", "layers"],
];

/**
 * The order of the table is the priority: rotation with x gives "Rotate", and a fill changed
 * together with z gives "Colour". Keys that fit no row give "Edit".
 */
export function layerChangeVerb(keys: readonly string[]): { verb: string; icon: string } {
  const [, verb, icon] = verbs.find(([fits]) => fits(keys)) ?? [null, "Edit", "adjust"];
  return { verb, icon };
}
