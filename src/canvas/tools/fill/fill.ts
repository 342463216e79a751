import type { CanvasTool } from "../../board/types.ts";

/** What is filled, and how, is the workspace's business; it takes a while and may fail. */
const fillingTool = (id: "fill" | "bucket", hint: string): CanvasTool => ({
  id,
  hint,
  press: ({ editor }, { boardUnder, point, alt, shift }) => {
    if (boardUnder) editor.requests.canvasFill?.(id, point, boardUnder.id, { alt, shift });
    else editor.notify("Click inside an artboard to fill.");
    return null;
  },
});

export const fillTool = fillingTool(
  "fill",
  "Click a shape, or where shapes overlap, to colour it · Alt-click colours its outline",
);
export const bucketTool = fillingTool("bucket", "Click an area of one colour to fill it");
