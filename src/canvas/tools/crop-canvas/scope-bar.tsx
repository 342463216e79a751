import { Button, NumberField, SegmentedControl } from "../../../kit/index.ts";
import { useLengthUnits } from "../../editor/length-units.ts";
import { activeBoard } from "../../editor/selectors.ts";
import { useEditor, useEditorState } from "../../editor/use-editor.ts";
import { BarHint, ToolTitle } from "../bar-parts.tsx";
import { applyCanvasCrop, cropToRatio, wholeArtboard } from "./crop-frame.ts";

const ratios = {
  free: { label: "Free", ratio: null },
  original: { label: "Original", ratio: "artboard" },
  "1:1": { label: "1:1", ratio: 1 },
  "4:5": { label: "4:5", ratio: 0.8 },
  "3:2": { label: "3:2", ratio: 1.5 },
  "2:3": { label: "2:3", ratio: 2 / 3 },
  "16:9": { label: "16:9", ratio: 16 / 9 },
  "9:16": { label: "9:16", ratio: 9 / 16 },
  a4: { label: "A4", ratio: 210 / 297 },
} as const;

type RatioID = keyof typeof ratios;
const options = Object.entries(ratios).map(([value, { label }]) => ({ value: value as RatioID, label }));

export function CropBar() {
  const editor = useEditor();
  const crop = useEditorState((state) => state.canvasCrop)!;
  const ratioID = useEditorState((state) => state.cropRatioID) as RatioID;
  const ratio = useEditorState((state) => state.cropRatio);
  const board = useEditorState(activeBoard);
  const units = useLengthUnits();
  const choose = (cropRatioID: RatioID) => {
    const chosen = ratios[cropRatioID].ratio;
    const cropRatio = chosen === "artboard" ? board.width / board.height : chosen;
    editor.patch({ cropRatioID, cropRatio, canvasCrop: cropRatio ? cropToRatio(crop, cropRatio) : crop });
  };
  const setWidth = (w: number) =>
    editor.patch({ canvasCrop: { ...crop, w, h: ratio ? Math.max(1, Math.round(w / ratio)) : crop.h } });
  const setHeight = (h: number) =>
    editor.patch({ canvasCrop: { ...crop, h, w: ratio ? Math.max(1, Math.round(h * ratio)) : crop.w } });
  return (
    <>
      <ToolTitle />
      <SegmentedControl label="Ratio" value={ratioID} options={options} onChange={choose} />
      <div className="vm3-bar-number">
        <NumberField label="W" min={1} precision={0} value={crop.w} units={units} onChange={setWidth} />
      </div>
      <div className="vm3-bar-number">
        <NumberField label="H" min={1} precision={0} value={crop.h} units={units} onChange={setHeight} />
      </div>
      <div className="vm3-bar-end">
        <Button kind="quiet" onClick={() => editor.patch({ canvasCrop: wholeArtboard(board) })}>
          Reset
        </Button>
        <Button kind="quiet" onClick={() => editor.setTool("select")}>
          Cancel
        </Button>
      </div>
      <Button kind="primary" icon="check" onClick={() => applyCanvasCrop(editor)}>
        Crop
      </Button>
      <BarHint>Drag past the edge to extend · Shift keeps the shape · Enter applies</BarHint>
    </>
  );
}
