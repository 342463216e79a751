import { expect, onTestFinished, test, vi } from "vitest";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { createEditor } from "../editor/editor.ts";
import { newSession } from "../editor/session.ts";
import { createRenderLoop } from "./render-loop.ts";
import type { BoardState } from "./types.ts";

test("a page goes on showing its effects while they are worked out for another zoom", async () => {
  const red = { enabled: true, color: "#ff0000", opacity: 1, blend: "normal" } as const;
  const layers = Array.from({ length: 12 }, (_, place) => ({
    ...{ x: 0, y: 0, w: 100, h: 100, background: `#0000${(255 - place).toString(16)}` },
    effects: { colorOverlay: red },
  }));
  const initial = sampleDesign(layers, { width: 100, height: 100 });
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  editor.patch({ view: { x: 0, y: 0, zoom: 1 } });
  const board = () => ({ size: { w: 400, h: 400 }, settledView: editor.state.get().view }) as BoardState;
  const loop = createRenderLoop({ editor, board, dragging: () => false });
  onTestFinished(loop.dispose);
  const base = document.createElement("div");
  loop.attach(initial.artboards[0].id, base, document.createElement("div"));
  const shown = () => {
    const tile = base.querySelector("canvas");
    const pixel = tile && context2D(tile).getImageData(tile.width / 2, tile.height / 2, 1, 1).data;
    return `${tile?.width}: ${pixel?.slice(0, 3).join()}`;
  };
  await expect.poll(shown).toBe("100: 255,0,0");

  // Every look at the clock takes a while, so that the effects can't all be ready at once.
  let now = performance.now();
  const clock = vi.spyOn(performance, "now").mockImplementation(() => (now += 7));
  onTestFinished(() => clock.mockRestore());
  editor.patch({ view: { x: 0, y: 0, zoom: 2 } });
  loop.request();
  const seen = new Set<string>();
  while (!shown().startsWith("200")) {
    seen.add(shown());
    await new Promise(requestAnimationFrame);
  }
  expect([...seen, shown()]).toEqual(["100: 255,0,0", "200: 255,0,0"]);
});

test("a picture that arrives while its page is drawn over several frames is shown in the end", async () => {
  const photo = createCanvas(40, 40);
  context2D(photo).fillStyle = "#ff0000";
  context2D(photo).fillRect(0, 0, 40, 40);
  const assets = { photo: { id: "photo", src: pictures.addCanvas(photo) } };
  const side = 1000;
  const sheets = Array.from({ length: 14 }, () => ({ x: 0, y: 0, w: 20, h: 100, background: "#0000ff" }));
  const initial = sampleDesign(
    [{ kind: "image", assetID: "photo", x: 0, y: 0, w: 100, h: 100, fit: "cover" }, ...sheets],
    { width: side, height: side },
    { assets },
  );
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  editor.patch({ view: { x: 0, y: 0, zoom: 1 } });
  let arrivals = 0;
  const { images } = editor;
  vi.spyOn(images, "arrival").mockImplementation(() => arrivals);
  const get = images.get.bind(images);
  vi.spyOn(images, "get").mockImplementation((source) => (arrivals > 1 ? get(source) : null));
  const board = () => ({ size: { w: side, h: side }, settledView: editor.state.get().view }) as BoardState;
  const loop = createRenderLoop({ editor, board, dragging: () => false });
  onTestFinished(loop.dispose);
  const base = document.createElement("div");
  loop.attach(initial.artboards[0].id, base, document.createElement("div"));
  const colour = () => {
    const tile = [...base.querySelectorAll("canvas")].at(-1);
    return tile && context2D(tile).getImageData(10, 10, 1, 1).data.slice(0, 3).join();
  };
  await expect.poll(colour).toBeTruthy();

  // A few looks at the clock take as long as a frame has.
  let now = performance.now();
  const clock = vi.spyOn(performance, "now").mockImplementation(() => (now += 6));
  onTestFinished(() => clock.mockRestore());
  for (arrivals = 1; arrivals < 3; arrivals++) {
    editor.patch({ imagesTick: arrivals });
    loop.request();
    for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame);
  }
  await expect.poll(colour, { timeout: 5000 }).toBe("255,0,0");
});
