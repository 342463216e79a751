/*
 * Lists samples that each draw one panel at the size of a panel, fed by the same small design.
 * Rendering a sample mounts Panel, which makes an editor of its own, selects the layers named by
 * the sample and hands the editor to the body through context. The design is built once, as the
 * module loads, and is the starting document of each of those editors.
 */
import { type ReactNode, useState } from "react";
import type { Sample } from "../../tests/sheet/sample.ts";
import { createEditor } from "../canvas/editor/editor.ts";
import { newSession } from "../canvas/editor/session.ts";
import { EditorContext } from "../canvas/editor/use-editor.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { GridsDialog } from "./grids/grids-dialog.tsx";
import { Inspector } from "./inspector/inspector.tsx";
import { LayersPanel } from "./layers/layers-panel.tsx";

const samples: Sample[] = [
  { name: "Layers, docked", render: () => <Panel body={<LayersPanel docked />} selected={["Moon"]} /> },
  { name: "Layers, plain", render: () => <Panel body={<LayersPanel />} selected={["Moon"]} /> },
  { name: "Several layers", render: () => <Panel body={<Inspector />} selected={["Moon", "House"]} /> },
  { name: "Grids", render: () => <Panel body={<GridsDialog onClose={() => {}} />} selected={[]} /> },
];

export default samples;

/**
 * The samples select by id, so "Moon" and "House" have to stay ids of layers here. House and Light
 * name Glasshouse as their parent, and their z of 10 and 20 repeats that of Moon and Glasshouse
 * outside the group.
 */
const design = designFromArtboards([
  {
    name: "Cover",
    width: 1600,
    height: 2560,
    background: "#10232e",
    layers: [
      createLayer("shape", {
        id: "Moon",
        name: "Moon",
        z: 10,
        shape: "ellipse",
        background: "#efa98f",
        blendMode: "screen",
        label: "#f0a54a",
      }),
      createLayer("group", { id: "Glasshouse", name: "Glasshouse", z: 20 }),
      createLayer("shape", {
        id: "House",
        name: "House",
        z: 10,
        parent: "Glasshouse",
        background: "#e2a650",
      }),
      createLayer("shape", {
        id: "Light",
        name: "Light behind the windows of the house",
        z: 20,
        parent: "Glasshouse",
        clip: true,
        background: "#fff3d8",
        mask: { enabled: true, strokes: [], ops: [] },
        locked: true,
      }),
      createLayer("text", { id: "Title", name: "Title", z: 30, hidden: true, text: "Glasshouse" }),
    ],
  },
  { name: "Launch post", width: 1080, height: 1350, background: "#f4cdb4" },
]);

function Panel({ body, selected }: { readonly body: ReactNode; readonly selected: readonly string[] }) {
  // The function form makes the editor once for each mounted Panel; made in the body, it would be
  // a new one at each render and lose what was changed in it.
  const [editor] = useState(() => {
    const made = createEditor({ initial: design, session: newSession(), notify: () => undefined });
    // Selecting inside the initializer means that the body finds the selection at its first
    // render.
    made.setSel({ boardID: design.activeArtboardID, ids: selected, board: false });
    return made;
  });
  return (
    <EditorContext value={editor}>
      <div style={{ width: "var(--panel)", height: "var(--font-list)" }}>{body}</div>
    </EditorContext>
  );
}
