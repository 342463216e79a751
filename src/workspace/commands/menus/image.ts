import { type Command, dialogCommand, type Submenu } from "../command.ts";
import { tracedLayer } from "../image-trace.ts";
import { openPixelTool } from "../pixel-tools/change-pixels.ts";
import { removeBackgroundNow } from "../remove-background.ts";
import { single } from "../selection.ts";
import { darkroom } from "./shared.ts";

const pixelTool = (label: string, dialog: string, shortcut?: string): Command => ({
  label,
  ...(shortcut && { shortcut }),
  enabled: (workspace) => single(workspace)?.kind === "image",
  run: (workspace) => openPixelTool(workspace, dialog),
});

export const liquify = pixelTool("Liquify…", "liquify", "⇧⌘X");

export const imageMenu: Submenu = {
  label: "Image",
  items: [
    {
      ...dialogCommand("Image trace…", "trace"),
      enabled: (workspace) => tracedLayer(workspace) !== null,
    },
    {
      label: "Remove background",
      enabled: (workspace) => tracedLayer(workspace) !== null,
      run: removeBackgroundNow,
    },
    {
      label: "Remove brush (content-aware)",
      run: ({ editor }) => {
        editor.setTool("remove");
        editor.notify("Paint over what you want gone — Vemble fills it from the rest of the photo.");
      },
    },
    liquify,
    darkroom,
  ],
};
