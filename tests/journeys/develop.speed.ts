import { readFileSync, writeFileSync } from "node:fs";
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
async function fillLibrary(studio: Studio): Promise<string> {
  const photo = await makePhoto(studio);
  const second = photo.replace("photo.jpg", "second.jpg");
  // Another file: equal ones are decoded once.
  writeFileSync(second, Buffer.concat([readFileSync(photo), Buffer.alloc(1)]));
  await openDarkroom(studio);
  await studio.drop([photo, second], [800, 500]);
  for (const name of ["photo.jpg", "second.jpg"]) await studio.page.getByText(name).first().waitFor();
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
  return photo;
}

async function openDarkroom(studio: Studio): Promise<void> {
  await studio.key("Control+K");
  await studio.type("Darkroom");
  await studio.page.getByText("import, cull and develop photos").waitFor();
  await studio.key("Enter");
  await studio.page.getByRole("dialog", { name: "Darkroom" }).waitFor();
}

interface Session {
  /** Milliseconds from a move of the slider until the photo shows another colour */
  readonly follows: readonly number[];
  /** Milliseconds from the click on the next photo until it is there as its small picture, and until it is sharp */
  readonly seen: number;
  readonly sharp: number;
  /** Milliseconds that the browser takes to read such a file and do nothing else */
  readonly decoded: number;
}

let tried: Promise<Session> | null = null;

const develop = () =>
  (tried ??= (async () => {
    const studio = await openStudio();
    try {
      const photo = await fillLibrary(studio);
      await studio.press(studio.page.getByText("photo.jpg").first());
      await studio.key("d");
      await studio.page.locator(".develop-stage[aria-busy=false]").waitFor();
      await studio.page.waitForTimeout(3000);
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
      await studio.evaluate(() => {
        const stage = document.querySelector(".develop-stage")!;
        const times: Partial<Record<"seen" | "sharp", number>> = {};
        Object.assign(globalThis, { next: times });
        const name = () => stage.querySelector("canvas")!.ariaLabel;
        const before = name();
        document.addEventListener(
          "click",
          () => {
            const start = performance.now();
            const look = () => {
              if (name() !== before) times.seen ??= performance.now() - start;
              if (times.seen && stage.ariaBusy === "false") times.sharp = performance.now() - start;
              else requestAnimationFrame(look);
            };
            requestAnimationFrame(look);
          },
          { capture: true, once: true },
        );
      });
      await studio.press(studio.page.locator(".filmstrip button:not([aria-current=true])").first());
      await studio.page.waitForFunction(() => "sharp" in (globalThis as unknown as { next: object }).next);
      const next = await studio.evaluate(
        () => (globalThis as unknown as { next: { seen: number; sharp: number } }).next,
      );
      const file = [...readFileSync(photo)];
      const decoded = await studio.evaluate(async (bytes) => {
        const blob = new Blob([new Uint8Array(bytes)], { type: "image/jpeg" });
        const start = performance.now();
        await createImageBitmap(blob);
        return performance.now() - start;
      }, file);
      return { follows, ...next, decoded };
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
      return share(follows, 0.9);
    },
  },
  { name: "Develop: the next photo shows", limit: 50, measure: async () => (await develop()).seen },
  {
    name: "Develop: the next photo is sharp, beside reading its file alone",
    limit: async () => 2 * (await develop()).decoded,
    measure: async () => (await develop()).sharp,
  },
] satisfies readonly Figure[];
