/*
 * Measures how long `makePostPictures` takes for ten artboards against the bare work of drawing
 * and encoding the same pages. Both run alternately over one design and one image cache, so that a
 * slow spell of the machine falls on both. The figure's limit comes from the bare time, not from a
 * fixed number of milliseconds.
 */
import type { Figure } from "../../tests/bench/figure.ts";
import { clearAway } from "../../tests/bench/longest-task.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import { ImageCache } from "../render/image-cache.ts";
import { encodePicture } from "../store/encode-picture.ts";
import { makePostPictures, type Post } from "./post.ts";

const images = new ImageCache();
const colours = ["#12303a", "#efa98f", "#fff3d8", "#c9764f", "#1f6d63"];
const design = designFromArtboards(
  Array.from({ length: 10 }, (_, page) => ({
    ...{ name: `Page ${page}`, width: 1080, height: 1350, background: colours[page % 5] },
    layers: Array.from({ length: 40 }, (_, index) =>
      createLayer("shape", {
        ...{ shape: "ellipse", background: colours[(page + index) % 5], opacity: 0.7 },
        ...{ x: (index * 37) % 80, y: (index * 53) % 80, w: 30, h: 24, rotation: index * 9 },
      }),
    ),
  })),
);
const post: Post = {
  design,
  title: "Ten",
  boardIDs: design.artboards.map(({ id }) => id),
  draft: { caption: "", postType: "general", format: "post", tags: [] },
};

/** What nobody can save: each page is drawn here, and encoded on whichever core is free. */
const drawAndEncode = async () => {
  // Holds promises, not blobs: the next page is drawn while earlier ones are still being encoded,
  // as in `makePostPictures`.
  const files: Promise<Blob>[] = [];
  for (const board of design.artboards)
    files.push(
      encodePicture(await renderArtboard(design, board, images), { type: "image/jpeg", quality: 0.92 }),
    );
  await Promise.all(files);
};

const rounds = 9;

/** In turns, each without the pictures of the one before: to clear those away takes as long as a few pages. */
async function inTurns(): Promise<{ posting: number; bare: number }> {
  const works = [() => makePostPictures(post, images), drawAndEncode];
  const times: number[][] = [[], []];
  // Runs ten rounds, of which round 0 isn't counted, so nine times remain for each work.
  for (let round = 0; round <= rounds; round++)
    for (const [place, work] of works.entries()) {
      await clearAway();
      const start = performance.now();
      await work();
      // The first one starts the encoders.
      if (round) times[place].push(performance.now() - start);
    }
  // The median: `9 >> 1` is 4, the fifth of nine sorted times, which a single slow round hardly
  // moves.
  const [posting, bare] = times.map((all) => all.sort((a, b) => a - b)[rounds >> 1]);
  return { posting, bare };
}

/**
 * Holds the promise, not its result, so `limit` and `measure` share one run whichever is asked
 * first.
 */
let measured: ReturnType<typeof inTurns> | undefined;

const figures: readonly Figure[] = [
  {
    name: "Service: ten artboards ready to post",
    // If the bare work takes 500 ms, posting may take 600.
    limit: async () => 1.2 * (await (measured ??= inTurns())).bare,
    measure: async () => (await (measured ??= inTurns())).posting,
  },
];
export default figures;
