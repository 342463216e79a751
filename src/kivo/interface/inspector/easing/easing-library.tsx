/*
 * Keeps one working curve in local state: the pad, the preset buttons and the eyedropper write it,
 * and the pad, the row of numbers and the main button read it. The project changes only when an
 * easing is applied, through a single function that makes one named step of it. The saved curves
 * are mirrored in state too, and replaced by the list that saving or deleting returns.
 */
import { useState } from "react";
import { counted } from "../../../../base/counted.ts";
import {
  askForText,
  Button,
  confirmAction,
  IconButton,
  notify,
  SegmentedControl,
} from "../../../../kit/index.ts";
import { applyEase, easeAsBezier } from "../../../model/evaluation/easing.ts";
import {
  deleteSavedCurve,
  type EasingPreset,
  easingPresets,
  loadSavedCurves,
  saveCurve,
} from "../../../model/evaluation/easing-library.ts";
import { applyEasingToKeys, type KeyframeEasing, keyframeName } from "../../../model/evaluation/keyframes.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { BezierHandles } from "../../../model/records/keyframe.ts";
import { useEditorState, useKivo } from "../../editor/context.ts";
import { EasingPad } from "./easing-pad.tsx";
import "./easing.css";

/**
 * The values are compared with the group of each preset, so "Expressive" must stay although its
 * label reads "Fun". "Mine" is matched with no preset; it switches to the saved curves.
 */
const groups = [
  { value: "Basic", label: "Basic" },
  { value: "In", label: "In" },
  { value: "Out", label: "Out" },
  { value: "In & out", label: "In & out" },
  { value: "Expressive", label: "Fun" },
  { value: "Mine", label: "Mine" },
] as const;

/**
 * Both the curve that the pad starts with and the one that the Easy ease button gives.
 */
const easyEase: BezierHandles = [0.33, 0, 0.67, 1];

/** Curves to shape, keep and give to keyframes: to the selected ones, or else to all of the clip */
export function EasingLibrary({ clip }: { readonly clip: KivoClip }) {
  const { change } = useKivo();
  const [curve, setCurve] = useState(easyEase);
  // The function itself is passed, so React calls it for the first render only and not each time a
  // handle moves.
  const [saved, setSaved] = useState(loadSavedCurves);
  const [group, setGroup] = useState<(typeof groups)[number]["value"]>("Basic");
  // Puts the keyframes of all properties into one list. Each gets a name made from its property
  // path and frame, which is how the selection refers to it.
  const keys = Object.entries(clip.keys).flatMap(([path, list]) =>
    list.map((key) => ({ ...key, name: keyframeName(path, key.f) })),
  );
  const names = useEditorState(({ selectedKeys }) => selectedKeys);
  // The selection is matched against the keyframes of this clip, so a selected name that the clip
  // doesn't have counts for nothing.
  const selected = keys.filter(({ name }) => names.has(name));

  const apply = (easing: KeyframeEasing) => {
    if (!keys.length) return notify("Add keyframes first (a motion preset or the ◆ buttons).");
    // Stays empty when nothing is selected, which stands for every keyframe of the clip, as the
    // text of the button says.
    const chosen = new Set(selected.map(({ name }) => name));
    change(
      (project) => updateClip(project, clip.id, (now) => applyEasingToKeys(now, easing, chosen)),
      "Apply easing",
    );
  };
  const pickUp = () => {
    // The first selected keyframe wins, then the first of the clip; without keyframes the pad
    // keeps its curve.
    const key = selected[0] ?? keys[0];
    if (key) setCurve(easeAsBezier(key.ease, key.bz));
  };
  const save = async () => {
    const name = await askForText({
      title: "Name this curve",
      label: "Name",
      value: "My curve",
      action: "Save",
    });
    // Without a name nothing is saved, and the shown group stays.
    if (!name) return;
    setSaved(saveCurve(name, curve));
    // Turns to the own curves, so that the new one is in view.
    setGroup("Mine");
  };
  const remove = async ({ id, name }: EasingPreset) => {
    const isSure = await confirmAction({
      title: `Delete “${name}”?`,
      text: "Keyframes that use the curve keep it.",
      action: "Delete",
      danger: true,
    });
    // The group stays at "Mine", so deleting the last curve brings up the hint below the list.
    if (isSure) setSaved(deleteSavedCurve(id));
  };

  const isMine = group === "Mine";
  const shown = isMine ? saved : easingPresets.filter((preset) => preset.group === group);
  // Four keyframes with none selected read "all 4 keyframes".
  const target = selected.length
    ? counted(selected.length, "selected keyframe")
    : `all ${keys.length} keyframes`;
  return (
    <div className="kv-easing">
      <EasingPad curve={curve} onChange={setCurve} />
      <div className="vm3-row">
        <output>{curve.map((value) => value.toFixed(2)).join(", ")}</output>
        <IconButton small icon="eyedropper" label="Pick up the curve from a keyframe" onClick={pickUp} />
        <IconButton small icon="save" label="Save this curve" onClick={() => void save()} />
      </div>
      <Button onClick={() => apply(curve)}>Apply to {target}</Button>
      <div className="vm3-row">
        <Button kind="quiet" onClick={() => apply("linear")}>
          Linear
        </Button>
        <Button kind="quiet" title="Jump instantly (hold until the next key)" onClick={() => apply("hold")}>
          Hold
        </Button>
        <Button kind="quiet" title="F9 in the graph editor" onClick={() => apply(easyEase)}>
          Easy ease
        </Button>
      </div>
      <SegmentedControl label="Curves" value={group} options={groups} onChange={setGroup} />
      <div className="curves" data-arrows>
        {shown.map((preset) => (
          <button
            type="button"
            key={preset.id}
            className={preset.bz.every((value, at) => value === curve[at]) ? "active" : ""}
            title={`${preset.name} — click to load, double-click to apply${isMine ? ", right-click to delete" : ""}`}
            onClick={() => setCurve(preset.bz)}
            onDoubleClick={() => apply(preset.bz)}
            onContextMenu={(event) => {
              // Presets that come with the app can't be deleted, so a right-click on them keeps
              // its usual menu.
              if (!isMine) return;
              event.preventDefault();
              void remove(preset);
            }}
          >
            <CurveIcon curve={preset.bz} />
            {preset.name}
          </button>
        ))}
      </div>
      {isMine && !saved.length && <p className="vm3-hint">Shape a curve above and press save.</p>}
    </div>
  );
}

function CurveIcon({ curve }: { readonly curve: BezierHandles }) {
  // 25 points make 24 equal steps, so both ends of the curve are drawn. x runs from 4 to 36 and y
  // from 30 up to 8, the edges of the rectangle; an overshoot to 1.2 gives y 3.6, above it.
  const points = Array.from({ length: 25 }, (_, at) => {
    const done = applyEase("bezier", at / 24, curve);
    return `${(4 + (32 * at) / 24).toFixed(1)},${(30 - 22 * done).toFixed(1)}`;
  });
  return (
    <svg width={40} height={36} aria-hidden="true">
      <rect x={4} y={8} width={32} height={22} />
      <polyline points={points.join(" ")} />
    </svg>
  );
}
