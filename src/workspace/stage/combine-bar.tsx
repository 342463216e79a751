import { keysText } from "../../base/platform.ts";
import type { EditorState } from "../../canvas/editor/editor.ts";
import { activeBoard, singleLayer } from "../../canvas/editor/selectors.ts";
import { hasTrait } from "../../canvas/editor/tool-list.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import type { ScopeBar } from "../../canvas/tools/scope-bars.ts";
import { combinableLayers } from "../../canvas/tools/shape-builder/combinable.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { Button, IconButton } from "../../kit/index.ts";
import { type Combination, combineSelection } from "../commands/combine.ts";
import { openImageTrace } from "../commands/image-trace.ts";
import { openPixelTool } from "../commands/pixel-tools/change-pixels.ts";
import { hasEdge, openSelectAndMask } from "../commands/pixel-tools/refine-edge.ts";
import { removeBackgroundNow } from "../commands/remove-background.ts";
import { editContents, rasterizeSmartLayer } from "../commands/smart-object.ts";
import { sidePanels } from "../frame/side-panels.ts";
import { useWorkspace } from "../workspace.ts";

const hasShapes = (state: EditorState) => combinableLayers(state).length > 1;
const picture = (state: EditorState) => {
  const layer = singleLayer(state);
  return layer?.kind === "image" ? layer : null;
};
const generated = (state: EditorState) =>
  Boolean(singleLayer(state)?.gen) && sidePanels.some((panel) => panel.id === "shapes");

export const combineBar: ScopeBar = {
  id: "combine",
  shows: (state) =>
    !hasTrait(state.tool, "whole-line") &&
    !state.cropID &&
    !state.scope &&
    (hasShapes(state) || generated(state) || picture(state) !== null),
  Bar: CombineBar,
};

const combinations: readonly (readonly [Combination, string])[] = [
  ["unite", "Unite"],
  ["subtract", "Subtract front"],
  ["intersect", "Intersect"],
  ["exclude", "Exclude overlap"],
];

/** What the selected shapes or the selected picture can become. */
function CombineBar() {
  const workspace = useWorkspace();
  const { editor } = workspace;
  const shapes = useEditorState(hasShapes);
  const image = useEditorState(picture);
  const settings = useEditorState(generated);
  const direct = useEditorState((state) => state.tool === "direct");
  const flatten = () => {
    const state = editor.state.get();
    editor.commit(updateLayers(state.doc, activeBoard(state).id, state.sel.ids, { quad: undefined }));
  };
  return (
    <div className="vemble-combine" role="toolbar" aria-label="Combine shapes">
      {shapes &&
        combinations.map(([operation, label]) => (
          <IconButton
            small
            key={operation}
            icon={operation}
            label={label}
            onClick={() => combineSelection(editor, operation)}
          />
        ))}
      {shapes && (
        <Button
          kind="quiet"
          title="Drag across pieces to merge or cut"
          onClick={() => editor.setTool("shape-builder")}
        >
          Shape builder
        </Button>
      )}
      {image?.smart && (
        <>
          <Button
            kind="quiet"
            title="Jump to the artboard this shows"
            onClick={() => editContents(editor, image.id)}
          >
            Edit contents
          </Button>
          <Button
            kind="quiet"
            title="Make it a plain picture"
            onClick={() => void rasterizeSmartLayer(workspace, image)}
          >
            Rasterise
          </Button>
        </>
      )}
      {image && !image.smart && (
        <Button
          kind="quiet"
          title="Image trace — turn this picture into vector shapes"
          onClick={() => openImageTrace(workspace)}
        >
          Trace
        </Button>
      )}
      {image && !image.smart && (
        <Button
          kind="quiet"
          title="Remove brush — paint out anything (content-aware)"
          onClick={() => editor.setTool("remove")}
        >
          Remove
        </Button>
      )}
      {image && !image.smart && (
        <Button
          kind="quiet"
          title={`Liquify · ${keysText("⇧⌘X")}`}
          onClick={() => openPixelTool(workspace, "liquify")}
        >
          Liquify
        </Button>
      )}
      {image && !image.smart && (
        <Button kind="quiet" onClick={() => openPixelTool(workspace, "puppet")}>
          Puppet warp
        </Button>
      )}
      {image && !image.smart && (
        <Button
          kind="quiet"
          title="Cut the subject out (non-destructive)"
          onClick={() => void removeBackgroundNow(workspace)}
        >
          Remove background
        </Button>
      )}
      {image && !image.smart && hasEdge(image) && (
        <Button
          kind="quiet"
          title={`Select & Mask — refine the edge for hair and fur · ${keysText("⌥⌘R")}`}
          onClick={() => openSelectAndMask(workspace)}
        >
          Refine edge
        </Button>
      )}
      {image && (
        <Button
          kind="quiet"
          className={direct ? "active" : ""}
          title="Drag the four corners for perspective (A)"
          onClick={() => editor.setTool(direct ? "select" : "direct")}
        >
          Perspective
        </Button>
      )}
      {image?.quad && (
        <Button kind="quiet" title="Back to a flat rectangle" onClick={flatten}>
          Reset
        </Button>
      )}
      {settings && (
        <Button kind="quiet" onClick={() => editor.patch({ sidePanel: "shapes" })}>
          Shape settings
        </Button>
      )}
    </div>
  );
}
