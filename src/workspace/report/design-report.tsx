/*
 * Sums up the open design in counts and sizes, and hands that line to the report dialog along with
 * the app's name and a way to save the text through the host.
 */
import { counted } from "../../base/counted.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { useWorkspace } from "../workspace.ts";
import { ReportProblemDialog } from "./report-problem-dialog.tsx";

/** The problem report while a design is open */
export function DesignReport({ onClose }: DialogProps) {
  const { editor, host } = useWorkspace();
  // Read without subscribing: the summary describes the design as it is when this renders.
  const { artboards } = editor.state.get().doc;
  const layers = artboards.flatMap((artboard) => artboard.layers);
  const pictures = layers.filter(({ kind }) => kind === "image").length;
  // Each side is taken on its own: boards of 1600×2560 and 3000×1000 give 3000×2560.
  const largest = (side: "width" | "height") => Math.max(...artboards.map((artboard) => artboard[side]));
  const held = [
    counted(artboards.length, "artboard"),
    counted(layers.length, "layer"),
    counted(pictures, "picture"),
    `largest ${largest("width")}×${largest("height")}`,
  ];
  return (
    <ReportProblemDialog
      app={appName(host.appVersion, host.platform)}
      design={held.join(", ")}
      onClose={onClose}
      saveText={(name, text) => host.saveCopy({ name, bytes: text, ext: "txt", label: "Text" })}
    />
  );
}

export const appName = (version = "", platform = ""): string => `Vemble ${version} desktop · ${platform}`;
