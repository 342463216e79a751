import { useMemo } from "react";
import { shortAngle } from "../../../../base/maths.ts";
import { type GestureCalls, NumberField, PanelSection, Slider, useSlice } from "../../../../kit/index.ts";
import { isTurnedByPath } from "../../../model/animation/evaluate.ts";
import { keyUnderPlayhead, sceneKeysOf } from "../../../model/animation/tracks.ts";
import { vec3 } from "../../../model/mesh/vectors.ts";
import { isPlaced } from "../../../model/operations/items.ts";
import { setSceneItemTransform } from "../../../model/operations/placement.ts";
import type { SceneTransform, SelectionRef, Vector } from "../../../model/records/index.ts";
import { lightTarget } from "../../../stage/light/light-target.ts";
import { dropToGround } from "../actions.ts";
import { holdLand } from "../adding/onto-land.ts";
import { useEditor, useScene, useShown } from "../context.ts";
import { placedItem } from "../stage/moving.ts";
import "./placement-section.css";

/** Sizes count as one while they differ by less than this part: things may be as small as a fiftieth. */
const sameSize = 0.00007;
const axes = ["x", "y", "z"] as const;
const turns = { x: "Tilt", y: "Turn", z: "Roll" } as const;

/** Where the item stands at the playhead, how it is turned and how large it is */
export function PlacementSection({ item }: { readonly item: SelectionRef }) {
  const editor = useEditor();
  const placed = useShown((scene) => placedItem(scene, item));
  const follows = useShown((scene) => {
    const light = item.kind === "light" && scene.lights.find(({ id }) => id === item.id);
    return Boolean(light && lightTarget(scene, light));
  });
  const isLed = useScene((scene) => isTurnedByPath(scene, item.id));
  const land = useMemo(() => holdLand(editor), [editor]);
  if (!placed || !isPlaced(item)) return null;
  const isLand = "terrain" in placed && placed.terrain !== undefined;
  const { position, rotation, scale } = placed.transform;
  const set = (patch: { readonly [Part in keyof SceneTransform]?: Partial<Vector> }) => {
    editor.state.patch({ playing: false });
    // While the scene played, the fields rested.
    const now = placedItem(editor.shown.get(), item)?.transform ?? placed.transform;
    const transform = {
      position: { ...now.position, ...patch.position },
      rotation: { ...now.rotation, ...patch.rotation },
      scale: { ...now.scale, ...patch.scale },
    };
    const place = () =>
      editor.change((scene) => setSceneItemTransform(scene, item, transform, editor.playhead.get()), "Place");
    if (isLand) land.change(place);
    else place();
  };
  const { gesture } = isLand ? land : editor;
  const hasSize = item.kind === "object" || item.kind === "effect";
  // A lamp shines all round, and a light that follows somebody turns by itself.
  const canTurn = !("kind" in placed && (placed.kind === "lamp" || follows));
  return (
    <PanelSection title="Placement" id="brontivo-placement" actions={<KeyButton item={item} />}>
      <Triple
        title="Position"
        label={(axis) => axis.toUpperCase()}
        value={position}
        step={0.01}
        precision={2}
        suffix="m"
        onChange={(next) => set({ position: next })}
        {...gesture}
      />
      {canTurn && (
        <Triple
          title="Turn"
          label={(axis) => turns[axis]}
          // Who was added after a walk round the scene is turned by more than the fields go to.
          value={vec3(shortAngle(rotation.x), shortAngle(rotation.y), shortAngle(rotation.z))}
          step={1}
          precision={0}
          suffix="°"
          min={-180}
          max={180}
          fixed={isLed ? { y: "Turned by the path: “Face the way they walk” is on there" } : {}}
          onChange={(next) => set({ rotation: next })}
          {...gesture}
        />
      )}
      {hasSize && (
        <SizeFields item={item} scale={scale} onChange={(next) => set({ scale: next })} {...gesture} />
      )}
    </PanelSection>
  );
}

interface SizeFieldsProps extends GestureCalls {
  readonly item: SelectionRef;
  readonly scale: Vector;
  readonly onChange: (scale: Partial<Vector>) => void;
}

function SizeFields({ item, scale, onChange, ...gesture }: SizeFieldsProps) {
  const editor = useEditor();
  const { x, y, z } = scale;
  const isEven = Math.abs(x - y) < sameSize * x && Math.abs(y - z) < sameSize * y;
  return (
    <>
      {isEven ? (
        <Slider
          label="Size"
          min={0.05}
          max={5}
          step={0.01}
          centre={1}
          value={x}
          format={(size) => `${size.toFixed(2)}×`}
          onChange={(size) => onChange(vec3(size, size, size))}
          {...gesture}
        />
      ) : (
        <Triple
          title="Size"
          label={(axis) => axis.toUpperCase()}
          value={scale}
          step={0.01}
          precision={2}
          min={0.02}
          max={50}
          onChange={onChange}
          {...gesture}
        />
      )}
      <div className="bv-acts">
        {isEven ? (
          <button type="button" onClick={() => onChange(vec3(x * 1.0001, y, z))}>
            Stretch per axis
          </button>
        ) : (
          <button type="button" onClick={() => onChange(vec3(x, x, x))}>
            Same on all axes
          </button>
        )}
        {item.kind === "object" && (
          <button type="button" onClick={() => dropToGround(editor)}>
            Drop to ground
          </button>
        )}
      </div>
    </>
  );
}

interface TripleProps extends GestureCalls {
  readonly title: string;
  readonly label: (axis: "x" | "y" | "z") => string;
  readonly value: Vector;
  readonly step: number;
  readonly precision: number;
  readonly suffix?: string;
  readonly min?: number;
  readonly max?: number;
  /** Why an axis can't be changed */
  readonly fixed?: Partial<Record<keyof Vector, string>>;
  /** Is told the axis that was changed */
  readonly onChange: (value: Partial<Vector>) => void;
}

function Triple({ title, label, value, fixed = {}, onChange, ...field }: TripleProps) {
  return (
    <div className="bv-triple">
      <span>{title}</span>
      {axes.map((axis) => (
        <NumberField
          key={axis}
          label={`${title} ${label(axis)}`}
          caption={label(axis)}
          value={value[axis]}
          {...(fixed[axis] && { disabled: true, title: fixed[axis] })}
          onChange={(next) => onChange({ [axis]: next })}
          {...field}
        />
      ))}
    </div>
  );
}

/** Full with a key at the playhead, a ring with keys elsewhere */
function KeyButton({ item }: { readonly item: SelectionRef }) {
  const { playhead, toggleKey } = useEditor();
  const keys = useScene((scene) => sceneKeysOf(scene, item));
  const isHere = useSlice(playhead, (time) => keyUnderPlayhead(keys, time) !== undefined);
  const state = isHere ? "on" : keys.length ? "has" : "";
  return (
    <button
      type="button"
      className={`bv-key ${state}`}
      title={isHere ? "Remove the keyframe here" : "Keyframe here (animate)"}
      aria-label={isHere ? "Remove the keyframe here" : "Keyframe here (animate)"}
      onClick={() => toggleKey(item)}
    >
      <i />
    </button>
  );
}
