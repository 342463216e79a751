import type { ComponentType } from "react";
import type { EditorState } from "../editor/editor.ts";
import type { ToolID } from "../editor/tool-list.ts";
import { BlobBar } from "./blob/scope-bar.tsx";
import { CropBar } from "./crop-canvas/scope-bar.tsx";
import { BucketBar, FillBar } from "./fill/scope-bar.tsx";
import { GridBar } from "./grid/scope-bar.tsx";
import { LocalBar } from "./local/scope-bar.tsx";
import { BrushBar } from "./paint/scope-bar.tsx";
import { PencilBar } from "./pencil/scope-bar.tsx";
import { MoveBar } from "./select/scope-bar.tsx";
import { ShadeBar } from "./shade/scope-bar.tsx";
import { ShapeBuilderBar } from "./shape-builder/scope-bar.tsx";
import { WidthBar } from "./width/scope-bar.tsx";

/** The line above the board that belongs to a tool or to what is being done. */
export interface ScopeBar {
  readonly id: string;
  shows(state: EditorState): boolean;
  readonly Bar: ComponentType;
}

const toolBar = (Bar: ComponentType, ...tools: ToolID[]): ScopeBar => ({
  id: tools.join(),
  shows: (state) => tools.includes(state.tool),
  Bar,
});

/** Options of the tools. Each lies beside its tool. */
export const toolBars: readonly ScopeBar[] = [
  {
    id: "select",
    shows: ({ tool, scope, cropID }) => tool === "select" && !scope && !cropID,
    Bar: MoveBar,
  },
  toolBar(PencilBar, "pencil", "smooth"),
  {
    id: "crop-canvas",
    shows: ({ tool, canvasCrop }) => tool === "crop-canvas" && canvasCrop !== null,
    Bar: CropBar,
  },
  toolBar(BrushBar, "brush", "eraser"),
  toolBar(BucketBar, "bucket"),
  toolBar(FillBar, "fill"),
  toolBar(BlobBar, "blob"),
  toolBar(ShadeBar, "shade"),
  toolBar(LocalBar, "local"),
  toolBar(WidthBar, "width"),
  toolBar(GridBar, "grid"),
  toolBar(ShapeBuilderBar, "shape-builder"),
];
