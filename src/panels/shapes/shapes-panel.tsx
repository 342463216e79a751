/*
 * Lists the shape library by group, adds a clicked shape to the active artboard, and shows the
 * settings of a selected shape that is still live. What makes a layer live is its `gen`, the
 * shape's kind and its parameters. `ShapesPanel` looks the kind up in the library, and `LiveShape`
 * writes a new path together with a new `gen` whenever a slider moves. Dropping `gen` keeps the
 * path but ends the link to the library.
 */
import { useState } from "react";
import { roundTo } from "../../base/maths.ts";
import { altKey, keysText } from "../../base/platform.ts";
import { activeBoard, singleLayer } from "../../canvas/editor/selectors.ts";
import { toolsOf } from "../../canvas/editor/tool-list.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { insertLayers } from "../../design/operations/layers.ts";
import {
  findLibraryShape,
  type LibraryShape,
  makeLibraryShape,
  shapeDefaultParams,
  shapeLibrary,
  shapeLibraryGroups,
} from "../../design/shape-library/shape-library.ts";
import { pathToSvgData } from "../../design/vector-path.ts";
import { Button, Icon, IconButton, Slider, TextField } from "../../kit/index.ts";
import { isPath } from "../inspector/section.ts";
import { useLayers } from "../inspector/use-layers.ts";
import { generatedShape } from "./generated-shape.ts";
import "./shapes-panel.css";

/** Adds shapes that stay live: their settings rebuild them until somebody edits their points. */
export function ShapesPanel() {
  const editor = useEditor();
  const [search, setSearch] = useState("");
  const live = useEditorState((state) => findLibraryShape(singleLayer(state)?.gen?.kind ?? ""));
  const add = (shape: LibraryShape) => {
    // Read at the click, not subscribed to, so the panel needn't render again for every change in
    // the editor. The board, the options and the tool below all come from this one snapshot.
    const state = editor.state.get();
    const board = activeBoard(state);
    const layer = generatedShape(shape, board, state.options);
    // Committed first, so that the layer is in the document by the time its id is selected.
    editor.commit(insertLayers(state.doc, board.id, [layer]));
    editor.setSel({ boardID: board.id, ids: [layer.id], board: false });
    // It lies beside the group that the user may be in.
    editor.setScope(null);
    // With the select tool active, the new shape can be moved at once.
    if (state.tool !== "select") editor.setTool("select");
  };
  const listed = shapeLibrary.filter((shape) => finds(shape, search));
  return (
    <section className="vm3-shapes" aria-label="Shapes">
      <header>
        <Icon name="shapes" size={16} />
        <b>Shapes</b>
        <IconButton
          small
          icon="close"
          label="Close shapes"
          onClick={() => editor.patch({ sidePanel: null })}
        />
      </header>
      <TextField
        icon="search"
        label="Find a shape"
        placeholder="Find a shape…"
        value={search}
        onChange={setSearch}
      />
      <div className="vm3-scroller">
        {shapeLibraryGroups.map((group) => {
          const shapes = listed.filter((shape) => shape.group === group);
          // A group without a match loses its heading too.
          if (!shapes.length) return null;
          return (
            <div key={group}>
              <h3>{group}</h3>
              <div className="vm3-shape-grid" data-arrows>
                {shapes.map((shape) => (
                  <button
                    type="button"
                    key={shape.id}
                    title={`${shape.name} — click to add`}
                    onClick={() => add(shape)}
                  >
                    <ShapeThumb shape={shape} />
                    {shape.name}
                  </button>
                ))}
              </div>
            </div>
          );
        })}
        <Tips />
      </div>
      {live && <LiveShape shape={live} />}
    </section>
  );
}

/**
 * Looks for the search as one piece, in any case, in name, group and keywords joined by spaces.
 * "BADGES" finds all of "Stars & badges", but two words that don't stand side by side there find
 * nothing. An empty search lists every shape.
 */
export function finds({ name, group, keywords = "" }: LibraryShape, search: string): boolean {
  return `${name} ${group} ${keywords}`.toLowerCase().includes(search.toLowerCase());
}

function ShapeThumb({ shape }: { readonly shape: LibraryShape }) {
  // Drawn 100 × 100 inside a view box of 112, which leaves 6 units on each side so that a stroke
  // along the edge isn't cut off.
  const path = makeLibraryShape(shape);
  return (
    <svg viewBox="-6 -6 112 112" aria-hidden="true" className={shape.open ? "open" : ""}>
      <path d={pathToSvgData(path, 100, 100)} fillRule={path.fillRule} />
    </svg>
  );
}

function LiveShape({ shape }: { readonly shape: LibraryShape }) {
  const editor = useEditor();
  // `set` changes the layers themselves, and `gesture` gives each slider the handlers for its
  // drag.
  const { values, set, gesture } = useLayers(isPath, { gen: undefined });
  // A newly added shape stores no parameters, so its sliders stand at the library's defaults.
  // Stored values go on top, which also fills in any that a layer lacks.
  const params = { ...shapeDefaultParams(shape), ...(values.gen?.params as Record<string, number>) };
  // The path isn't touched, so the shape looks the same. Without `gen` its sliders can no longer
  // rebuild it, which would overwrite points moved by hand.
  const detach = () => {
    set({ gen: undefined });
    editor.setTool("direct");
    editor.notify("Now plain points — drag them with Edit points (A).");
  };
  return (
    <div className="vm3-live-shape">
      <h3>
        {shape.name} <small>— live</small>
      </h3>
      {shape.params.map(({ key, label, min, max, step, suffix = "" }) => (
        <Slider
          key={key}
          {...{ label, min, max, step }}
          value={params[key]}
          format={(value) => `${roundTo(value, 1)}${suffix}`}
          onChange={(value) => {
            // The whole set is stored, not just the slider that moved, so the layer no longer
            // leans on the defaults. Path and `gen` go in one call: apart, the outline and the
            // values that made it could differ.
            const next = { ...params, [key]: value };
            set({ path: makeLibraryShape(shape, next), gen: { kind: shape.id, params: next } });
          }}
          {...gesture}
        />
      ))}
      {!shape.params.length && (
        <p className="vm3-hint">This shape has no settings — resize and recolour it like any other.</p>
      )}
      <div className="vm3-chips">
        <Button
          kind="quiet"
          icon="direct"
          title="Keep the shape but drop its recipe, so you can drag its points with Edit points (A)"
          onClick={detach}
        >
          Edit points by hand
        </Button>
      </div>
    </div>
  );
}

/**
 * Put into the tip's sentence, it reads "then press M for the Shape builder"; without the key it
 * is "then use the Shape builder".
 */
const pressM = (
  <>
    press <kbd>M</kbd> for
  </>
);

function Tips() {
  const editor = useEditor();
  // Where it isn't in the toolbar, the key is the marquee's.
  const hasKey = useEditorState((state) => toolsOf(state.persona).includes("shape-builder"));
  // The button picks the tool directly, so it doesn't depend on the key being there.
  return (
    <div className="vm3-shape-tips">
      <h3>Make a logo</h3>
      <p>
        Overlap two or more shapes, select them, then {hasKey ? pressM : "use"} the{" "}
        <button type="button" onClick={() => editor.setTool("shape-builder")}>
          Shape builder
        </button>
        : drag across pieces to merge them, hold <kbd>{altKey}</kbd> and drag to cut pieces away.
      </p>
      <p>
        Turn on the grid with <kbd>{keysText("⌘'")}</kbd> — everything snaps to it.
      </p>
    </div>
  );
}
