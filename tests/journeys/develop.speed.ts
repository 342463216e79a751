/*
 * Measures developing on two large photos with three masks each: how soon the picture follows the
 * exposure slider, and how soon the next photo is there, first small and then in full. One session
 * does the work and closes its studio; the figures just read numbers from its result. Masks are
 * written straight into the database, and painting is timed by hooks that are placed in the page.
 */
import { readFileSync, writeFileSync } from "node:fs";
import type { PhotoEdits } from "../../src/photo/edits/photo-edits.ts";
import type { Figure } from "../bench/figure.ts";
import { share } from "../hand/frames.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/**
 * The brush is the heavy part: 40 strokes of 200 points make 8000. The strokes are rows across the
 * photo, 1/40 = 0.025 apart from y = 0.0125 to 0.9875.
 */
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
  // Another file: equal ones are decoded once.
  writeFileSync(second, Buffer.concat([readFileSync(photo), Buffer.alloc(1)]));
  await openDarkroom(studio);
  await studio.drop([photo, second], [800, 500]);
  // Both photos must be in the library before the database is changed, or one would stay without
  // masks.
  for (const name of ["photo.jpg", "second.jpg"]) await studio.page.getByText(name).first().waitFor();
  await studio.evaluate(async (next) => {
    const request = indexedDB.open("vemble-photo-library");
    await new Promise((resolve) => request.addEventListener("success", resolve));
    const work = request.result.transaction("photos", "readwrite");
    const photos = work.objectStore("photos");
    // Each continue calls this handler again with the next record. After the last one the cursor
    // is null, and both optional calls do nothing.
    photos.openCursor().onsuccess = ({ target }) => {
      const cursor = (target as IDBRequest<IDBCursorWithValue | null>).result;
      cursor?.update({ ...cursor.value, edits: next });
      cursor?.continue();
    };
    // No await stands between opening the transaction's cursor and this listener, so the event
    // can't be missed. Closing waits for it, so the edits are stored by then.
    await new Promise((resolve) => work.addEventListener("complete", resolve));
    request.result.close();
  }, edits);
  // The running library has not seen these writes, so it is closed and opened again.
  await studio.press("Close the library");
  await openDarkroom(studio);
}

async function openDarkroom(studio: Studio): Promise<void> {
  await studio.key("Control+K");
  await studio.type("Darkroom");
  // Enter takes the entry that is offered, so its description has to be shown first.
  await studio.page.getByText("import, cull and develop photos").waitFor();
  await studio.key("Enter");
  await studio.page.getByRole("dialog", { name: "Darkroom" }).waitFor();
}

interface Session {
  /** Milliseconds from each move of the slider until the photo shows it */
  readonly follows: readonly number[];
  /** Milliseconds from the click on the next photo until its small picture is there, and until it is developed in full */
  readonly seen: number;
  readonly sharp: number;
}

/** Moves of the slider, one by one: each counts until the photo is painted for the last time before it rests. */
async function moveSlider(studio: Studio, moves: number): Promise<number[]> {
  await studio.evaluate(() => {
    const canvas = document.querySelector<HTMLCanvasElement>(".develop-stage canvas")!;
    const context = canvas.getContext("2d")!;
    const draw = context.drawImage;
    const { port1, port2 } = new MessageChannel();
    // Lies on the global object because the later calls into the page are functions of their own
    // and can't see these variables.
    const move = { start: 0, shown: 0 };
    Object.assign(globalThis, { move });
    // Listens in the capture phase, so the clock starts before handlers further down draw. Setting
    // shown to 0 forgets the paint of the move before.
    document.addEventListener(
      "input",
      () => Object.assign(move, { start: performance.now(), shown: 0 }),
      true,
    );
    // It arrives when the frame with the picture has been handed over.
    port1.onmessage = () => Object.assign(move, { shown: performance.now() });
    // Replaces the method on this one context and passes each call on to the real one. Several
    // paints after a move overwrite shown in turn, so the last one counts.
    context.drawImage = (...all: unknown[]) => {
      Reflect.apply(draw, context, all);
      port2.postMessage(0);
    };
  });
  const slider = studio.find("Exposure", "slider").first();
  const [from, to] = [await studio.point(slider, [0.5, 0.5]), await studio.point(slider, [0.8, 0.5])];
  const { mouse } = studio.page;
  await mouse.move(...from);
  await mouse.down();
  // Pressing may itself set the slider and paint; that is over before the first move is timed.
  await studio.page.waitForTimeout(500);
  const times: number[] = [];
  for (let move = 1; move <= moves; move++) {
    // The way from 50 % to 80 % of the slider is cut into equal parts: with 20 moves each is 1.5 %
    // of its width, and the last ends exactly at the target.
    await mouse.move(from[0] + ((to[0] - from[0]) * move) / moves, from[1]);
    await studio.page.waitForTimeout(300);
    times.push(
      await studio.evaluate(() => {
        const { start, shown } = (globalThis as unknown as { move: { start: number; shown: number } }).move;
        // A move without any paint counts as endless, so it worsens the figure where leaving it
        // out would flatter it.
        return shown ? shown - start : Number.POSITIVE_INFINITY;
      }),
    );
  }
  await mouse.up();
  return times;
}

const isDeveloped = ".develop-stage[aria-busy=false]";

let tried: Promise<Session> | null = null;

/**
 * The first figure to ask starts the session and the others wait for the same promise. If it
 * fails, they fail with it, but the studio is closed either way.
 */
const develop = () =>
  (tried ??= (async () => {
    const studio = await openStudio();
    try {
      await fillLibrary(studio);
      await studio.press(studio.page.getByText("photo.jpg").first());
      await studio.key("d");
      await studio.page.locator(isDeveloped).waitFor();
      await studio.page.waitForTimeout(2000);
      const follows = await moveSlider(studio, 20);
      await studio.page.locator(isDeveloped).waitFor();
      await studio.page.waitForTimeout(1000);
      // With two photos in the library this is the other one.
      const next = studio.page.locator(".filmstrip button:not([aria-current=true])").first();
      const [seen, sharp] = await next.evaluate(async (button, developed) => {
        const name = () => document.querySelector(".develop-stage canvas")!.ariaLabel;
        const before = name();
        const start = performance.now();
        const until = async (done: () => unknown) => {
          while (!done()) await new Promise(requestAnimationFrame);
          return performance.now() - start;
        };
        (button as HTMLElement).click();
        // The order is needed: until the name changes, the old photo still counts as developed and
        // would end the second wait at once. Both times run from the click, so sharp includes
        // seen.
        return [await until(() => name() !== before), await until(() => document.querySelector(developed))];
      }, isDeveloped);
      return { follows, seen, sharp };
    } finally {
      await studio.close();
    }
  })());

export default [
  {
    name: "Develop: 24 megapixels with three masks follow a slider, 90 % of moves",
    limit: 50,
    measure: async () => share((await develop()).follows, 0.9),
  },
  { name: "Develop: the next photo shows", limit: 50, measure: async () => (await develop()).seen },
  { name: "Develop: the next photo is sharp", limit: 500, measure: async () => (await develop()).sharp },
] satisfies readonly Figure[];
