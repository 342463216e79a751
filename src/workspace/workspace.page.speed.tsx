import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { newSession } from "../canvas/editor/session.ts";
import { updateArtboard } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { updateLayers } from "../design/operations/layers.ts";
import type { Design } from "../design/records/index.ts";
import { sampleCover } from "./sample-cover.ts";
import { SampleWorkspace } from "./sample-workspace.tsx";
import "../kit/tokens.css";

const place = document.createElement("div");
place.style.cssText = "width: 1280px; height: 800px";
document.body.append(place);

const cover = sampleCover();
const large = updateArtboard(cover, cover.activeArtboardID, (board) => ({
  ...board,
  layers: [
    ...board.layers,
    ...Array.from({ length: 200 }, (_, index) =>
      createLayer(index % 4 ? "shape" : "text", {
        x: (index * 7) % 90,
        y: (index * 13) % 90,
        w: 8,
        h: 4,
        z: 1000 + index,
        background: "#c56b3c",
        text: `Words ${index}`,
        fontSize: 40,
      }),
    ),
  ],
}));

/** 400 steps of one layer */
function longHistory(): readonly Design[] {
  const steps = [cover];
  for (let step = 1; step < 400; step += 1)
    steps.push(updateLayers(steps.at(-1)!, cover.activeArtboardID, ["Moon"], { x: step / 10 }));
  return steps;
}

/** With the layout: the hand can press something then. */
function open(session = newSession()) {
  const root = createRoot(place);
  flushSync(() => root.render(<SampleWorkspace initial={large} host={{ session }} />));
  void place.offsetHeight;
  return root;
}

const press = (name: string) => {
  const button = [...place.querySelectorAll<HTMLElement>("button")].find(
    (one) => one.ariaLabel === name || one.textContent === name,
  );
  flushSync(() => button!.click());
  void place.offsetHeight;
};

export default [
  {
    name: "Opening a tab with 200 layers",
    limit: 200,
    measure: () => medianTime(() => open().unmount()),
  },
  {
    name: "Changing the tool",
    limit: 16,
    async measure() {
      const root = open();
      let pen = false;
      const time = await medianTime(() => {
        pen = !pen;
        press(pen ? "Pen" : "Select");
      }, 21);
      root.unmount();
      return time;
    },
  },
  {
    name: "Opening a history of 400 steps",
    limit: 50,
    async measure() {
      const root = open({ ...newSession(), past: longHistory() });
      const time = await medianTime(() => {
        press("Adjustments");
        press("History");
      });
      root.unmount();
      return time;
    },
  },
] satisfies Figure[];
