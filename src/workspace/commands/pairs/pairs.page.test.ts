import { expect, test } from "vitest";
import { artboardRect, pointInRect, worldToScreen } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { testWorkspace } from "../test-workspace.ts";
import { type Act, acts } from "./acts.ts";
import { difference, lookOf, pagePicture, transformed } from "./compare.ts";
import { kinds, pairAssets, pairLayers, situations } from "./kinds.ts";

/** Of 255 in a cell: an edge that lies half a pixel beside where it was stays below it. */
const tolerance = 40;

function openDesk(layers: Artboard["layers"]) {
  const desk = testWorkspace([...layers]);
  const { doc } = desk.editor.history;
  const shown: Artboard = {
    ...doc.artboards[1]!,
    ...{ id: "shown", name: "Shown", x: 1000, width: 120, height: 100, background: "#f3ead8" },
    layers: [
      createLayer("shape", {
        id: "in it",
        x: 10,
        y: 20,
        w: 40,
        h: 60,
        shape: "heart",
        background: "#b3261e",
      }),
    ],
  };
  // Not in the board's corner: what mixes up pixels of the page and of the board would pass there. Nor does blending show
  // on white.
  const [page, other] = doc.artboards;
  const artboards = [{ ...page!, x: 70, y: 450, background: "#8fd0a0" }, other, shown];
  desk.editor.history.reset({ ...doc, assets: pairAssets(), artboards } as Design);
  desk.editor.patch({ stage: { x: 0, y: 0, w: 800, h: 600, mounted: true } });
  return desk;
}

async function pairFails(layers: Artboard["layers"], act: Act): Promise<string | null> {
  const { editor, workspace, select, session } = openDesk(layers);
  const { images, state, history } = editor;
  select("it");
  const first = state.get();
  const before =
    act.keeps === "page"
      ? await pagePicture(first.doc, first.doc.artboards[0]!, images)
      : await lookOf(first.doc, first.doc.artboards[0]!, ["it"], images);
  await act.run(workspace);
  const { doc, sel } = state.get();
  const board = doc.artboards.find(({ id }) => id === sel.boardID)!;
  const expected = act.as ? transformed(before, act.as) : before;
  const after =
    act.keeps === "page"
      ? await pagePicture(doc, board, images, 200 / board.width)
      : await lookOf(doc, board, sel.ids, images);
  const away = difference(expected, after);
  while (session.past.length) history.undo();
  const last = state.get();
  const { x, y, w, h } = artboardRect(first.doc.artboards[0]!);
  const inSight = pointInRect(last.stage, worldToScreen(last.view, { x: x + w / 2, y: y + h / 2 }));
  const back = last.doc === first.doc && last.sel.ids.join() === "it" && inSight && !last.smartEdit;
  if (away > tolerance) return `looks different by ${Math.round(away)}`;
  return back ? null : "isn't undone";
}

/** Of all pairs, every act takes other ones: all of them take minutes. `npm run soak -- pairs` */
const share = import.meta.env.VITE_PAIRS === "all" ? 1 : 4;

Object.entries(acts).forEach(([name, act], turn) => {
  test(name, async () => {
    const failed: string[] = [];
    for (const [place, kind] of Object.keys(kinds).entries())
      for (const [row, situation] of Object.keys(situations).entries()) {
        if (act.except?.some((one) => one === kind || one === situation) || (turn + place + row) % share)
          continue;
        const layers = pairLayers(kind, situation);
        const fault = layers && (await pairFails(layers, act).catch((error) => String(error)));
        if (fault) failed.push(`${kind} ${situation}: ${fault}`);
      }
    expect(failed, failed.join("\n")).toEqual([]);
  });
});
