/*
 * Lays out the controls for where a clip's picture stands and how it is turned, cropped, blended
 * and animated, with a set of its own for camera clips. Constants and small functions describe the
 * rows; Rows draws them and reads and writes through the clip source. Limits that hang on frame
 * size, frame rate or clip length are worked out again when these change. Resetting, flipping,
 * fitting and choosing a parent bypass the source and call change with a project operation. Plain
 * field names such as x or rotX are also keyframe paths, which the reset relies on.
 */
import { useMemo } from "react";
import { IconButton, PanelSection, Select } from "../../../../kit/index.ts";
import type { NumberRow, Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import { updateClip } from "../../../model/operations/changes.ts";
import { descendantsOf, setParent } from "../../../model/operations/parenting.ts";
import { clipBlendModes, fitModes, type KivoClip } from "../../../model/records/clip.ts";
import { clipAnimations } from "../../../model/records/look.ts";
import { createTransform } from "../../../model/records/transform.ts";
import { useKivo, useProject } from "../../editor/context.ts";
import { useClipSource } from "../clip-source.ts";
import { KeyframeEasingMenu } from "../easing-menu.tsx";
import { SpeedSection } from "./speed-section.tsx";

/** A number that can move */
const moving = (
  label: string,
  field: string,
  min: number,
  max: number,
  step: number,
  more: Partial<NumberRow> = {},
): NumberRow => ({ label, field, min, max, step, reset: 0, keyed: true, name: "Change", ...more });

const options = (list: readonly { readonly id: string; readonly label: string }[]) =>
  list.map(({ id, label }) => ({ value: id, label }));

/**
 * Position reaches one whole frame either way: in a frame 1920 wide, X runs from -1920 to 1920.
 * Factors such as scale reset to 1, since the 0 that moving assumes would shrink the picture to
 * nothing.
 */
const place = (width: number, height: number): Row[] => [
  moving("Position X", "x", -width, width, 1),
  moving("Position Y", "y", -height, height, 1),
  moving("Scale", "scale", 0, 5, 0.005, { reset: 1, digits: 3 }),
  moving("Width", "scaleX", 0, 4, 0.005, { reset: 1, digits: 3 }),
  moving("Height", "scaleY", 0, 4, 0.005, { reset: 1, digits: 3 }),
  moving("Rotation", "rotation", -360, 360, 0.1, { unit: "°" }),
  moving("Opacity", "opacity", 0, 1, 0.005, { reset: 1, digits: 2 }),
];

/**
 * Written without moving, so these rows are not keyed: the pivot is set once for the whole clip.
 */
const pivot = (width: number, height: number): Row[] => [
  { label: "Pivot X", field: "transform:anchorX", min: -width, max: width, step: 1, reset: 0, name: "Pivot" },
  {
    label: "Pivot Y",
    field: "transform:anchorY",
    min: -height,
    max: height,
    step: 1,
    reset: 0,
    name: "Pivot",
  },
];

const depth: readonly Row[] = [
  moving("Tilt (X)", "rotX", -180, 180, 0.1, { unit: "°" }),
  moving("Turn (Y)", "rotY", -180, 180, 0.1, { unit: "°" }),
  moving("Depth (Z)", "z", -3000, 900, 1),
];

const crop: readonly Row[] = (
  [
    ["Left", "cropL"],
    ["Right", "cropR"],
    ["Top", "cropT"],
    ["Bottom", "cropB"],
  ] as const
).map(([label, field]) => moving(label, field, 0, 1, 0.001));

/**
 * A camera uses the same transform fields as a picture, under the names of camera moves: Pan is
 * rotY, Tilt is rotX and Dolly is z. Zoom begins at 0.2 here, where the scale of a picture may go
 * down to 0.
 */
const camera = (width: number, height: number): Row[] => [
  moving("Pan", "rotY", -180, 180, 0.1, { unit: "°" }),
  moving("Tilt", "rotX", -90, 90, 0.1, { unit: "°" }),
  moving("Roll", "rotation", -180, 180, 0.1, { unit: "°" }),
  moving("Dolly", "z", -3000, 900, 1),
  moving("Truck", "x", -width, width, 1),
  moving("Crane", "y", -height, height, 1),
  moving("Zoom", "scale", 0.2, 4, 0.005, { reset: 1, digits: 3 }),
];

/**
 * The paths whose keyframes a reset removes, also offered in the easing menu together with
 * opacity. Opacity and crop are not among them, so their keyframes outlast a reset; a field added
 * here would lose its own.
 */
const turned = ["x", "y", "scale", "scaleX", "scaleY", "rotation", "rotX", "rotY", "z"] as const;

/** Where and how the clip's picture stands in the frame */
export function VideoTab({ clip }: { readonly clip: KivoClip }) {
  const source = useClipSource(clip.id);
  const { width, height, fps } = useFrameSize();
  const rows = useMemo(() => ({ place: place(width, height), pivot: pivot(width, height) }), [width, height]);
  // A fade may last five seconds, or the whole clip if that is shorter. At 30 frames a second, a
  // clip of 400 frames allows 150 and one of 90 allows 90. Rounding down keeps the limit whole and
  // within the clip.
  const longestFade = Math.floor(Math.min(clip.length, fps * 5));
  const fades = useMemo(() => fadeRows(longestFade), [longestFade]);
  // Three seconds at most, rounded because the rate may be a fraction: 29.97 gives 89.91 and so 90
  // frames.
  const animations = useMemo(() => animationRows(Math.round(fps * 3)), [fps]);
  const { transform, keys } = clip;
  // A field may rest at 0 and still have keyframes, so both are looked at. Either one makes the 3D
  // section start open.
  const isDeep = (["rotX", "rotY", "z"] as const).some((field) => transform[field] || keys[field]?.length);
  const isCropped = (["cropL", "cropR", "cropT", "cropB"] as const).some((field) => transform[field]);
  // Stands below the hooks because React needs the same hooks in the same order on each render.
  // Returning before them would break that if the clip in this place changed from a picture to a
  // camera.
  if (clip.kind === "camera") return <CameraSection clip={clip} />;
  return (
    <>
      <PanelSection title="Transform" actions={<ResetTransform id={clip.id} />}>
        <Rows rows={rows.place} source={source} />
        <KeyframeEasingMenu id={clip.id} paths={[...turned, "opacity"]} />
        <Rows rows={rows.pivot} source={source} />
        <ParentPicker clip={clip} />
        <FitAndFlips clip={clip} />
      </PanelSection>
      <PanelSection title="3D" id={`3D ${clip.id}`} fresh defaultOpen={isDeep}>
        <Rows rows={depth} source={source} />
        <p className="vm3-hint">
          Real perspective, like a 50 mm lens. Animate Turn for card flips; push Depth for a dolly.
        </p>
      </PanelSection>
      <PanelSection title="Crop" id={`Crop ${clip.id}`} fresh defaultOpen={isCropped}>
        <Rows rows={crop} source={source} />
      </PanelSection>
      <PanelSection title="Compositing">
        <Rows rows={fades} source={source} />
      </PanelSection>
      <PanelSection title="Animate in & out">
        <Rows rows={animations} source={source} />
      </PanelSection>
      {clip.kind === "video" && <SpeedSection clip={clip} />}
    </>
  );
}

const fadeRows = (longest: number): Row[] => [
  {
    kind: "choice",
    label: "Blend",
    field: "clip:blend",
    options: options(clipBlendModes),
    name: "Blend mode",
  },
  { label: "Fade in", field: "clip:fadeIn", min: 0, max: longest, step: 1, reset: 0, name: "Fade" },
  { label: "Fade out", field: "clip:fadeOut", min: 0, max: longest, step: 1, reset: 0, name: "Fade" },
];

const animationRows = (longest: number): Row[] => {
  // Both length rows share this test and show as soon as one of the two animations is chosen. With
  // only In set, Out length is there as well.
  const moves = (read: (field: string) => unknown) =>
    read("anim:in") !== "none" || read("anim:out") !== "none";
  const length = { min: 1, max: longest, step: 1, name: "Animation", when: moves };
  return [
    { kind: "choice", label: "In", field: "anim:in", options: options(clipAnimations), name: "Animation" },
    { kind: "choice", label: "Out", field: "anim:out", options: options(clipAnimations), name: "Animation" },
    { label: "In length", field: "anim:inLen", reset: 15, ...length },
    { label: "Out length", field: "anim:outLen", reset: 12, ...length },
  ];
};

/**
 * Returns a new object on each call, so callers take the numbers out and list those as memo
 * dependencies. With the object itself in the list, the rows would be rebuilt on every render.
 */
function useFrameSize() {
  const width = useProject((project) => project.width);
  const height = useProject((project) => project.height);
  const fps = useProject((project) => project.fps);
  return { width, height, fps };
}

/** Opacity, crop and flips stay. */
function ResetTransform({ id }: { readonly id: string }) {
  const { change } = useKivo();
  const reset = () =>
    change((project) => {
      // The fields are named one by one so that those left out, such as crop and flips, carry over
      // from the old transform. The same change drops the keyframes of the turned paths, which
      // would otherwise go on moving the clip after its values were reset.
      const { x, y, scale, scaleX, scaleY, rotation, rotX, rotY, z, anchorX, anchorY } = createTransform();
      return updateClip(project, id, (clip) => ({
        ...clip,
        transform: {
          ...clip.transform,
          ...{ x, y, scale, scaleX, scaleY, rotation, rotX, rotY, z, anchorX, anchorY },
        },
        keys: Object.fromEntries(
          Object.entries(clip.keys).filter(([path]) => !(turned as readonly string[]).includes(path)),
        ),
      }));
    }, "Reset transform");
  return <IconButton small icon="reset" label="Reset transform" onClick={reset} />;
}

function FitAndFlips({ clip }: { readonly clip: KivoClip }) {
  const { change } = useKivo();
  // Makes a handler for one direction. It turns round the flag found when the change runs, so two
  // quick presses cancel out.
  const flip = (field: "flipH" | "flipV") => () =>
    change(
      (project) =>
        updateClip(project, clip.id, (now) => ({
          ...now,
          transform: { ...now.transform, [field]: !now.transform[field] },
        })),
      "Flip",
    );
  // Fit is written as a plain patch because the new value does not depend on the old one, unlike
  // the flips, which need a function.
  return (
    <div className="vm3-rows kv-fit">
      <Select
        label="Fit"
        showLabel
        value={clip.fit}
        options={options(fitModes)}
        onChange={(fit) =>
          change((project) => updateClip(project, clip.id, { fit: fit as KivoClip["fit"] }), "Fit")
        }
      />
      <IconButton
        icon="flip-h"
        label="Flip horizontally"
        active={clip.transform.flipH}
        onClick={flip("flipH")}
      />
      <IconButton
        icon="flip-v"
        label="Flip vertically"
        active={clip.transform.flipV}
        onClick={flip("flipV")}
      />
    </div>
  );
}

function CameraSection({ clip }: { readonly clip: KivoClip }) {
  const source = useClipSource(clip.id);
  const { width, height } = useFrameSize();
  const rows = useMemo(() => camera(width, height), [width, height]);
  return (
    <>
      <PanelSection title="3D camera" icon="cube">
        <p className="vm3-hint">
          Moves every layer on the tracks <b>beneath</b> this one, in true perspective. Tracks above stay flat
          — perfect for titles over a moving scene.
        </p>
        <Rows rows={rows} source={source} />
        <KeyframeEasingMenu id={clip.id} paths={["x", "y", "z", "rotX", "rotY", "rotation", "scale"]} />
        <p className="vm3-hint">
          Give layers different Depth (Z) values in their 3D section and the camera move gives real parallax.
          Motion › 3D has orbit and dolly presets.
        </p>
      </PanelSection>
      <div className="kv-add">
        <ParentPicker clip={clip} />
      </div>
    </>
  );
}

/** The clip stays where it is seen, and follows its parent from then on. */
function ParentPicker({ clip }: { readonly clip: KivoClip }) {
  const { change, select, player } = useKivo();
  const clips = useProject((project) => project.clips);
  // The clip itself and its descendants are left out, since a parent taken from among them would
  // close a circle. Audio clips are left out too.
  const candidates = useMemo(() => {
    // The cast passes an object with nothing but clips where a project is expected, so
    // descendantsOf has to keep to that field.
    const below = descendantsOf({ clips } as Parameters<typeof descendantsOf>[0], clip.id);
    // Clips of kind null get rank 0 and come first, the rest get 1. Within each rank the earlier
    // start goes first.
    const rank = ({ kind }: KivoClip) => Number(kind !== "null");
    return clips
      .filter(({ id, kind }) => id !== clip.id && kind !== "audio" && !below.has(id))
      .toSorted((a, b) => rank(a) - rank(b) || a.start - b.start);
  }, [clips, clip.id]);
  // A stored parent that is not among the candidates counts as none here: the list shows None and
  // the link button stays away.
  const parent = candidates.find(({ id }) => id === clip.parent);
  // The entry None arrives as an empty id and is passed on as undefined, which releases the clip.
  // The player's position may lie between two frames, so it is rounded down to the frame at which
  // the clip is to keep its place.
  const set = (id: string) =>
    change(
      (project) => setParent(project, clip.id, id || undefined, Math.floor(player.currentFrame())),
      id ? "Parent" : "Unparent",
    );
  return (
    <div className="vm3-rows kv-fit">
      <Select
        label="Parent"
        showLabel
        value={parent?.id ?? ""}
        options={[
          { value: "", label: "None" },
          ...candidates.map(({ id, kind, name }) => ({
            value: id,
            label: kind === "null" ? `◇ ${name}` : name,
          })),
        ]}
        onChange={set}
      />
      {parent && (
        <IconButton
          icon="link"
          label={`Select the parent (${parent.name})`}
          onClick={() => select([parent.id])}
        />
      )}
    </div>
  );
}
