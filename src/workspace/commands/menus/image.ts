import { dialogCommand, type Submenu } from "../command.ts";
import { tracedLayer } from "../image-trace.ts";
import { removeBackgroundNow } from "../remove-background.ts";
import { darkroom } from "./shared.ts";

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
    darkroom,
  ],
};
