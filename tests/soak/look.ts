import type { Design } from "../../src/design/records/index.ts";
import type { Studio } from "../hand/studio.ts";

/** Something on the page that can be used now, with a place where it can be pressed */
export interface Control {
  readonly role: string;
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
}

/** What of the region can be pressed or filled in: shown, enabled, and under nothing else. */
export const controlsIn = (studio: Studio, region: string): Promise<Control[]> =>
  studio.evaluate((selector) => {
    const kinds =
      "button, input, select, textarea, a[href], [role=slider], [role=treeitem], [role=option], [role=menuitem], [role=menuitemcheckbox], [role=menuitemradio], [contenteditable=true]";
    const regions = [...document.querySelectorAll(selector)];
    return regions
      .flatMap((region) => [...region.querySelectorAll<HTMLElement>(kinds)])
      .flatMap((element) => {
        if (element.matches(":disabled, [aria-disabled=true]")) return [];
        const box = element.getBoundingClientRect();
        const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
        const top = document.elementFromPoint(x, y);
        if (!top || !(element.contains(top) || top.contains(element))) return [];
        const label = element.getAttribute("aria-label") ?? element.closest("label")?.textContent;
        const name = (label || element.textContent || element.title).trim().slice(0, 60);
        const type = element.getAttribute("type");
        const role =
          element.getAttribute("role") ??
          (element.tagName === "INPUT" ? `input ${type}` : element.tagName.toLowerCase());
        return [{ role, name, x, y, width: box.width }];
      });
  }, region);

/** The open design as the editor holds it */
export interface Moment {
  /** Of the tab */
  readonly id: number;
  readonly past: number;
  readonly future: number;
  /** The document's text as a number; what the studio changes by itself is left out */
  readonly print: number;
}

/** Reads the editor through the page's component tree, since the studio has no door for tests. */
export const lookAtDesign = (studio: Studio): Promise<Moment | null> =>
  studio.evaluate(() => {
    const root = document.querySelector(".vemble-editor") as unknown as Record<string, Fiber> | null;
    interface Fiber {
      readonly return: Fiber | null;
      readonly memoizedProps?: { readonly value?: { readonly editor?: unknown } };
    }
    if (!root) return null;
    let fiber: Fiber | null = root[Object.keys(root).find((key) => key.startsWith("__reactFiber"))!];
    while (fiber && !fiber.memoizedProps?.value?.editor) fiber = fiber.return;
    const editor = fiber!.memoizedProps!.value!.editor as {
      history: { doc: Design; store: { past: unknown[]; future: unknown[] } };
    };
    const { doc, store } = editor.history;
    const page = globalThis as {
      soakTabs?: { readonly ids: WeakMap<object, number>; count: number };
      soakTexts?: Map<number, string>;
      soakEditors?: WeakRef<object>[];
    };
    page.soakEditors ??= [];
    if (page.soakEditors.at(-1)?.deref() !== editor) page.soakEditors.push(new WeakRef(editor));
    // Weak, or the steps of closed tabs would weigh on the memory.
    page.soakTabs ??= { ids: new WeakMap(), count: 0 };
    if (!page.soakTabs.ids.has(store)) page.soakTabs.ids.set(store, page.soakTabs.count++);
    // The design repeats the fields of whichever artboard is selected: no step of its own.
    const fields = Object.entries(doc).filter(([name]) => !(name in doc.artboards[0]!));
    const text = JSON.stringify({ ...Object.fromEntries(fields), activeArtboardID: null });
    let print = 0;
    for (let index = 0; index < text.length; index++)
      print = (Math.imul(print, 31) + text.charCodeAt(index)) | 0;
    page.soakTexts ??= new Map();
    page.soakTexts.set(print, text);
    return {
      id: page.soakTabs.ids.get(store)!,
      past: store.past.length,
      future: store.future.length,
      print,
    };
  });

/** They show each rounded pixel of a picture sixteen times as strong. */
export const leaveOutlines = (studio: Studio): Promise<void> =>
  studio.evaluate(() => {
    const { soakEditors } = globalThis as { soakEditors?: WeakRef<object>[] };
    const editor = soakEditors?.at(-1)?.deref() as { setOption(name: string, value: boolean): void };
    editor.setOption("outlines", false);
  });

/** The record of the design that was looked at last, to see it again */
export const openDesign = (studio: Studio): Promise<string> =>
  studio.evaluate(() => {
    const { soakEditors } = globalThis as { soakEditors?: WeakRef<object>[] };
    const editor = soakEditors?.at(-1)?.deref() as { history: { doc: object } };
    return JSON.stringify(editor.history.doc);
  });

/** Where two designs that were looked at differ */
export const difference = (studio: Studio, prints: readonly [number, number]): Promise<string> =>
  studio.evaluate(([old, now]) => {
    const texts = (globalThis as { soakTexts?: Map<number, string> }).soakTexts!;
    const [a, b] = [texts.get(old)!, texts.get(now)!];
    let at = 0;
    while (a[at] === b[at]) at++;
    const around = (text: string) => text.slice(Math.max(0, at - 90), at + 60);
    return `${around(a)} ≠ ${around(b)}`;
  }, prints);

/** The largest pieces of the page's tree that are out of the page and still held by something */
export async function leftovers(studio: Studio): Promise<string[]> {
  const devtools = await studio.page.context().newCDPSession(studio.page);
  await devtools.send("DOM.enable");
  const { detachedNodes } = await devtools.send("DOM.getDetachedDomNodes");
  await devtools.detach();
  return detachedNodes
    .toSorted((a, b) => b.retainedNodeIds.length - a.retainedNodeIds.length)
    .map(({ treeNode, retainedNodeIds }) => {
      const { nodeName, attributes = [] } = treeNode;
      return `${retainedNodeIds.length} in ${nodeName.toLowerCase()} ${attributes.join(" ").slice(0, 80)}`;
    });
}

export interface Weight {
  /** Bytes after a collection */
  readonly heap: number;
  /** Of the page's tree, and what is out of it and still held */
  readonly nodes: number;
  readonly listeners: number;
  /** Designs that were looked at and are in memory, with their undo steps and drawn pictures */
  readonly designs: number;
}

export async function weigh(studio: Studio): Promise<Weight> {
  const devtools = await studio.page.context().newCDPSession(studio.page);
  await devtools.send("Performance.enable");
  await studio.evaluate(() => (globalThis as { soakTexts?: Map<number, string> }).soakTexts?.clear());
  // What a first collection frees may hold more, such as canvases behind weak references.
  for (let round = 0; round < 3; round++) {
    await devtools.send("HeapProfiler.collectGarbage");
    await studio.page.waitForTimeout(200);
  }
  const { metrics } = await devtools.send("Performance.getMetrics");
  const of = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? 0;
  await devtools.detach();
  const designs = await studio.evaluate(() => {
    const { soakEditors = [] } = globalThis as { soakEditors?: WeakRef<object>[] };
    return new Set(soakEditors.flatMap((editor) => editor.deref() ?? [])).size;
  });
  return { heap: of("JSHeapUsedSize"), nodes: of("Nodes"), listeners: of("JSEventListeners"), designs };
}

/** Milliseconds without a frame, also on a busy machine, after which the window is taken for frozen */
const patience = 5000;

/**
 * Watches whether the window hangs; the call that comes back gives the milliseconds of its longest frame since the last
 * one, where that was too long. While this process stood still as well, the machine was at fault.
 */
export async function watchForHanging(studio: Studio): Promise<() => Promise<number>> {
  await studio.evaluate(() => {
    const page = globalThis as { soakFrame?: number };
    page.soakFrame = 0;
    let last = performance.now();
    const frame = (now: number) => {
      page.soakFrame = Math.max(page.soakFrame!, now - last);
      last = now;
      requestAnimationFrame(frame);
    };
    requestAnimationFrame(frame);
  });
  let [last, stood] = [performance.now(), 0];
  setInterval(() => {
    stood = Math.max(stood, performance.now() - last);
    last = performance.now();
  }, 500).unref();
  return async () => {
    const longest = await studio.evaluate(() => {
      const page = globalThis as { soakFrame?: number };
      const longest = page.soakFrame!;
      page.soakFrame = 0;
      return longest;
    });
    const isOurs = stood > patience / 2;
    stood = 0;
    return longest > patience && !isOurs ? longest : 0;
  };
}
