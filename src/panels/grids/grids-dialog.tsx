/*
 * Sets up two separate grids in one dialog: the document grid, kept in the editor's options, and
 * the layout grid, kept on each artboard. Changes to the first go straight to setOption; those to
 * the second build a new design with withLayoutGrid and pass through change from useSteps. Both
 * take effect at once, and Done merely closes the dialog.
 */
import { useState } from "react";
import { clamp } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { syncActiveArtboard } from "../../design/document.ts";
import type { Design, LayoutGrid } from "../../design/records/index.ts";
import { Button, CheckBox, Icon, Modal, NumberField, ProFooter } from "../../kit/index.ts";
import { useSteps } from "../inspector/steps.ts";
import { firstLayoutGrid, layoutGridPresets } from "./layout-grid-presets.ts";
import "./grids-dialog.css";

/** The square grid of the whole design, and the columns and rows of its artboards */
export function GridsDialog({ onClose }: { readonly onClose: () => void }) {
  return (
    <Modal title="Grids & layout" eyebrow="Line things up" onClose={onClose} className="vm3-grids vm3-beside">
      <DocumentGrid />
      <ArtboardGrid />
      <ProFooter>
        <Button kind="primary" data-focus onClick={onClose}>
          Done
        </Button>
      </ProFooter>
    </Modal>
  );
}

function DocumentGrid() {
  const editor = useEditor();
  const [on, size, every] = useEditorState(
    ({ options }) => [options.grid, options.gridSize, options.gridEvery] as const,
  );
  // Changing a number also switches the grid on, so that the effect can be seen; the check box
  // alone can switch it off.
  const set = (key: "gridSize" | "gridEvery", value: number) => {
    editor.setOption(key, value);
    editor.setOption("grid", true);
  };
  return (
    <section>
      <h3>
        <Icon name="grid" size={16} />
        Document grid
      </h3>
      <CheckBox
        label="Show the grid and snap to it"
        checked={on}
        onChange={(grid) => editor.setOption("grid", grid)}
      />
      <div className="vm3-two">
        <NumberField
          label="Spacing (px)"
          min={1}
          max={1000}
          value={size}
          onChange={(value) => set("gridSize", value)}
        />
        <NumberField
          label="Major line every"
          min={1}
          max={20}
          value={every}
          onChange={(value) => set("gridEvery", value)}
        />
      </div>
    </section>
  );
}

/**
 * The keys are fields of LayoutGrid, so one loop can both read a value and build its patch. Each
 * measure starts at 0.
 */
const measures = [
  { key: "columns", label: "Columns", max: 48 },
  { key: "rows", label: "Rows", max: 48 },
  { key: "gutter", label: "Gutter (px)", max: 2000 },
  { key: "margin", label: "Margin (px)", max: 2000 },
] as const;

/**
 * Works on the active artboard and follows when another becomes active. The number fields show
 * values clamped to their range: 60 stored columns appear as 48, but the stored number stays until
 * a field is changed.
 */
function ArtboardGrid() {
  const editor = useEditor();
  const { change, gesture } = useSteps();
  const [id, name, stored] = useEditorState((state) => {
    const board = activeBoard(state);
    return [board.id, board.name, board.layoutGrid] as const;
  });
  // Taken away, the grid still stands in the fields, to begin again from.
  const [last, setLast] = useState<LayoutGrid>(stored ?? firstLayoutGrid);
  // Without a stored grid the fields show the last one set here, marked as hidden. That memory
  // belongs to the dialog and not to an artboard, so it also fills the fields after a switch to
  // another board without a grid.
  const grid = stored ?? { ...last, show: false };

  // Leaving out boardID means the active artboard, whereas null means all of them.
  const set = (patch: Partial<LayoutGrid>, boardID: string | null = id) => {
    // The patch comes after show: true, so changing a measure makes the grid visible, yet the
    // check box can still pass show: false.
    const next = { ...grid, show: true, ...patch };
    setLast(next);
    change((doc) => withLayoutGrid(doc, boardID, next));
  };
  return (
    <section>
      <h3>
        <Icon name="persona-layout" size={16} />
        {`Layout grid · ${name}`}
      </h3>
      <div className="vm3-grid-presets" data-arrows>
        {layoutGridPresets.map((preset) => (
          <button type="button" key={preset.name} title={preset.note} onClick={() => set(preset.grid)}>
            <b>{preset.name}</b>
            <small>{preset.note}</small>
          </button>
        ))}
      </div>
      <div className="vm3-two">
        {measures.map(({ key, label, max }) => (
          <NumberField
            key={key}
            label={label}
            min={0}
            max={max}
            value={clamp(grid[key], 0, max)}
            onChange={(value) => set({ [key]: value })}
            {...gesture}
          />
        ))}
      </div>
      <CheckBox label="Show on this artboard" checked={grid.show} onChange={(show) => set({ show })} />
      <div className="vm3-chips">
        <Button
          kind="quiet"
          onClick={() => {
            // An empty patch copies the grid now in the fields, switched on, to all artboards and
            // replaces the grids they had. It has to be null, since undefined would fall back to
            // the active artboard.
            set({}, null);
            editor.notify("Layout grid on every artboard");
          }}
        >
          Use on every artboard
        </Button>
        <Button kind="quiet" disabled={!stored} onClick={() => change((doc) => withLayoutGrid(doc, id))}>
          Remove
        </Button>
      </div>
      <p className="vm3-hint">
        Things snap to column and row edges while the layout grid shows. The Grid tool (#) draws grids you can
        keep as artwork.
      </p>
    </section>
  );
}

/** On one artboard, or without an id on all; without a grid it is taken away. */
export function withLayoutGrid(doc: Design, boardID: string | null, layoutGrid?: LayoutGrid): Design {
  // Boards that aren't meant are passed on as the same objects; the others get a patched record.
  // The new list goes through syncActiveArtboard before it is returned, so callers get a design
  // that is already in step with its active artboard.
  return syncActiveArtboard({
    ...doc,
    artboards: doc.artboards.map((board) =>
      boardID === null || board.id === boardID ? patchRecord(board, { layoutGrid }) : board,
    ),
  });
}
