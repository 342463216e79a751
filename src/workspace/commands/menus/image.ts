import { needing } from "../../../commands/command.ts";
import type { Workspace } from "../../workspace.ts";
import { type Command, dialogCommand, type Submenu } from "../command.ts";
import { openImageTrace, tracedLayer } from "../image-trace.ts";
import { openPixelTool } from "../pixel-tools/change-pixels.ts";
import { openSelectAndMask } from "../pixel-tools/refine-edge.ts";
import { removeBackgroundNow } from "../remove-background.ts";
import { single } from "../selection.ts";
import { darkroom } from "./shared.ts";

const hasPicture = needing(
  "Select a picture first.",
  (workspace: Workspace) => single(workspace)?.kind === "image",
);

const hasPixels = needing(
  "Select a picture first.",
  (workspace: Workspace) => tracedLayer(workspace) !== null,
);

const liquify: Command = {
  label: "Liquify…",
  shortcut: "⇧⌘X",
  enabled: hasPicture,
  run: (workspace) => openPixelTool(workspace, "liquify"),
};
const puppetWarp: Command = {
  label: "Puppet warp…",
  enabled: hasPicture,
  run: (workspace) => openPixelTool(workspace, "puppet"),
};
const selectAndMask: Command = {
  label: "Select & Mask (refine edge)…",
  shortcut: "⌥⌘R",
  enabled: hasPicture,
  run: openSelectAndMask,
};

export const imageMenu: Submenu = {
  label: "Image",
  items: [
    {
      ...dialogCommand("Image trace…", "trace"),
      enabled: hasPixels,
      run: openImageTrace,
    },
    {
      label: "Remove background",
      enabled: hasPixels,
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
    puppetWarp,
    selectAndMask,
    darkroom,
  ],
};
