import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { closedByFill, layerColourPatch } from "../../../design/fill-and-stroke.ts";
import { Button, ColourField, isNoColour, SegmentedControl, Slider } from "../../../kit/index.ts";
import { FillEditor } from "../../../pickers/fill-editor/fill-editor.tsx";
import { strokeAligns } from "../../../pickers/parts/texts.ts";
import { allAre, type InspectorSection, isPath } from "../section.ts";
import { dashPatch, dashStyleOf, dashStyles } from "../tables.ts";
import { useLayers } from "../use-layers.ts";

export const pathSection: InspectorSection = {
  id: "vector",
  title: "Path",
  shows: (seen) => allAre(seen, isPath) && !seen.asIs,
  Body: Path,
};

const ends = [
  { value: "butt", label: "Flat" },
  { value: "round", label: "Round" },
  { value: "square", label: "Square" },
] as const;

const corners = [
  { value: "miter", label: "Sharp" },
  { value: "round", label: "Round" },
  { value: "bevel", label: "Bevel" },
] as const;

const usual = {
  fill: "none",
  fillGradient: undefined,
  stroke: "none",
  strokeWidth: 4,
  dash: undefined,
  lineCap: "round",
  lineJoin: "round",
  strokeAlign: "center",
} as const;

function Path() {
  const editor = useEditor();
  const { values, mixed, set, field, gesture } = useLayers(isPath, usual);
  const one = useEditorState((state) => singleLayer(state) !== null);
  const editing = useEditorState((state) => state.tool === "direct");
  return (
    <>
      <FillEditor
        label="Fill"
        allowNone
        colour={values.fill}
        gradient={values.fillGradient}
        mixed={mixed("fill") || mixed("fillGradient")}
        onColour={(fill) => set((layer) => layerColourPatch(layer, "fill", isNoColour(fill) ? "none" : fill))}
        onGradient={(fillGradient) =>
          set((layer) => ({
            fillGradient,
            ...(fillGradient && isNoColour(layer.fill) && { fill: "#eaa6c4" }),
            ...(fillGradient && closedByFill(layer)),
          }))
        }
        {...gesture}
      />
      <div className="vm3-two">
        <ColourField
          label="Stroke"
          allowNone
          {...field("stroke")}
          onChange={(colour) => set((layer) => layerColourPatch(layer, "stroke", colour))}
        />
        <Slider label="Width" title="Stroke width" min={0} max={120} {...field("strokeWidth")} />
      </div>
      <div className="vm3-named">
        <span>Dash</span>
        <SegmentedControl
          label="Dash"
          value={dashStyleOf(values.dash)}
          options={dashStyles}
          onChange={(style) => set(dashPatch("vector", style))}
        />
      </div>
      <div className="vm3-named">
        <span>Ends</span>
        <SegmentedControl label="Ends" options={ends} {...field("lineCap")} />
      </div>
      <div className="vm3-named">
        <span>Corners</span>
        <SegmentedControl label="Corners" options={corners} {...field("lineJoin")} />
      </div>
      <div className="vm3-named">
        <span>Align</span>
        <SegmentedControl label="Align" options={strokeAligns} {...field("strokeAlign")} />
      </div>
      {one && (
        <div className="vm3-chips">
          <Button kind="quiet" icon="direct" onClick={() => editor.setTool(editing ? "select" : "direct")}>
            {editing ? "Done editing points" : "Edit points (A)"}
          </Button>
        </div>
      )}
    </>
  );
}
