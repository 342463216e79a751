/*
 * Supplies two samples of the export dialog over one made-up design: one with an empty list of
 * rows, one with three. Opened puts the rows into storage, builds the design and an image cache,
 * then renders ExportDialog. The rows are not among the dialog's props, so storage is their only
 * way out of here.
 */
import { useState } from "react";
import type { Sample } from "../../../tests/sheet/sample.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { printPixelSize } from "../../design/sizes/print-geometry.ts";
import type { ExportRow } from "../../formats/export/job.ts";
import { newExportRow } from "../../formats/export/rows.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { ExportDialog } from "./export-dialog.tsx";
import { storeExportRows } from "./stored-rows.ts";

/** Each on a sheet of its own: `--only NAME`. */
const samples: Sample[] = [
  { name: "Export", render: () => <Opened rows={[]} /> },
  {
    name: "Print",
    render: () => <Opened rows={[newExportRow("pdf"), newExportRow("webp", 2), newExportRow("jpg")]} />,
  },
];

export default samples;

/**
 * Used twice: printPixelSize works out the artboard's size from it, and the same record goes onto
 * the board as its print set-up, so the two agree.
 */
const wrap = {
  kind: "cover-wrap",
  unit: "in",
  dpi: 300,
  trimW: 6,
  trimH: 9,
  bleed: 0.125,
  pages: 320,
} as const;

const colours = ["#12303a", "#efa98f", "#fff3d8", "#c9764f", "#1f6d63"];
/**
 * Only index 3 is 1920 high. The offsets of 1 and 2, wrapped at the five colours, keep background,
 * text and ellipse different: slide 4 takes colours 4, 0 and 1.
 */
const slides = colours.map((background, index) => ({
  name: ["Opening", "The lighthouse keeper’s daughter", "Quote", "Three reasons", "Out now"][index],
  width: 1080,
  height: index === 3 ? 1920 : 1350,
  background,
  layers: [
    createLayer("shape", {
      shape: "ellipse",
      background: colours[(index + 2) % 5],
      x: 20,
      y: 20,
      w: 60,
      h: 48,
    }),
    createLayer("text", {
      text: "Salt & Small Hours",
      fontFamily: "Playfair Display",
      fontSize: 110,
      color: colours[(index + 1) % 5],
      x: 10,
      y: 74,
      w: 80,
      h: 20,
    }),
  ],
}));

function Opened({ rows }: { readonly rows: readonly ExportRow[] }) {
  // Runs while this component first renders, thus before the dialog below it does; an effect would
  // run only after the dialog's first render.
  useState(() => storeExportRows(rows));
  const [design] = useState(() => {
    const made = designFromArtboards([
      { name: "Wrap", ...printPixelSize(wrap), background: "#8e3b46", print: wrap },
      ...slides,
    ]);
    // Passes over the first board, as the wrap is given no layers; the second has the ellipse as
    // its first layer.
    const [, board] = made.artboards;
    return {
      ...made,
      exportAssets: [{ layerID: board.layers[0].id, boardID: board.id, name: "Moon" }],
    };
  });
  const [images] = useState(() => new ImageCache());
  return <ExportDialog doc={design} title="Salt & Small Hours" images={images} onClose={() => {}} />;
}
