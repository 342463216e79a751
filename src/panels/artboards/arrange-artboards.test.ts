import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { arrangeArtboards } from "./arrange-artboards.tsx";

const page = { width: 100, height: 100, background: "#fff" };
const six = designFromArtboards(
  Array.from({ length: 6 }, (_, index) => ({ ...page, name: String(index + 1) })),
);
const moved = { ...six, artboards: six.artboards.map((board) => ({ ...board, x: board.x + 50 })) };

test("a touching feed runs from the bottom right to the top left and becomes one picture", () => {
  const { artboards, carousel } = arrangeArtboards(moved, "feed", 3, 0);
  expect(artboards.map(({ x, y }) => [x - 50, y])).toEqual([
    [200, 100],
    [100, 100],
    [0, 100],
    [200, 0],
    [100, 0],
    [0, 0],
  ]);
  expect(carousel).toMatchObject({ enabled: true, continuity: true });
  expect(arrangeArtboards(moved, "row", 3, 120).carousel).toBe(moved.carousel);
  // The second artboard holds what a smart object on the first one shows.
  const [holder, contents, ...others] = moved.artboards;
  const logo = createLayer("image", { smart: { boardID: contents!.id }, fit: "fill" });
  const pages = [{ ...holder!, layers: [logo] }, { ...contents!, transparent: true }, ...others];
  const feed = arrangeArtboards({ ...moved, artboards: pages }, "feed", 3, 0).artboards;
  expect(feed.map(({ x, y }) => [x - 50, y])).toEqual([
    [200, 100],
    [0, 320],
    [100, 100],
    [0, 100],
    [200, 0],
    [100, 0],
  ]);
});
