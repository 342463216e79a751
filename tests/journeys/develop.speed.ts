import { copyFileSync } from "node:fs";
import type { PhotoEdits } from "../../src/photo/edits/photo-edits.ts";
import type { Figure } from "../bench/figure.ts";
import { share } from "../hand/frames.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

const edits: PhotoEdits = {
  adjustments: {
    contrast: 110,
    locals: [
      { id: "sky", kind: "linear", adj: { exposure: -25 }, from: { x: 0.5, y: 0.1 }, to: { x: 0.5, y: 0.5 } },
      {
        id: "face",
        kind: "radial",
        adj: { exposure: 20 },
        centre: { x: 0.5, y: 0.6 },
        radius: { x: 0.2, y: 0.2 },
      },
      {
        id: "paint",
        kind: "brush",
        adj: { exposure: 20 },
        strokes: Array.from({ length: 40 }, (_, stroke) => ({
          size: 0.08,
          points: Array.from({ length: 200 }, (_, i) => ({ x: i / 200, y: (stroke + 0.5) / 40 })),
        })),
      },
    ],
  },
};

/** Two photos of 24 megapixels in the library, each with three masks */
async function fillLibrary(studio: Studio): Promise<void> {
  const photo = await makePhoto(studio);
  const second = photo.replace("photo.jpg", "second.jpg");
  copyFileSync(photo, second);
  await openDarkroom(studio);
  await studio.drop([photo, second], [800, 500]);
  await studio.page.getByText("Imported 2 photos.").waitFor();
  await studio.evaluate(async (next) => {
    const request = indexedDB.open("vemble-photo-library");
    await new Promise((resolve) => request.addEventListener("success", resolve));
    const work = request.result.transaction("photos", "readwrite");
    const photos = work.objectStore("photos");
    photos.openCursor().onsuccess = ({ target }) => {
      const cursor = (target as IDBRequest<IDBCursorWithValue | null>).result;
      cursor?.update({ ...cursor.value, edits: next });
      cursor?.continue();
    };
    await new Promise((resolve) => work.addEventListener("complete", resolve));
    request.result.close();
  }, edits);
  await studio.press("Close the library");
  await openDarkroom(studio);
}

async function openDarkroom(studio: Studio): Promise<void> {
  await studio.key("Control+K");
  await studio.type("Darkroom");
  await studio.key("Enter");
  await studio.page.getByRole("dialog", { name: "Darkroom" }).waitFor();
}

interface Session {
  /** Milliseconds from a move of the slider until the photo shows another colour */
  readonly follows: readonly number[];
  /** Milliseconds from the click on the next photo until something of it shows, and until it is sharp */
  readonly seen: number;
  readonly sharp: number;
}

let tried: Promise<Session> | null = null;

const develop = () =>
  (tried ??= (async () => {
    const studio = await openStudio();
    try {
      await fillLibrary(studio);
      await studio.press(studio.page.getByText("photo.jpg").first());
      await studio.key("d");
      await studio.page.waitForTimeout(5000);
      await studio.evaluate(() => {
        const times: number[] = [];
        Object.assign(globalThis, { times });
        const canvas = document.querySelector<HTMLCanvasElement>(".develop-stage canvas")!;
        const copy = new OffscreenCanvas(8, 8).getContext("2d", { willReadFrequently: true })!;
        const colours = () => {
          copy.drawImage(canvas, 0, 0, 8, 8);
          return copy.getImageData(0, 0, 8, 8).data.join();
        };
        let [start, shown] = [0, colours()];
        document.addEventListener("input", () => (start ||= performance.now()), true);
        const look = () => {
          requestAnimationFrame(look);
          if (!start) return;
          const now = colours();
          if (now === shown) return;
          times.push(performance.now() - start);
          [start, shown] = [0, now];
        };
        look();
      });
      const slider = studio.find("Exposure", "slider").first();
      const [from, to] = [await studio.point(slider, [0.5, 0.5]), await studio.point(slider, [0.8, 0.5])];
      await studio.drag([from, to, from], { steps: 40 });
      const follows = await studio.evaluate(() => (globalThis as unknown as { times: number[] }).times);
      return { follows, seen: 0, sharp: 0 };
    } finally {
      await studio.close();
    }
  })());

export default [
  {
    name: "Develop: 24 megapixels with three masks follow a slider, 90 % of moves",
    limit: 50,
    measure: async () => {
      const { follows } = await develop();
      console.log(follows.length, follows.map(Math.round).join(" "));
      return share(follows, 0.9);
    },
  },
] satisfies readonly Figure[];
