import { beforeEach, expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { brushPresets } from "../../design/brushes/brush-presets.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerKind, LayerPatch } from "../../design/records/index.ts";
import { Inspector } from "./inspector.tsx";

beforeEach(() => localStorage.clear());

/** These set what the next press of a button does, or how the panel behaves. */
const ownSettings =
  /^Cut-outs|: (Keep proportions|Align to|Safe area|Print guides|Snap to|(Red|Green|Blue)$)/;

const controls = [
  "input[type=range]",
  "input[inputmode=decimal]",
  "input[type=checkbox]",
  ".vm3-hex",
  "select",
  ".vm3-segmented button:not(.active)",
].join();

const pause = () => new Promise((resolve) => setTimeout(resolve, 12));

function enter(field: HTMLInputElement | HTMLSelectElement, value: string, event: string): void {
  field.focus();
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), "value")!.set!.call(field, value);
  field.dispatchEvent(new Event(event, { bubbles: true }));
  field.blur();
}

function use(control: HTMLElement): void {
  if (control instanceof HTMLSelectElement) {
    const other = [...control.options].find((option) => !option.selected && option.value !== "custom")!;
    enter(control, other.value, "change");
  } else if (!(control instanceof HTMLInputElement) || control.type === "checkbox") control.click();
  else if (control.type === "range") {
    const [value, max, step] = [control.value, control.max, control.step || 1].map(Number) as [
      number,
      number,
      number,
    ];
    enter(control, String(value + step <= max ? value + step : value - step), "input");
  } else if (control.className.includes("vm3-hex")) enter(control, "#13579b", "input");
  else enter(control, String(Number(control.value) + 7), "input");
}

function nameOf(control: HTMLElement): string {
  const section = control.closest(".vm3-section")!.querySelector("b")!.textContent;
  return `${section}: ${control.ariaLabel ?? control.closest("label")?.textContent ?? control.textContent}`;
}

const path = {
  contours: [
    {
      closed: true,
      nodes: [
        { x: 0, y: 0 },
        { x: 100, y: 0 },
        { x: 50, y: 100 },
      ],
    },
  ],
};

test.each<[LayerKind | "artboard", LayerPatch]>([
  ["artboard", {}],
  ["text", { text: "Title", dropCap: { lines: 2 }, columns: 2, textStroke: { color: "#000000", width: 2 } }],
  ["shape", { shape: "star", background: "#224466", borderWidth: 4 }],
  ["vector", { path, fill: "#224466", stroke: "#000000" }],
  [
    "brush",
    {
      points: [
        { x: 0, y: 0 },
        { x: 90, y: 90 },
      ],
    },
  ],
  ["brush", { points: [{ x: 0, y: 0 }], brush: brushPresets[2] }],
  ["image", { crop: { x: 50, y: 50, zoom: 2 } }],
  ["group", {}],
  ["adjust", { adjustments: { look: "noir" } }],
])(
  "every control of a selected %s changes the design, in one step that can be undone",
  async (kind, fields) => {
    const layers =
      kind === "artboard" ? [] : [createLayer(kind, { id: "it", x: 10, y: 10, w: 30, h: 30, ...fields })];
    const inside = createLayer("shape", { id: "inside", parent: "it", x: 10, y: 10, w: 30, h: 30 });
    const doc = designFromArtboards([
      {
        name: "Page",
        width: 1000,
        height: 800,
        background: "#ffffff",
        layers: kind === "group" ? [...layers, inside] : layers,
      },
    ]);
    const { editor } = showInEditor(<Inspector />, doc);
    const { history } = editor;
    editor.setSel({ boardID: doc.activeArtboardID, ids: kind === "artboard" ? [] : ["it"], board: false });
    await pause();
    for (const head of document.querySelectorAll<HTMLElement>(".vm3-section:not(.open) header > button"))
      head.click();
    await pause();

    const start = history.doc;
    const find = () =>
      [...document.querySelectorAll<HTMLElement>(controls)].filter(
        (control) => !control.matches(":disabled") && !ownSettings.test(nameOf(control)),
      );
    const count = find().length;
    const silent: string[] = [];
    for (let place = 0; place < count; place += 1) {
      const control = find()[place];
      const name = nameOf(control);
      use(control);
      await pause();
      if (history.store.past.length !== 1) silent.push(`${name}: ${history.store.past.length} steps`);
      while (history.canUndo) history.undo();
      expect(history.doc).toBe(start);
      await pause();
    }
    expect(silent).toEqual([]);
    expect(count).toBeGreaterThan(4);
  },
);
