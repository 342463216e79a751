import { useState } from "react";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { expandRepeat, repeatAround, shownRepeatSettings, withRepeat } from "../../design/live/repeats.ts";
import { findArtboard } from "../../design/operations/find.ts";
import type { RepeatSpec } from "../../design/records/index.ts";
import { Button, CheckBox, Modal, ProFooter, SegmentedControl, Slider } from "../../kit/index.ts";
import { useSteps } from "../inspector/steps.ts";
import "./live-objects.css";

const types = [
  { value: "radial", label: "Radial" },
  { value: "grid", label: "Grid" },
  { value: "mirror", label: "Mirror" },
] as const;

const axes = [
  { value: "vertical", label: "Left ↔ right" },
  { value: "horizontal", label: "Top ↕ bottom" },
] as const;

const pixels = (length: number): string => `${Math.round(length)} px`;

/** How the copies of the selected repeat lie; they move with every slider. */
export function RepeatDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const steps = useSteps();
  const [place] = useState(() => {
    const state = editor.state.get();
    const board = activeBoard(state);
    return { boardID: board.id, id: repeatAround(board.layers, selectedLayers(state)[0])?.id ?? "" };
  });
  const board = useEditorState((state) => findArtboard(state.doc, place.boardID));
  const group = board?.layers.find(({ id }) => id === place.id);
  const spec = group?.repeat;
  if (!board || !spec) return null;

  const shown = shownRepeatSettings(board, group);
  const set = (patch: Partial<RepeatSpec>) =>
    steps.change((doc) => {
      const now = findArtboard(doc, board.id)?.layers.find(({ id }) => id === group.id)?.repeat;
      return now ? withRepeat(doc, board.id, group.id, { ...now, ...patch }) : doc;
    });
  const slider = (
    label: string,
    field: keyof typeof shown,
    [min, max]: readonly [number, number],
    format?: (length: number) => string,
  ) => (
    <Slider
      {...steps.gesture}
      label={label}
      min={min}
      max={max}
      value={Math.round(shown[field])}
      format={format}
      onChange={(value) => set({ [field]: value })}
    />
  );

  return (
    <Modal
      title={`${types.find(({ value }) => value === spec.type)!.label} repeat`}
      eyebrow="Repeat options"
      className="vm3-repeat vm3-beside"
      onClose={onClose}
    >
      <div className="body">
        <SegmentedControl label="Type" value={spec.type} options={types} onChange={(type) => set({ type })} />
        {spec.type === "radial" && (
          <>
            {slider("Copies", "count", [2, 48])}
            {slider("Radius", "radius", [0, 3000], pixels)}
          </>
        )}
        {spec.type === "grid" && (
          <>
            {slider("Columns", "cols", [1, 30])}
            {slider("Rows", "rows", [1, 30])}
            {slider("Gap across", "gapX", [-500, 1000], pixels)}
            {slider("Gap down", "gapY", [-500, 1000], pixels)}
            <CheckBox
              label="Brick (offset every other row)"
              checked={spec.alternate ?? false}
              onChange={(alternate) => set({ alternate })}
            />
          </>
        )}
        {spec.type === "mirror" && (
          <>
            <SegmentedControl
              label="Axis"
              value={spec.axis ?? "vertical"}
              options={axes}
              onChange={(axis) => set({ axis })}
            />
            {slider("Gap", "gap", [-1000, 1000], pixels)}
          </>
        )}
        <p>
          Double-click into the repeat and edit the original — every copy follows. Release to make the copies
          ordinary, editable shapes.
        </p>
      </div>
      <ProFooter>
        <Button
          onClick={() => {
            editor.commit(expandRepeat(editor.history.doc, board.id, group.id));
            onClose();
          }}
        >
          Release
        </Button>
        <Button kind="primary" onClick={onClose}>
          Done
        </Button>
      </ProFooter>
    </Modal>
  );
}
