import { keysText } from "../../../base/platform.ts";
import { Button, NumberField, SegmentedControl } from "../../../kit/index.ts";
import { useEditor } from "../../editor/use-editor.ts";
import { BarHint, ToolTitle, useOption } from "../bar-parts.tsx";

const kinds = [
  { value: "lines", label: "Lines" },
  { value: "cells", label: "Cells" },
] as const;

export function GridBar() {
  const editor = useEditor();
  const [columns, setColumns] = useOption("gridCols");
  const [rows, setRows] = useOption("gridRows");
  const [cells, setCells] = useOption("gridCells");
  const [gutter, setGutter] = useOption("gridGutter");
  return (
    <>
      <ToolTitle />
      <div className="vm3-bar-number wide">
        <NumberField
          label="Columns"
          min={1}
          max={100}
          precision={0}
          value={columns || 4}
          onChange={setColumns}
        />
      </div>
      <div className="vm3-bar-number wide">
        <NumberField label="Rows" min={1} max={100} precision={0} value={rows || 4} onChange={setRows} />
      </div>
      <SegmentedControl
        label="Made of"
        value={cells ? "cells" : "lines"}
        options={kinds}
        onChange={(kind) => setCells(kind === "cells")}
      />
      {cells && (
        <div className="vm3-bar-number wide">
          <NumberField label="Gutter" min={0} max={2000} value={gutter} onChange={setGutter} />
        </div>
      )}
      <Button kind="quiet" onClick={() => editor.openDialog("grids")}>
        Layout grids…
      </Button>
      <BarHint>Drag to draw · {keysText("⇧")} square</BarHint>
    </>
  );
}
