/*
 * Plays a list of steps against the running studio: pointer, keys, scripts, menu items, profiles
 * and pictures. The player takes one step at a time and awaits its input before going on. Steps
 * that name an element are first turned into points from its box and then sent like any other drag
 * or stroke. A step that throws loses its remaining members, but the next one still runs.
 */
import { mkdir, readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { errorText } from "../base/error-text.ts";
import { innerChannels } from "../bridge/channels.ts";
import { findMenuItem } from "../bridge/menu-tree.ts";
import { createInput, type Modifiers, type Point } from "./page-input.ts";
import type { Studio } from "./start.ts";

interface MouseStep {
  readonly type: string;
  readonly x?: number;
  readonly y?: number;
  /** An expression that gives [x, y] */
  readonly at?: string;
  readonly modifiers?: Modifiers;
  readonly wait?: number;
}

/** What one step may hold; its members act in the order in which they stand here. */
interface Step {
  readonly wait?: number;
  readonly js?: string;
  /**
   * The label under which the value of `js` is logged; without `js` it has no effect.
   */
  readonly log?: string;
  readonly mouse?: MouseStep | readonly MouseStep[];
  readonly key?: string;
  /**
   * Held during `key`, drags and strokes. A mouse step brings its own; `wheel` and `click` go
   * without.
   */
  readonly modifiers?: Modifiers;
  /** x, y, dy, dx, times */
  readonly wheel?: readonly [number, number, number, number?, number?];
  readonly dragSel?: {
    readonly selector: string;
    readonly dx: number;
    readonly dy: number;
    readonly steps?: number;
  };
  readonly drag?: { readonly from: Point; readonly to: Point; readonly steps?: number };
  readonly menu?: readonly string[];
  readonly strokeRel?: { readonly selector?: string; readonly points: readonly Point[] };
  readonly stroke?: readonly Point[];
  /**
   * `start` begins the recording; any other value ends it and names the file it is saved to.
   */
  readonly profile?: string;
  readonly zoom?: number;
  readonly gpucrash?: boolean;
  readonly click?: Point;
  readonly shot?: string;
}

/**
 * In the coordinates of the viewport, which are also those of the pointer events, so no scroll
 * offset has to be added.
 */
type Box = readonly [left: number, top: number, width: number, height: number];

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const standard: readonly Step[] = [{ wait: 1500 }, { shot: "home" }];

/** Plays the steps of a file against the page and saves pictures into the folder; a failing step stops nothing. */
export async function takePictures(
  studio: Studio,
  folder: string,
  stepsFile: string | undefined,
): Promise<void> {
  await mkdir(folder, { recursive: true });
  // A file that can't be read or parsed rejects the whole run; only what fails within a step is
  // caught below.
  const steps = stepsFile ? (JSON.parse(await readFile(stepsFile, "utf8")) as readonly Step[]) : standard;
  const play = createPlayer(studio, folder);
  for (const step of steps) {
    await play(step).catch((error) => console.log(`[shot] step failed: ${errorText(error, "no reason")}`));
  }
}

function createPlayer({ window, menu, runMenuItem }: Studio, folder: string) {
  const { page } = window;
  const input = createInput(page.send);
  // The gesture allows what the browser permits only after an act of the user, promises are waited
  // for, and objects come back as copies instead of ids.
  const evaluate = (expression: string) =>
    page.evaluate(expression, { userGesture: true, awaitPromise: true, returnByValue: true });
  // Undefined when nothing matches the selector.
  const boxOf = async (selector: string) =>
    (await evaluate(
      `(() => { const box = document.querySelector(${JSON.stringify(selector)})?.getBoundingClientRect();
        return box && [box.left, box.top, box.width, box.height]; })()`,
    )) as Box | undefined;

  async function capture(): Promise<Buffer> {
    const { data } = (await page.send("Page.captureScreenshot", { format: "png" })) as { data: string };
    return Buffer.from(data, "base64");
  }

  async function profile(name: string): Promise<void> {
    if (name === "start") {
      await page.send("Profiler.enable");
      // In microseconds, so about five samples each millisecond. The interval has to be set before
      // the recording starts.
      await page.send("Profiler.setSamplingInterval", { interval: 200 });
      await page.send("Profiler.start");
      return;
    }
    const { profile: samples } = (await page.send("Profiler.stop")) as { profile: unknown };
    await writeFile(join(folder, name), JSON.stringify(samples));
    console.log(`[shot] profile ${name}`);
  }

  return async function play(step: Step): Promise<void> {
    const { modifiers } = step;
    // Variables, because `dragSel` and `strokeRel` put their computed points here, in place of any
    // given in the step.
    let { drag, stroke } = step;
    if (step.wait) await pause(step.wait);
    if (step.js) {
      const value = await evaluate(step.js);
      if (step.log) console.log(`[shot] ${step.log}: ${JSON.stringify(value)}`);
    }
    for (const mouse of step.mouse ? [step.mouse].flat() : []) {
      // An `at` expression wins over `x` and `y`. It is evaluated just before its own event, so it
      // sees what the earlier ones changed.
      const [x, y] = mouse.at ? ((await evaluate(mouse.at)) as Point) : [mouse.x ?? 0, mouse.y ?? 0];
      await input.mouse(mouse.type, [x, y], mouse.modifiers);
      if (mouse.wait) await pause(mouse.wait);
    }
    if (step.key) await input.key(step.key, modifiers);
    if (step.wheel) {
      // The step gives dy before dx, while `input.wheel` takes dx first.
      const [x, y, dy, dx = 0, times = 1] = step.wheel;
      for (let turn = 0; turn < times; turn++) {
        await input.wheel([x, y], dx, dy);
        await pause(30);
      }
    }
    if (step.dragSel) {
      const { selector, dx, dy, steps = 14 } = step.dragSel;
      const box = await boxOf(selector);
      if (box) {
        const from: Point = [box[0] + box[2] / 2, box[1] + box[3] / 2];
        drag = { from, to: [from[0] + dx, from[1] + dy], steps };
      } else {
        console.log(`[shot] dragSel: no element ${selector}`);
      }
    }
    if (drag) {
      const { from, to, steps = 12 } = drag;
      const along = (share: number): Point => [
        from[0] + (to[0] - from[0]) * share,
        from[1] + (to[1] - from[1]) * share,
      ];
      // The start is not among the moves and the last one is exactly `to`: four steps give the
      // shares 0.25, 0.5, 0.75 and 1.
      const moves = Array.from({ length: steps }, (_, index) => along((index + 1) / steps));
      await input.stroke([from, ...moves], 16, modifiers);
    }
    if (step.menu) {
      const item = findMenuItem(menu.tree, step.menu);
      // An item that is found but has no id can't be run and is reported like a missing one.
      if (item?.id) runMenuItem(item.id);
      else console.log(`[shot] menu not found: ${step.menu.join(" › ")}`);
    }
    if (step.strokeRel) {
      const { selector = ".vm3-board", points } = step.strokeRel;
      const box = await boxOf(selector);
      // Ends the step, so even its `shot` is left out, whereas a missing `dragSel` element is only
      // logged.
      if (!box) throw new Error(`no element ${selector}`);
      // Points are shares of the box: with left 100, top 50, width 400 and height 200, the point
      // 0.5, 0.25 becomes 300, 100.
      stroke = points.map(([x, y]): Point => [box[0] + x * box[2], box[1] + y * box[3]]);
    }
    if (stroke) await input.stroke(stroke, 12, modifiers);
    if (step.profile) await profile(step.profile);
    if (step.zoom) page.emit(innerChannels.onScale, step.zoom);
    if (step.gpucrash) await window.devtools.send("Browser.crashGpuProcess");
    // A stroke of one point moves there, presses and releases; with no further points the wait is
    // never used.
    if (step.click) await input.stroke([step.click], 0);
    if (step.shot) {
      // The first picture after a change may still show the old state.
      await pause(150);
      await capture();
      await pause(250);
      await writeFile(join(folder, `${step.shot}.png`), await capture());
      console.log(`[shot] saved ${step.shot}`);
    }
  };
}
