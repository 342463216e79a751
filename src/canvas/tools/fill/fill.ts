import type { CanvasTool } from "../../board/types.ts";

/** What is filled, and how, is the workspace's business; it takes a while and may fail. */
const fillingTool = (id: "fill" | "bucket"): CanvasTool => ({
  id,
  press: ({ editor }, { boardUnder, point, alt, shift }) => {
    if (boardUnder) editor.requests.canvasFill?.(id, point, boardUnder.id, { alt, shift });
    else editor.notify("Click inside an artboard to fill.");
    return null;
  },
});

export const fillTool = fillingTool("fill");
export const bucketTool = fillingTool("bucket");
