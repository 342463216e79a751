/*
 * Supplies the ready-made actions and keeps the user's own in storage as JSON. Loading checks the
 * stored data piece by piece and repairs or drops what does not fit, so that one damaged entry
 * does not cost the others. Saving filters out built-in actions, so a mixed list may be passed to
 * it.
 */
import { isRecord } from "../../base/field.ts";
import { newID } from "../../base/id.ts";
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";
import { type Action, type ActionStep, newActionStep, stepKinds } from "./steps.ts";

const storageKey = "vemble-actions-v1";

/**
 * Replaces the random step ids by a, b and c in order, so they are the same after each start. The
 * letters suffice for three steps; a longer action needs more of them.
 */
const readyMade = (id: string, name: string, ...steps: readonly ActionStep[]): Action => ({
  id: `builtin-${id}`,
  name,
  builtIn: true,
  steps: steps.map((step, index) => ({ ...step, id: "abc"[index] })),
});

/** Shown after the user's own; never stored */
export const readyMadeActions: readonly Action[] = [
  readyMade(
    "ig",
    "Instagram square",
    newActionStep("crop-ratio"),
    newActionStep("resize", { size: 1080 }),
    newActionStep("export", { suffix: "-instagram" }),
  ),
  readyMade(
    "portrait",
    "Instagram portrait 4:5",
    newActionStep("crop-ratio", { ratio: 0.8, label: "4:5" }),
    newActionStep("resize", { mode: "width", size: 1080 }),
    newActionStep("export", { suffix: "-4x5" }),
  ),
  readyMade(
    "web",
    "Watermark & web",
    newActionStep("watermark"),
    newActionStep("resize"),
    newActionStep("export", { quality: 85, suffix: "-web" }),
  ),
  readyMade(
    "bw",
    "Black & white with border",
    newActionStep("grayscale"),
    newActionStep("border"),
    newActionStep("export", { quality: 92, suffix: "-bw" }),
  ),
  readyMade(
    "cutout",
    "Cut-outs (PNG)",
    newActionStep("remove-bg"),
    newActionStep("export", { format: "png", quality: 100, suffix: "-cutout" }),
  ),
];

/** The newest first */
export function loadUserActions(): Action[] {
  const stored = readStoredJson<unknown>(storageKey, []);
  // Stored data of another shape counts as having no actions.
  if (!Array.isArray(stored)) return [];
  return stored.flatMap((entry: unknown) => {
    if (!isRecord(entry) || !Array.isArray(entry.steps)) return [];
    // Steps of unknown type are dropped, as no runner or description exists for them. The action
    // itself stays, even if no step is left.
    const steps = entry.steps.filter((step) => isRecord(step) && Object.hasOwn(stepKinds, String(step.type)));
    // A missing id or name is replaced. Stored step fields go over the usual values, so a step
    // saved without some field still gets one.
    return {
      id: typeof entry.id === "string" ? entry.id : newID(),
      name: typeof entry.name === "string" ? entry.name : "Action",
      steps: steps.map((step: ActionStep) => ({ ...newActionStep(step.type), ...step })),
    };
  });
}

/** Answers whether storage took them. */
export const saveUserActions = (actions: readonly Action[]): boolean =>
  writeStoredJson(
    storageKey,
    actions.filter(({ builtIn }) => !builtIn),
  );
