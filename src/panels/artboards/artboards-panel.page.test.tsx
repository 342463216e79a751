import { expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { ArtboardsPanel } from "./artboards-panel.tsx";

test("the small picture of a slide follows the art that runs across it from another one, and its number", async () => {
  const sea = createLayer("shape", { id: "sea", x: 0, y: 0, w: 200, h: 100, background: "#0000ff" });
  const page = { name: "Slide", width: 400, height: 400, background: "#ffffff" };
  const doc = designFromArtboards([{ ...page, layers: [sea] }, page], { seamless: true });
  const { editor } = showInEditor(<ArtboardsPanel />, doc);
  const second = () => document.querySelectorAll<HTMLImageElement>(".vm3-board-thumb img")[1]?.src;
  const changed = async (from: string | undefined) => {
    await expect.poll(second, { timeout: 5000 }).not.toBe(from);
    return second();
  };
  const blue = await changed(undefined);
  editor.commit(updateLayers(editor.history.doc, doc.activeArtboardID, ["sea"], { background: "#ff0000" }));
  const red = await changed(blue);
  const { carousel } = editor.history.doc;
  editor.commit({ ...editor.history.doc, carousel: { ...carousel, pageNumbers: true } });
  await changed(red);
});

test("an artboard that is chosen on the board comes into view in the list", async () => {
  const page = { name: "Page", width: 400, height: 400, background: "#ffffff", layers: [] };
  const { editor } = showInEditor(
    <div id="list" style={{ height: 300, overflow: "auto" }}>
      <ArtboardsPanel />
    </div>,
    designFromArtboards(Array.from({ length: 9 }, () => page)),
  );
  const seen = (place: number) => {
    const row = document.querySelectorAll("#list li")[place].getBoundingClientRect();
    const list = document.getElementById("list")!.getBoundingClientRect();
    return row.top >= list.top && row.bottom <= list.bottom;
  };
  for (const place of [8, 0]) {
    editor.setSel({ boardID: editor.history.doc.artboards[place].id, ids: [], board: true });
    await expect.poll(() => seen(place)).toBe(true);
  }
});
