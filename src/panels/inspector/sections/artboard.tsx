/*
 * Shows and edits the name and size of the active artboard while no layer leads the selection.
 * Each change of size goes through one resize step, bracketed by begin and end, which remember
 * whether the page was wholly in view and then adjust the view to match. Number fields spread that
 * bracket over a whole gesture, while presets and the orientation swap run it in one go. Renaming
 * and fitting to art change the document without touching the view.
 */
import { useRef } from "react";
import { useLengthUnits } from "../../../canvas/editor/length-units.ts";
import { activeBoard } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { artboardRect } from "../../../design/geometry.ts";
import { fitArtboardToContent, makeRoom, resizeArtboard } from "../../../design/operations/artboards.ts";
import { canvasPresets } from "../../../design/sizes/canvas-presets.ts";
import { printSpecLabel } from "../../../design/sizes/print-geometry.ts";
import { Button, NumberField, Select, TextField } from "../../../kit/index.ts";
import type { InspectorSection } from "../section.ts";
import { useSteps } from "../steps.ts";
import { patchArtboard } from "../tables.ts";

export const artboardSection: InspectorSection = {
  id: "artboard",
  title: "Artboard",
  shows: ({ lead }) => !lead,
  Body: ArtboardSize,
};

/**
 * Presets that bring their own artboards are left out, because this section resizes one existing
 * board.
 */
const onePage = canvasPresets.filter((preset) => !preset.artboards);

function ArtboardSize() {
  const editor = useEditor();
  const { change, gesture } = useSteps();
  const units = useLengthUnits();
  const id = useEditorState((state) => activeBoard(state).id);
  const [name, width, height, print] = useEditorState((state) => {
    const board = activeBoard(state);
    return [board.name, board.width, board.height, board.print] as const;
  });
  // Takes either side or both; a side left out keeps the board's present value. On a board of 1080
  // × 1350, { width: 1200 } gives 1200 × 1350, and an empty object gives the same size again.
  const resize = (size: { readonly width?: number; readonly height?: number }) =>
    change((doc) => {
      // The board is looked up in the document handed to this change, not in the rendered values,
      // so successive steps of a drag build on each other. makeRoom also gets this earlier board,
      // to compare with the resized one.
      const board = activeBoard({ doc, sel: editor.state.get().sel });
      const { width: w, height: h } = { ...board, ...size };
      return makeRoom(resizeArtboard(doc, board.id, { x: board.x, y: board.y, w, h }), board);
    });
  const rect = () => artboardRect(activeBoard(editor.state.get()));
  // A ref rather than state: it has to last from the start of a gesture to its end, and changing
  // it needs no new render.
  const wasWhole = useRef(true);
  // Must run before the first resize, since afterwards the old relation between page and view can
  // no longer be measured.
  const begin = () => {
    wasWhole.current = editor.showsWhole(rect());
  };
  /** A page that could be seen whole still can; of one that is worked on from near, the middle stays in sight. */
  const end = () => {
    if (!wasWhole.current) editor.bringIntoSight(rect());
    else if (!editor.showsWhole(rect())) editor.fitTo(rect());
  };
  // For changes made by a single click. Choosing “custom” finds no preset and arrives here as an
  // empty object, which keeps both sides.
  const resizeAtOnce = (size: Parameters<typeof resize>[0]) => {
    begin();
    resize(size);
    end();
  };
  // The view is measured before the gesture opens and moved only after it closes, so it stays put
  // while a value is being dragged. Both number fields share this object.
  const sizing = {
    onStart() {
      begin();
      gesture.onStart();
    },
    onEnd() {
      gesture.onEnd();
      end();
    },
  };
  // Both sides must match exactly and in this order: a preset of 1080 × 1350 is not found for a
  // board of 1350 × 1080, which then reads as custom.
  const preset = onePage.find((one) => one.width === width && one.height === height);
  return (
    <>
      <TextField
        label="Name"
        value={name}
        onFocus={gesture.onStart}
        onChange={(text) => change((doc) => patchArtboard(doc, id, { name: text }))}
        onBlur={gesture.onEnd}
        onKeyDown={(event) => event.key === "Enter" && event.currentTarget.blur()}
      />
      <Select
        label="Size"
        value={preset?.id ?? "custom"}
        options={[
          { value: "custom", label: `${print ? "Print" : "Custom"} · ${width} × ${height}` },
          ...onePage.map((one) => ({ value: one.id, label: `${one.name} · ${one.width} × ${one.height}` })),
        ]}
        onChange={(next) => resizeAtOnce(onePage.find((one) => one.id === next) ?? {})}
      />
      <div className="vm3-two">
        <NumberField
          label="W"
          min={16}
          max={20000}
          value={width}
          units={units}
          onChange={(value) => resize({ width: value })}
          {...sizing}
        />
        <NumberField
          label="H"
          min={16}
          max={20000}
          value={height}
          units={units}
          onChange={(value) => resize({ height: value })}
          {...sizing}
        />
      </div>
      <div className="vm3-chips wrap">
        <Button kind="quiet" onClick={() => resizeAtOnce({ width: height, height: width })}>
          Swap orientation
        </Button>
        <Button kind="quiet" onClick={() => change((doc) => fitArtboardToContent(doc, id))}>
          Fit to art
        </Button>
        {editor.requests.hasDialog?.("resize") && (
          <Button kind="quiet" onClick={() => editor.openDialog("resize")}>
            Resize to formats
          </Button>
        )}
      </div>
      {print && <p className="vm3-hint">{printSpecLabel(print)}</p>}
    </>
  );
}
