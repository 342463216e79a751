import { shortAngle } from "../../../base/maths.ts";
import { createStore } from "../../../base/store.ts";
import { useLengthUnits } from "../../../canvas/editor/length-units.ts";
import { activeBoard, selectedLayers, singleLayer } from "../../../canvas/editor/selectors.ts";
import { movable } from "../../../canvas/editor/unlocked.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { layerBox } from "../../../canvas/overlay/selection-frame.ts";
import type { AlignEdge } from "../../../design/alignment.ts";
import { centreOf, layerRectPx } from "../../../design/geometry.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import {
  alignLayers,
  distributeLayers,
  matchLayerSize,
  tidyUpLayers,
} from "../../../design/operations/align.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import { moveLayersBy, updateLayers } from "../../../design/operations/layers.ts";
import { flipLayers, rotateLayers, transformLayerTo } from "../../../design/operations/transform.ts";
import type { Artboard, Design, Layer } from "../../../design/records/index.ts";
import { Button, IconButton, NumberField, SegmentedControl, useSlice } from "../../../kit/index.ts";
import { layerActions } from "../../layers/layer-actions.ts";
import { type InspectorSection, isAdjustment } from "../section.ts";
import { useSteps } from "../steps.ts";
import "./transform.css";

export const transformSection: InspectorSection = {
  id: "transform",
  title: ({ layers, lead }) =>
    layers.length > 1 ? `${layers.length} layers` : lead?.kind === "group" ? "Group" : "Position & size",
  shows: ({ layers }) => layers.length > 0 && !layers.every(isAdjustment),
  Body: Transform,
};

/** Kept from one selection to the next */
const choices = createStore({ alignTo: "selection" as "selection" | "board", keepProportions: false });

function Transform() {
  const count = useEditorState((state) => selectedLayers(state).length);
  const isGroup = useEditorState((state) => singleLayer(state)?.kind === "group");
  return (
    <>
      {count === 1 && <Box />}
      <Arrange count={count} />
      {count > 1 && <Several />}
      {isGroup && <GroupButtons />}
      <CodeButton />
    </>
  );
}

type Field = "x" | "y" | "w" | "h";

/** As the frame on the board shows it, around turned layers of a group too */
const boxOf = (board: Artboard, layer: Layer) => layerBox(board, layer) ?? layerRectPx(board, layer);

/** The box in pixels of the artboard, measured from its corner */
function Box() {
  const editor = useEditor();
  const { change, gesture } = useSteps();
  const units = useLengthUnits();
  const [x, y, w, h, rotation] = useEditorState((state) => {
    const board = activeBoard(state);
    const rect = boxOf(board, selectedLayers(state)[0]);
    return [rect.x - board.x, rect.y - board.y, rect.w, rect.h, rect.rotation];
  }) as [number, number, number, number, number];

  const edit = (change: (doc: Design, boardID: string, layer: Layer) => Design) => (doc: Design) => {
    const { sel } = editor.state.get();
    const layer = selectedLayers({ doc, sel })[0];
    return layer ? change(doc, activeBoard({ doc, sel }).id, layer) : doc;
  };
  const setBox = (field: Field, value: number) =>
    change(
      edit((doc, boardID, layer) => boxSet(doc, boardID, layer, field, value, choices.get().keepProportions)),
    );
  const fields = { x, y, w, h };
  const isHeld = useEditorState((state) => {
    const [layer] = selectedLayers(state);
    return !!layer.lockPosition || isEffectivelyLocked(activeBoard(state).layers, layer);
  });
  const { keepProportions } = useSlice(choices, (all) => all);
  const isAsHighAsWords = useEditorState((state) => {
    const { kind, textPath, textFit } = selectedLayers(state)[0];
    return kind === "text" && !textPath && textFit !== "fill";
  });
  const held = isAsHighAsWords &&
    !keepProportions && {
      disabled: true,
      title: "A text is as high as its words. Keep proportions to size the letters",
    };
  const lock = isHeld && { disabled: true, title: "Locked — unlock it in Layers to move or resize it" };
  return (
    <div className="vm3-box">
      {(["x", "y", "w", "h"] as const).map((field) => (
        <NumberField
          key={field}
          label={field.toUpperCase()}
          value={fields[field]}
          min={field === "w" || field === "h" ? 1 : undefined}
          units={units}
          onChange={(value) => setBox(field, value)}
          {...gesture}
          {...(field === "h" && held)}
          {...lock}
        />
      ))}
      <NumberField
        label="Rotation"
        caption="↻"
        value={rotation}
        suffix="°"
        onChange={(angle) => change(edit((doc, boardID, layer) => turned(doc, boardID, layer, angle)))}
        {...gesture}
        {...lock}
      />
    </div>
  );
}

export function boxSet(
  doc: Design,
  boardID: string,
  layer: Layer,
  field: Field,
  value: number,
  keepProportions: boolean,
): Design {
  const board = findArtboard(doc, boardID)!;
  const rect = boxOf(board, layer);
  if (field === "x") return moveLayersBy(doc, boardID, [layer.id], board.x + value - rect.x, 0);
  if (field === "y") return moveLayersBy(doc, boardID, [layer.id], 0, board.y + value - rect.y);
  const side = Math.max(1, value);
  const other = field === "w" ? "h" : "w";
  // No phone reads a squashed code.
  const factor = keepProportions || layer.qr ? side / Math.max(1, rect[field]) : 1;
  const next = { ...rect, [field]: side, [other]: rect[other] * factor };
  return transformLayerTo(doc, boardID, layer.id, next, board.layers, keepProportions);
}

/** A group has no angle of its own: what is in it turns by so much. A photo turns with its frame. */
function turned(doc: Design, boardID: string, layer: Layer, angle: number): Design {
  const rotation = shortAngle(angle);
  const board = findArtboard(doc, boardID)!;
  const isGroup = layer.kind === "group";
  const by = isGroup ? rotation : rotation - layer.rotation;
  const carried = rotateLayers(doc, boardID, [layer.id], centreOf(boxOf(board, layer)), by, board.layers);
  return isGroup ? carried : updateLayers(carried, boardID, [layer.id], { rotation });
}

/** `ids`: those that may be moved; `all`: with those that are locked */
type Operation = (doc: Design, boardID: string, ids: readonly string[], all: readonly string[]) => Design;

/** Makes a press of an operation on the selected layers. */
function useOperation(): (operation: Operation) => () => void {
  const editor = useEditor();
  return (operation) => () => {
    const state = editor.state.get();
    const { ids } = state.sel;
    const free = movable(editor, ids, "change it");
    if (free.length) editor.commit(operation(state.doc, activeBoard(state).id, free, ids));
  };
}

const edges: readonly AlignEdge[] = ["left", "center", "right", "top", "middle", "bottom"];

function Arrange({ count }: { readonly count: number }) {
  const { keepProportions } = useSlice(choices, (all) => all);
  const run = useOperation();
  return (
    <div className="vm3-arrange">
      {count === 1 && (
        <IconButton
          small
          icon="link"
          label="Keep proportions"
          active={keepProportions}
          onClick={() => choices.patch({ keepProportions: !keepProportions })}
        />
      )}
      <IconButton
        small
        icon="flip-h"
        label="Flip horizontally"
        onClick={run((doc, boardID, ids) => flipLayers(doc, boardID, ids, "x"))}
      />
      <IconButton
        small
        icon="flip-v"
        label="Flip vertically"
        onClick={run((doc, boardID, ids) => flipLayers(doc, boardID, ids, "y"))}
      />
      <hr />
      {edges.map((edge) => (
        <IconButton
          small
          key={edge}
          icon={`align-${edge}`}
          label={`Align ${edge}`}
          onClick={run((doc, boardID, _ids, all) =>
            alignLayers(doc, boardID, all, edge, count > 1 ? choices.get().alignTo : "board"),
          )}
        />
      ))}
      <hr />
      <IconButton
        small
        icon="distribute-h"
        label="Distribute horizontally"
        disabled={count < 3}
        onClick={run((doc, boardID, ids) => distributeLayers(doc, boardID, ids, "x"))}
      />
      <IconButton
        small
        icon="distribute-v"
        label="Distribute vertically"
        disabled={count < 3}
        onClick={run((doc, boardID, ids) => distributeLayers(doc, boardID, ids, "y"))}
      />
    </div>
  );
}

const targets = [
  { value: "selection", label: "Selection" },
  { value: "board", label: "Artboard" },
] as const;

function Several() {
  const { alignTo } = useSlice(choices, (all) => all);
  const run = useOperation();
  return (
    <>
      <div className="vm3-two">
        <span className="vm3-label">Align to</span>
        <SegmentedControl
          label="Align to"
          value={alignTo}
          options={targets}
          onChange={(next) => choices.patch({ alignTo: next })}
        />
      </div>
      <div className="vm3-chips">
        <Button kind="quiet" onClick={run(tidyUpLayers)}>
          Tidy up
        </Button>
        <Button kind="quiet" onClick={run((doc, boardID, ids) => matchLayerSize(doc, boardID, ids, "w"))}>
          Same width
        </Button>
        <Button kind="quiet" onClick={run((doc, boardID, ids) => matchLayerSize(doc, boardID, ids, "h"))}>
          Same height
        </Button>
      </div>
    </>
  );
}

function GroupButtons() {
  const editor = useEditor();
  return (
    <div className="vm3-chips">
      <Button kind="quiet" onClick={() => editor.setScope(editor.state.get().sel.ids[0] ?? null)}>
        Edit inside group
      </Button>
      <Button kind="quiet" onClick={layerActions(editor).ungroup}>
        Ungroup
      </Button>
    </div>
  );
}

/** For a layer that shows a QR code */
function CodeButton() {
  const editor = useEditor();
  const id = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer?.qr ? layer.id : null;
  });
  if (!id || !editor.requests.hasDialog?.("qr")) return null;
  return (
    <div className="vm3-chips">
      <Button kind="quiet" icon="qr" onClick={() => editor.openDialog("qr", id)}>
        Edit QR code
      </Button>
    </div>
  );
}
