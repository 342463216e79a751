import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { createEditor } from "../editor/editor.ts";
import { newSession } from "../editor/session.ts";
import { createBoard } from "./board.ts";
import { pictureMapping } from "./drawn-picture.ts";

test("a picture in perspective is retouched where the brush is", () => {
  const src = pictures.addCanvas(createCanvas(40, 40));
  const quad = [
    [0, 0],
    [50, 0],
    [50, 100],
    [0, 50],
  ].map(([x, y]) => ({ x: x!, y: y! }));
  const photo = createLayer("image", { x: 0, y: 0, w: 100, h: 100, src, fit: "fill", quad, flipX: true });
  const initial = designFromArtboards([
    { name: "Page", width: 200, height: 200, background: "#ffffff", layers: [photo] },
  ]);
  const board = createBoard(createEditor({ initial, session: newSession(), notify: () => {} }), []);
  const [artboard] = initial.artboards;
  const { toPicture, toWorld } = pictureMapping(board, artboard, artboard.layers[0]!)!;
  const corner = { x: artboard.x + 100, y: artboard.y + 200 };
  expect(toPicture(corner)).toEqual({ x: expect.closeTo(1), y: expect.closeTo(1) });
  expect(toWorld({ x: 1, y: 1 })).toEqual({ x: expect.closeTo(corner.x), y: expect.closeTo(corner.y) });
});
