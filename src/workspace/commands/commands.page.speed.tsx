import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { paintBucket } from "./fill/paint-bucket.ts";
import { menuCommands } from "./keys/key-commands.ts";
import type { PaletteCommand } from "./menu-item.ts";
import { CommandPalette } from "./palette/command-palette.tsx";
import { fillPixels } from "./pixels/pixel-commands.ts";
import { square, testWorkspace } from "./test-workspace.ts";
import "../../kit/tokens.css";

const place = document.body.appendChild(document.createElement("div"));

const commands = Array.from(
  { length: 400 },
  (_, index): PaletteCommand => ({
    id: `command ${index}`,
    label: `${["Arrange", "Bring", "Convert", "Distribute"][index % 4]} the layers ${index}`,
    group: "Object › Arrange",
    shortcut: "⇧⌘S",
    run: () => undefined,
  }),
);

/** The time of the slowest command that changes only records */
async function slowestCommand(): Promise<number> {
  const { workspace, editor, select } = testWorkspace(
    Array.from({ length: 200 }, (_, index) =>
      square(`layer ${index}`, { x: (index * 7) % 90, y: (index * 13) % 90, z: index }),
    ),
  );
  const { doc } = editor.history;
  const ids = doc.artboards[0]!.layers.map(({ id }) => id);
  const paths =
    /^menu:(?:Object\/(?:Arrange|Align|Distribute|Flip|Lock)|Layer\/(?:Group|Lock|Duplicate|Delete))/;
  const times: [number, string][] = [];
  for (const { command, ids: names } of menuCommands(workspace)) {
    if (!paths.test(names[0]!)) continue;
    const time = await medianTime(() => {
      editor.history.reset(doc);
      select(...ids);
      void command.run(workspace);
    }, 3);
    times.push([time, names[0]!]);
  }
  times.sort(([a], [b]) => b - a);
  return times[0]![0];
}

/** A pixel layer of 16 megapixels with a line across it */
function largeLayer() {
  const canvas = createCanvas(4000, 4000);
  const context = context2D(canvas);
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, 4000, 4000);
  context.fillStyle = "#000000";
  context.fillRect(1990, 0, 20, 4000);
  const desk = testWorkspace();
  const page = { id: "page", name: "Page", x: 0, y: 0, width: 4000, height: 4000, background: "#ffffff" };
  const layer = createLayer("image", {
    ...{ id: "sky", x: 0, y: 0, w: 100, h: 100 },
    paint: true,
    fit: "fill",
    src: pictures.addCanvas(canvas),
  });
  const [first, ...others] = desk.editor.history.doc.artboards;
  desk.editor.history.reset({
    ...desk.editor.history.doc,
    artboards: [{ ...first!, ...page, layers: [layer] }, ...others],
  });
  desk.select("sky");
  desk.editor.setOption("fill", "#ff0000");
  return desk;
}

/** Until the colour can be drawn; its file is written later. */
async function timeOfFill(fill: (desk: ReturnType<typeof largeLayer>) => Promise<void>): Promise<number> {
  const desk = largeLayer();
  const { doc } = desk.editor.history;
  await renderArtboard(doc, doc.artboards[0]!, desk.editor.images, { scale: 0.1 });
  return medianTime(() => fill(desk), 3);
}

export default [
  {
    name: "Palette, from the key to the list of 400 commands",
    limit: 16,
    measure: () =>
      medianTime(() => {
        const root = createRoot(place);
        flushSync(() => root.render(<CommandPalette commands={commands} onClose={() => undefined} />));
        void place.offsetHeight;
        root.unmount();
      }, 11),
  },
  { name: "The slowest command on 200 layers", limit: 50, measure: slowestCommand },
  {
    name: "Filling a layer of 16 megapixels",
    limit: 150,
    measure: () => timeOfFill(({ workspace }) => fillPixels(workspace, "fill")),
  },
  {
    name: "The paint bucket on 16 megapixels",
    limit: 150,
    measure: () =>
      timeOfFill(({ workspace, editor }) =>
        paintBucket(workspace, editor.history.doc.artboards[0]!, { x: 100, y: 100 }, "#ff0000"),
      ),
  },
] satisfies Figure[];
