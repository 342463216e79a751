import type { ToolOptionSet } from "../editor/tool-options.ts";

/** Whether a path drawn with these options shows a fill */
export const isFilled = ({ fill }: ToolOptionSet, closed: boolean): boolean => closed && fill !== "none";

/** Of its stroke. Shapes are drawn without one, but what has no fill either would not be seen. */
export const drawnWidth = (options: ToolOptionSet, closed: boolean): number =>
  isFilled(options, closed) ? options.strokeWidth : Math.max(1, options.strokeWidth);
