import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";
import { drawPath } from "./draw-path.ts";
import { poseTool } from "./pose.ts";
import { sculptTool } from "./sculpt.ts";
import type { StageTool } from "./stage-tool.ts";

type MakeTool = (editor: EditorContext, viewport: SceneViewport, tool: string) => StageTool;

/** By what the tool's name begins with */
const tools: Readonly<Record<string, MakeTool>> = {
  pose: poseTool,
  path: drawPath,
  walk: drawPath,
  "walk-new": drawPath,
  sculpt: sculptTool,
};

export function makeTool(editor: EditorContext, viewport: SceneViewport): StageTool | null {
  const { tool } = editor.state.get();
  return (tool && tools[tool.split(":")[0]!]?.(editor, viewport, tool)) || null;
}
