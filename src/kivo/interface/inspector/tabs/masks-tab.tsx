/*
 * Adds masks to a clip and shows a card for each, with the way it combines and its numbers. The
 * masks belong to the project and go through change and updateClip, while editedMask, the id of
 * the mask being edited on the picture, belongs to the editor state. Adding or removing a mask
 * therefore takes two writes, the project first and then editedMask. Keyframes of a mask lie in
 * clip.keys under its own path and leave together with it.
 */
import { useMemo } from "react";
import { counted } from "../../../../base/counted.ts";
import { Button, Icon, IconButton, SegmentedControl, Switch } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { maskPath } from "../../../model/records/keyframe.ts";
import { type ClipMask, createMask, type MaskType } from "../../../model/records/look.ts";
import { useEditorState, useKivo } from "../../editor/context.ts";
import { useClipSource } from "../clip-source.ts";
import { withoutKeys } from "./effects-tab.tsx";

/**
 * The Record type makes the compiler demand a name here as soon as a mask type is added.
 */
const names: Readonly<Record<MaskType, string>> = { bezier: "Pen", rect: "Rectangle", ellipse: "Ellipse" };

/** Show only a part of the clip */
export function MasksTab({ clip }: { readonly clip: KivoClip }) {
  const { change, state } = useKivo();
  // The mask is made before the change so that its id is still at hand afterwards: editedMask gets
  // it, and the new mask is open for editing at once.
  const add = (type: MaskType) => {
    const mask = createMask(type);
    change(
      (project) => updateClip(project, clip.id, (now) => ({ ...now, masks: [...now.masks, mask] })),
      "Add mask",
    );
    state.patch({ editedMask: mask.id });
  };
  return (
    <>
      <div className="vm3-row kv-add">
        {(["rect", "ellipse", "bezier"] as const).map((type) => (
          <Button key={type} kind="quiet" icon="plus" onClick={() => add(type)}>
            {names[type]}
          </Button>
        ))}
      </div>
      {!clip.masks.length && (
        <p className="vm3-hint kv-add">
          Masks show only part of a clip. With Pen, click on the picture to place points; double-click a point
          to remove it.
        </p>
      )}
      {clip.masks.map((mask, place) => (
        <MaskCard key={mask.id} clip={clip} mask={mask} number={place + 1} />
      ))}
    </>
  );
}

interface MaskCardProps {
  readonly clip: KivoClip;
  readonly mask: ClipMask;
  readonly number: number;
}

function MaskCard({ clip, mask, number }: MaskCardProps) {
  const { id, type, mode, invert, points } = mask;
  const { change, state } = useKivo();
  const source = useClipSource(clip.id);
  const isEdited = useEditorState(({ editedMask }) => editedMask === id);
  // The rows hold paths and limits but no values, so they depend on id and type alone and survive
  // a drag of any number.
  const rows = useMemo(() => maskRows(id, type), [id, type]);
  // Looks the mask up by id in the current clip and passes the others on as the same objects.
  const set = (patch: Partial<ClipMask>) =>
    change(
      (project) =>
        updateClip(project, clip.id, (now) => ({
          ...now,
          masks: now.masks.map((one) => (one.id === id ? { ...one, ...patch } : one)),
        })),
      "Mask",
    );
  // editedMask holds a single id, so pressing this on one mask ends the editing of another.
  // Pressing it on the edited mask stores null.
  const toggle = () => state.patch({ editedMask: isEdited ? null : id });
  // The mask and its keyframes go in one change, so they share a step. The dot that ends the path
  // matters: for an id of 1, "mask.1." leaves the keys of mask 12 alone, which "mask.1" would also
  // match.
  const remove = () => {
    change(
      (project) =>
        updateClip(project, clip.id, (now) =>
          withoutKeys({ ...now, masks: now.masks.filter((one) => one.id !== id) }, `mask.${id}.`),
        ),
      "Remove mask",
    );
    // Without this, editedMask would point to a mask that is gone. Removing some other mask leaves
    // the editing as it is.
    if (isEdited) state.patch({ editedMask: null });
  };
  return (
    <section className="kv-card" aria-label={`${names[type]} mask ${number}`}>
      <header>
        <button type="button" className="name" onClick={toggle}>
          <Icon name="mask" size={16} />
          <b>
            {names[type]} mask {number}
          </b>
        </button>
        <Button kind="quiet" onClick={toggle} aria-pressed={isEdited}>
          {isEdited ? "Done" : "Edit"}
        </Button>
        <IconButton small icon="trash" label="Remove mask" onClick={remove} />
      </header>
      <div className="vm3-row between">
        <SegmentedControl
          label="How it acts"
          value={mode}
          options={[
            { value: "add", label: "Add" },
            { value: "subtract", label: "Subtract" },
            { value: "intersect", label: "Intersect" },
          ]}
          onChange={(next) => set({ mode: next })}
        />
        <Switch label="Invert" checked={invert} onChange={(next) => set({ invert: next })} />
      </div>
      <Rows rows={rows} source={source} />
      {type === "bezier" && (
        <p className="vm3-hint">
          {counted(points.length, "point")} ·{" "}
          {isEdited ? "click the picture to add more" : "press Edit to draw"}
        </p>
      )}
    </section>
  );
}

/**
 * A pen mask gets the first three rows only, as its outline is drawn with points; a rectangle or
 * an ellipse gets eight. The centre may run from -0.5 to 1.5 around its reset of 0.5, and the
 * ranges of width and height begin at 0.01, so they do not reach nothing.
 */
function maskRows(id: string, type: MaskType): readonly Row[] {
  const row = (
    label: string,
    field: string,
    min: number,
    max: number,
    step: number,
    reset: number,
    unit?: string,
  ): Row => ({
    label,
    field: maskPath(id, field),
    min,
    max,
    step,
    reset,
    keyed: true,
    name: "Change",
    ...(unit && { unit }),
  });
  return [
    row("Feather", "feather", 0, 300, 1, 20),
    row("Opacity", "opacity", 0, 1, 0.01, 1),
    row("Expand", "expand", -200, 200, 1, 0),
    ...(type === "bezier"
      ? []
      : [
          row("Centre X", "x", -0.5, 1.5, 0.001, 0.5),
          row("Centre Y", "y", -0.5, 1.5, 0.001, 0.5),
          row("Width", "w", 0.01, 2, 0.001, 0.5),
          row("Height", "h", 0.01, 2, 0.001, 0.5),
          row("Rotation", "rot", -180, 180, 0.1, 0, "°"),
        ]),
  ];
}
