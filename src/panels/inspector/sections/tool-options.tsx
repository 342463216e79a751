import type { ReactNode } from "react";
import { keysText } from "../../../base/platform.ts";
import type { ToolID } from "../../../canvas/editor/tool-list.ts";
import { brushSizes } from "../../../canvas/editor/tool-options.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import { OptionBox, useOption } from "../../../canvas/tools/bar-parts.tsx";
import { ColourField, IconButton, SegmentedControl, Slider } from "../../../kit/index.ts";
import { brushOf } from "../../../store/brush-library.ts";
import { BrushShelf } from "../../brushes/brush-shelf.tsx";
import { allAre, type InspectorSection, isShape } from "../section.ts";
import { shapeKindOptions } from "../tables.ts";

type Titles = Partial<Record<ToolID, string>>;

/** A section that stands on top while one of its tools is in hand */
const toolSection = (id: string, titles: Titles, Body: () => ReactNode): InspectorSection => ({
  id,
  title: ({ tool }) => titles[tool] ?? "",
  shows: ({ tool }) => tool in titles,
  Body,
});

const brushTitles = {
  eraser: "Eraser",
  "mask-erase": "Mask: erase brush",
  "mask-restore": "Mask: restore brush",
  "smart-erase": "Colour-aware eraser",
  clone: "Clone stamp",
  heal: "Healing brush",
  remove: "Remove (content-aware)",
} satisfies Titles;

const brushHints: Readonly<Record<keyof typeof brushTitles, string>> = {
  eraser:
    "Erases pixels from the selected pixel layer (made with New layer or the Brush). On text, shapes and pictures it paints the layer mask instead, so nothing is lost. It uses the current brush's tip.",
  "mask-erase":
    "Paint to hide parts of any layer — pictures, text, shapes, strokes or a whole group. Nothing is deleted; switch to Restore to paint it back.",
  "mask-restore": "Paint to bring back hidden parts of the layer.",
  "smart-erase":
    "Start on the colour you want gone (a plain backdrop, a wall); only similar colours under the brush disappear.",
  clone: "Alt-click (Option-click) the spot to copy from, then paint over what you want covered.",
  heal: "Paint over dust, glare or a stray mark. Vemble borrows nearby texture and matches the colour.",
  remove:
    "Paint over anything you want gone — a person, a sign, a power line. When you let go, Vemble rebuilds what was behind it from the rest of the photo. Paint a little past the edges.",
};

const drawTitles = {
  brush: "Brush",
  pencil: "Pencil",
  pen: "Pen",
  shape: "Shape",
  text: "Text",
} satisfies Titles;

const drawHints: Titles = {
  pen: "Click to place points. Drag to pull out curves. Click the first point to close, Enter to finish, Backspace to undo a point.",
  pencil: "Draw freely; Vemble smooths it into an editable path.",
};

export const toolSections: readonly InspectorSection[] = [
  toolSection("tool-brush", brushTitles, EraseAndRetouch),
  toolSection("tool-select", { lasso: "Lasso", marquee: "Marquee" }, SelectPixels),
  toolSection("tool-wand", { wand: "Magic wand" }, Wand),
  {
    ...toolSection("tool-draw", drawTitles, Draw),
    // The selected shape has a section of its own below, which looks the same.
    title: (seen) =>
      seen.tool === "shape" && allAre(seen, isShape)
        ? "Next shape"
        : (drawTitles[seen.tool as keyof typeof drawTitles] ?? ""),
  },
];

const percent = (value: number) => `${value}%`;
const pixels = (value: number) => `${value} px`;

interface RangeProps {
  readonly option: "brushSize" | "brushHardness" | "brushOpacity" | "brushFlow" | "tolerance" | "strokeWidth";
  readonly label: string;
  readonly min: number;
  readonly max: number;
  /** What it counts as until it is set */
  readonly unset?: number;
  readonly format?: (value: number) => string;
}

function Range({ option, unset = 0, ...rest }: RangeProps) {
  const [value = unset, set] = useOption(option);
  return <Slider value={value} onChange={set} {...rest} />;
}

function EraseAndRetouch() {
  const tool = useEditorState((state) => state.tool);
  const { opacity } = useEditorState((state) => brushOf(state.options.brushID));
  return (
    <>
      <div className="vm3-two">
        <Range option="brushSize" label="Size" {...brushSizes} format={pixels} />
        <Range option="brushHardness" label="Hardness" min={0} max={100} format={percent} />
        {tool === "eraser" && (
          <Range option="brushOpacity" label="Opacity" unset={opacity} min={1} max={100} format={percent} />
        )}
        {tool === "smart-erase" && <Range option="tolerance" label="Colour range" min={1} max={100} />}
      </div>
      <p className="vm3-hint">{brushHints[tool as keyof typeof brushHints]}</p>
    </>
  );
}

const marquees = [
  { value: "rect", label: "Rectangle" },
  { value: "ellipse", label: "Ellipse" },
] as const;

function SelectPixels() {
  const marquee = useEditorState((state) => state.tool === "marquee");
  const [shape = "rect", setShape] = useOption("marqueeShape");
  return (
    <>
      {marquee && (
        <SegmentedControl label="Marquee shape" value={shape} options={marquees} onChange={setShape} />
      )}
      <p className="vm3-hint">
        {`Drag to select. Shift adds to the selection, Alt takes away. Then: Delete clears it (on a pixel layer) or hides it with a mask, ${keysText("⌥⌫")} fills it with the foreground colour, ${keysText("⌘J")} copies it to a new layer, and the Brush, Eraser, Bucket and Gradient stay inside it. ${keysText("⌘D")} deselects, ${keysText("⇧⌘I")} inverts.`}
      </p>
    </>
  );
}

function Wand() {
  return (
    <>
      <div className="vm3-two">
        <Range option="tolerance" label="Tolerance" min={1} max={100} />
        <OptionBox option="contiguous" label="Only touching pixels" />
      </div>
      <p className="vm3-hint">
        Click a colour in a picture to remove everything like it. Shift-click brings an area back.
      </p>
    </>
  );
}

function Draw() {
  const tool = useEditorState((state) => state.tool as keyof typeof drawTitles);
  const [shape, setShape] = useOption("shape");
  const [fill, setFill] = useOption("fill");
  const [stroke, setStroke] = useOption("stroke");
  const own = useEditorState((state) => brushOf(state.options.brushID));
  const brush = tool === "brush";
  const hint = drawHints[tool];
  return (
    <>
      {tool === "shape" && (
        <div className="vm3-shape-kinds">
          {shapeKindOptions.map(({ id, label }) => (
            <IconButton key={id} icon={id} label={label} active={id === shape} onClick={() => setShape(id)} />
          ))}
        </div>
      )}
      {brush && <ColourField label="Foreground" value={fill} onChange={setFill} />}
      <div className="vm3-two">
        {tool !== "pencil" && !brush && (
          <ColourField label="Fill" allowNone={tool !== "text"} value={fill} onChange={setFill} />
        )}
        {tool !== "text" && !brush && (
          <ColourField
            label="Stroke"
            allowNone={tool === "shape" || tool === "pen"}
            value={stroke}
            onChange={setStroke}
          />
        )}
        {brush ? (
          <>
            <Range option="brushSize" label="Size" {...brushSizes} format={pixels} />
            <Range
              option="brushOpacity"
              label="Opacity"
              unset={own.opacity}
              min={1}
              max={100}
              format={percent}
            />
            <Range option="brushFlow" label="Flow" unset={own.flow} min={1} max={100} format={percent} />
          </>
        ) : (
          tool !== "text" && (
            <Range option="strokeWidth" label="Stroke width" min={0} max={80} format={pixels} />
          )
        )}
      </div>
      {brush && <BrushShelf />}
      {hint && <p className="vm3-hint">{hint}</p>}
    </>
  );
}
