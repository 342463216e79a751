import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { createEditor, type Editor } from "../canvas/editor/editor.ts";
import { newSession } from "../canvas/editor/session.ts";
import { EditorContext } from "../canvas/editor/use-editor.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { moveLayersBy, updateLayers } from "../design/operations/layers.ts";
import type { Design } from "../design/records/index.ts";
import { LayerStyleDialog } from "./effects/layer-style-dialog.tsx";
import { Inspector } from "./inspector/inspector.tsx";
import { LayersPanel } from "./layers/layers-panel.tsx";
import "../kit/tokens.css";

const place = document.createElement("div");
place.style.cssText = "width: 300px; height: 800px";
document.body.append(place);

const designWith = (count: number) =>
  designFromArtboards([
    {
      name: "Cover",
      width: 1600,
      height: 2560,
      background: "#ffffff",
      layers: Array.from({ length: count }, (_, index) =>
        createLayer("shape", { id: `layer ${index}`, x: index % 90, y: index % 77, w: 5, h: 5, z: index }),
      ),
    },
  ]);

/** The time that the page takes to follow each of many designs, with its layout */
async function timeToFollow(
  panel: ReactNode,
  initial: Design,
  selected: number,
  next: (doc: Design, boardID: string, ids: readonly string[], step: number) => Design,
  work: "all" | "panel" = "all",
): Promise<number> {
  const editor: Editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  const boardID = initial.activeArtboardID;
  const ids = initial.artboards[0].layers.slice(0, selected).map(({ id }) => id);
  const root = createRoot(place);
  flushSync(() => root.render(<EditorContext value={editor}>{panel}</EditorContext>));
  flushSync(() => editor.setSel({ boardID, ids, board: false }));
  editor.checkpoint();
  const designs = Array.from({ length: 42 }, (_, step) => () => next(initial, boardID, ids, step));
  const ready = work === "panel" ? designs.map((make) => make()) : null;
  let step = 0;
  const time = await medianTime(() => {
    const doc = ready?.[step] ?? designs[step]!();
    step += 1;
    flushSync(() => editor.live(doc));
    void place.offsetHeight;
  }, 41);
  root.unmount();
  editor.dispose();
  return time;
}

/** From the press to a dialog that has been laid out */
function timeToOpenLayerStyle(): Promise<number> {
  const initial = designWith(200);
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  const root = createRoot(place);
  return medianTime(() => {
    flushSync(() => root.render(null));
    flushSync(() =>
      root.render(
        <EditorContext value={editor}>
          <LayerStyleDialog detail={{ layerID: "layer 0", page: "bevel" }} onClose={() => undefined} />
        </EditorContext>,
      ),
    );
    void place.offsetHeight;
  }, 11).finally(() => {
    root.unmount();
    editor.dispose();
  });
}

export default [
  { name: "Opening the layer style", limit: 100, measure: timeToOpenLayerStyle },
  {
    name: "Scrubbing opacity with 10,000 layers in the list",
    limit: 16,
    measure: () =>
      timeToFollow(<LayersPanel docked />, designWith(10_000), 1, (doc, boardID, ids, step) =>
        updateLayers(doc, boardID, ids, { opacity: step / 100 }),
      ),
  },
  {
    name: "The properties on a drag of 200 layers",
    limit: 5,
    measure: () =>
      timeToFollow(
        <Inspector />,
        designWith(200),
        200,
        (doc, boardID, ids, step) => moveLayersBy(doc, boardID, ids, step, step),
        "panel",
      ),
  },
  {
    name: "The properties while a photo's slider is dragged",
    limit: 5,
    measure: () => {
      const doc = designFromArtboards([
        {
          name: "Page",
          width: 1600,
          height: 1200,
          background: "#ffffff",
          layers: [createLayer("image", { id: "photo" })],
        },
      ]);
      return timeToFollow(
        <Inspector />,
        doc,
        1,
        (now, boardID, ids, step) => updateLayers(now, boardID, ids, { adjustments: { exposure: step } }),
        "panel",
      );
    },
  },
] satisfies Figure[];
