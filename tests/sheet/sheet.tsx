/*
 * Shows the samples of one sheet on the page, chosen by `name` in the address and narrowed by
 * `only`. They run one after the other in the order of their list, and `data-ready` is set when
 * the last is through. One that throws keeps its figure, with the error in the caption, and the
 * others still follow.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import "../../src/kit/tokens.css";
import "./sheet.css";
import type { Sample } from "./sample.ts";

const sheets = import.meta.glob<{ default: readonly Sample[] }>("../../src/**/*.sheet.{ts,tsx}");
const wanted = new URLSearchParams(location.search).get("name") ?? "";
const only = new URLSearchParams(location.search).get("only");
const host = document.getElementById("sheet")!;

for (const [path, load] of Object.entries(sheets)) {
  // `../../src/kit/dial.sheet.tsx` gives `dial`, which must equal `name`.
  if (path.replace(/^.*\//, "").replace(/\.sheet\.tsx?$/, "") !== wanted) continue;
  for (const sample of (await load()).default) {
    if (!only || sample.name.includes(only)) await show(sample);
  }
}
document.body.dataset.ready = "true";

async function show(sample: Sample): Promise<void> {
  const figure = document.createElement("figure");
  const caption = document.createElement("figcaption");
  caption.textContent = sample.name;
  figure.append(caption);
  host.append(figure);
  try {
    if (sample.draw) {
      const canvas = document.createElement("canvas");
      canvas.width = sample.width ?? 200;
      canvas.height = sample.height ?? 200;
      figure.append(canvas);
      await sample.draw(canvas);
    }
    if (sample.render) {
      const place = document.createElement("div");
      figure.append(place);
      // Flushed at once, so the content stands in the page before `ready` is set.
      flushSync(() => createRoot(place).render(sample.render!()));
    }
  } catch (error) {
    caption.textContent += `: ${error}`;
    console.error(sample.name, error);
  }
}
