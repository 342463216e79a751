import { activeBoard, singleLayer } from "../../../canvas/editor/selectors.ts";
import { unlocked } from "../../../canvas/editor/unlocked.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { shapeKindOf } from "../../../design/design-summary.ts";
import { convertShapeToPath } from "../../../design/operations/shapes.ts";
import type { Artboard, Layer, LayerPatch, ShapeKind } from "../../../design/records/index.ts";
import { Button, ColourField, IconButton, isNoColour, SegmentedControl, Slider } from "../../../kit/index.ts";
import { FillEditor } from "../../../pickers/fill-editor/fill-editor.tsx";
import { allAre, type InspectorSection, isShape } from "../section.ts";
import { dashPatch, dashStyleOf, dashStyles, shapeKindOptions, shapeKindPatch } from "../tables.ts";
import { useLayers } from "../use-layers.ts";
import "./shape.css";

export const shapeSection: InspectorSection = {
  id: "shape",
  title: "Shape",
  shows: (seen) => allAre(seen, isShape) && !seen.asIs,
  Body: Shape,
};

const usual = {
  shape: undefined,
  background: "transparent",
  fillGradient: undefined,
  borderColor: "#2a222d",
  borderWidth: 0,
  dash: undefined,
  radius: 0,
  sides: undefined,
  innerRatio: 0.45,
} as const;

function Shape() {
  const editor = useEditor();
  const { values, mixed, set, field, gesture } = useLayers(isShape, usual);
  const width = useEditorState((state) => activeBoard(state).width);
  const one = useEditorState((state) => singleLayer(state) !== null);
  const { borderWidth } = values;
  const kind = shapeKindOf(values);
  const line = kind === "line";
  const convert = () => {
    const state = editor.state.get();
    const [id] = unlocked(editor, state.sel.ids.slice(0, 1), "convert it");
    if (!id) return;
    editor.commit(convertShapeToPath(state.doc, activeBoard(state).id, id));
    editor.setTool("direct");
  };
  return (
    <>
      <div className="vm3-shape-kinds">
        {shapeKindOptions.map(({ id, label }) => (
          <IconButton
            key={id}
            icon={id}
            label={label}
            active={id === kind}
            onClick={() => set((layer, board) => kindPatch(layer, board, id))}
          />
        ))}
      </div>
      {!line && (
        <FillEditor
          label="Fill"
          allowNone
          colour={values.background}
          gradient={values.fillGradient}
          mixed={mixed("background") || mixed("fillGradient")}
          onColour={(colour) => set(shapeColourPatch(colour))}
          onGradient={(fillGradient) =>
            set(({ background }) => ({
              fillGradient,
              ...(fillGradient && isNoColour(background) && { background: "#eaa6c4" }),
            }))
          }
          {...gesture}
        />
      )}
      <div className="vm3-two">
        <ColourField
          label={line ? "Colour" : "Outline"}
          allowNone={!line}
          value={line || borderWidth > 0 ? values.borderColor : "none"}
          mixed={mixed("borderColor") || mixed("borderWidth")}
          onChange={(colour) => set((layer, board) => borderPatch(layer, board, colour))}
          {...gesture}
        />
        {(line || borderWidth > 0) && (
          <Slider
            label={line ? "Thickness" : "Width"}
            title={line ? undefined : "Outline width"}
            min={0}
            max={Math.round(width / 8)}
            {...field("borderWidth")}
          />
        )}
      </div>
      {(line || borderWidth > 0) && (
        <div className="vm3-named">
          <span>Dash</span>
          <SegmentedControl
            label="Dash"
            value={dashStyleOf(values.dash)}
            options={dashStyles}
            onChange={(style) => set(dashPatch("shape", style))}
          />
        </div>
      )}
      <div className="vm3-two">
        {kind === "rect" && <Slider label="Corners" min={0} max={100} {...field("radius")} />}
        {(kind === "polygon" || kind === "star") && (
          <Slider
            label={kind === "star" ? "Points" : "Sides"}
            min={3}
            max={24}
            value={values.sides ?? (kind === "star" ? 5 : 6)}
            mixed={mixed("sides")}
            onChange={(sides) => set({ sides })}
            {...gesture}
          />
        )}
        {kind === "star" && (
          <Slider
            label="Inner size"
            min={5}
            max={95}
            value={Math.round(values.innerRatio * 100)}
            mixed={mixed("innerRatio")}
            format={(value) => `${value}%`}
            onChange={(value) => set({ innerRatio: value / 100 })}
            {...gesture}
          />
        )}
      </div>
      {one && !line && (
        <div className="vm3-chips">
          <Button kind="quiet" icon="path" onClick={convert}>
            Convert to editable path
          </Button>
        </div>
      )}
    </>
  );
}

/** A line is all outline: without one, the fill's colour becomes its own. */
function kindPatch(layer: Layer, board: Artboard, kind: ShapeKind): LayerPatch {
  const { borderWidth, borderColor, background = "none" } = layer;
  const colour = borderWidth || isNoColour(background) ? (borderColor ?? usual.borderColor) : background;
  return { ...shapeKindPatch(layer, kind), ...(kind === "line" && borderPatch(layer, board, colour)) };
}

const shapeColourPatch = (colour: string): LayerPatch => ({
  background: isNoColour(colour) ? "transparent" : colour,
  fillGradient: undefined,
});

/** A first outline is wide enough to be seen on its artboard. */
export function borderPatch(
  { borderWidth }: Pick<Layer, "borderWidth">,
  board: Pick<Artboard, "width">,
  colour: string,
): LayerPatch {
  if (isNoColour(colour)) return { borderWidth: 0 };
  return { borderColor: colour, borderWidth: borderWidth || Math.max(2, Math.round(board.width / 200)) };
}
