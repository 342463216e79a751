import { cleaning } from "../../base/clean-svg.ts";
import { type LayerList, mostLayers } from "../shared/layer-list.ts";
import { forPaper } from "../shared/printed-size.ts";
import { svgLength } from "../shared/svg-values.ts";
import { type ComputedLook, computedLooks } from "./computed-looks.ts";
import { type GatheredPaths, gatherPaths } from "./gathered-paths.ts";

export interface MountedSvg {
  readonly root: SVGSVGElement;
  /** Drawing units, one a pixel of the page that it becomes */
  readonly width: number;
  readonly height: number;
  /** Pixels an inch of a drawing that tells its size on paper */
  readonly resolution: number;
  /** From the element's own space to that of the drawing */
  matrixOf(element: SVGGraphicsElement): DOMMatrix;
  lookOf(element: Element): ComputedLook;
  /** Null where the browser has all paths */
  readonly gathered: GatheredPaths | null;
  remove(): void;
}

/** What one drawing has given so far */
export interface Reading extends LayerList {
  readonly drawing: MountedSvg;
  pause(beforeLongStep?: boolean): Promise<void> | undefined;
}

/** Longest side that a design may have */
const longestSide = 30_000;

/**
 * The drawing in the page, unseen and apart from it, so that the browser works out its styles, places and letters.
 * Neither its styles reach the studio nor the studio's styles it, and nothing in it may fetch anything.
 */
export async function mountSvg(markup: string, pause: Reading["pause"]): Promise<MountedSvg> {
  const isMap = markup.split("<path", mostLayers + 2).length > mostLayers + 1;
  const gathered = isMap ? await gatherPaths(markup, pause) : null;
  const steps = cleaning(gathered?.markup ?? markup, gathered?.complete);
  // The browser reads all of the markup in one go.
  await pause(isMap);
  let step = steps.next();
  for (; !step.done; step = steps.next()) {
    const rest = pause();
    if (rest) await rest;
  }
  const parsed = step.value;
  if (!(parsed instanceof SVGSVGElement)) throw new Error("That file isn't an SVG drawing.");
  for (const style of parsed.querySelectorAll("style"))
    style.textContent = (style.textContent ?? "")
      .replace(/@import[^;]*;?/gi, "")
      .replace(/url\(\s*["']?(?!#|data:)[^)]*\)/gi, "none");
  const host = document.createElement("div");
  host.style.cssText =
    "all: initial; position: fixed; left: -100000px; top: 0; opacity: 0; pointer-events: none; contain: strict; width: 1px; height: 1px";
  const shadow = host.attachShadow({ mode: "closed" });
  const root = document.adoptNode(parsed);
  const size = giveSize(root);
  // Only inside a page could it hide itself.
  root.style.display = "block";
  shadow.append(root);
  document.body.append(host);
  // Whoever first asks for a place waits until the browser has laid out all of it.
  await pause(isMap);
  if (viewLength.test(gathered?.markup ?? markup)) fixLengths(root, size);
  return {
    root,
    ...size,
    matrixOf: matricesOf(root),
    lookOf: computedLooks(root),
    gathered,
    remove: () => host.remove(),
  };
}

/** Neighbours that aren't moved by themselves share the matrix of their parent's content. */
function matricesOf(root: SVGSVGElement): MountedSvg["matrixOf"] {
  // The root's own matrix already scales its view box to the page's pixels.
  const { x, y } = root.getBoundingClientRect();
  const origin = new DOMMatrix([1, 0, 0, 1, -x, -y]);
  const isMoved = /transform|translate|rotate|scale|offset/;
  const sheets = [...root.querySelectorAll("style")].some((style) => isMoved.test(style.textContent ?? ""));
  const known = new WeakMap<Element, DOMMatrix>();
  return (element) => {
    const parent = element.parentElement;
    const isOwn =
      sheets ||
      !parent ||
      element.localName === "svg" ||
      element.hasAttribute("transform") ||
      isMoved.test(element.getAttribute("style") ?? "");
    const shared = !isOwn && known.get(parent);
    if (shared) return shared;
    const matrix = element.getScreenCTM();
    const found = matrix ? origin.multiply(DOMMatrix.fromMatrix(matrix)) : new DOMMatrix();
    if (!isOwn) known.set(parent, found);
    return found;
  };
}

/** Pixels an inch */
const screenResolution = 96;
/** Units that are finer are no pixels, but parts of a millimetre. */
const finest = 600;
const printed = /(?:mm|cm|in|pt|pc)\s*$/i;

/**
 * The page that the drawing becomes: a unit of the drawing is a pixel of it, and its sides are as the drawing's own. One
 * that tells its size on paper gets that at the resolution of screens, since its units are often millimetres; those of
 * pages for print stay pixels.
 */
function giveSize(root: SVGSVGElement): Pick<MountedSvg, "width" | "height" | "resolution"> {
  const box = (root.getAttribute("viewBox") ?? "")
    .trim()
    .split(/[\s,]+/)
    .map(Number);
  const isBox = box.length === 4 && box.every(Number.isFinite) && box[2]! > 0 && box[3]! > 0;
  const given = [pixels(root.getAttribute("width")), pixels(root.getAttribute("height"))] as const;
  let [width, height] = isBox ? [box[2]!, box[3]!] : [given[0] ?? 1000, given[1] ?? 1000];
  if (!isBox) root.setAttribute("viewBox", `0 0 ${width} ${height}`);
  const ratio = given[0] && given[1] ? given[0] / given[1] : width / height;
  const fit = root.getAttribute("preserveAspectRatio") ?? "";
  if (Math.abs((ratio * height) / width - 1) < 0.01) root.setAttribute("preserveAspectRatio", "none");
  // The box is cut, or stands in a page with room beside it.
  else if (ratio > width / height === /slice/.test(fit)) height = width / ratio;
  else width = height * ratio;
  const onPaper = isBox && given[0] && printed.test(root.getAttribute("width")!) ? given[0] / width : 1;
  const units = screenResolution / onPaper;
  const isMade = units >= forPaper && units <= finest + 1;
  const scale = Math.min(isMade ? 1 : onPaper, longestSide / Math.max(width, height));
  const size = { width: width * scale, height: height * scale };
  root.setAttribute("width", String(size.width));
  root.setAttribute("height", String(size.height));
  return { ...size, resolution: units * scale };
}

const viewLength = /\d(?:rem|v(?:[whib]|min|max))\b/;
const lengthNames = "x y width height cx cy r rx ry x1 y1 x2 y2 stroke-width font-size style".split(" ");

/** Lengths that go by the window or its root mean the drawing, not the studio around it. */
function fixLengths(root: SVGSVGElement, { width, height }: { width: number; height: number }): void {
  const sides: Readonly<Record<string, number>> = {
    ...{ rem: 100 * Number.parseFloat(getComputedStyle(root).fontSize) },
    ...{ vw: width, vi: width, vh: height, vb: height },
    ...{ vmin: Math.min(width, height), vmax: Math.max(width, height) },
  };
  const fixed = (text: string): string =>
    text.replace(
      /([\d.]+)(rem|v(?:[whib]|min|max))\b/g,
      (_, number, unit) => `${(Number(number) * sides[unit]!) / 100}px`,
    );
  for (const element of root.querySelectorAll("*"))
    for (const name of lengthNames) {
      const text = element.getAttribute(name);
      if (text && viewLength.test(text)) element.setAttribute(name, fixed(text));
    }
}

/** The element's own move, about its own origin */
export function turnOf(element: SVGGraphicsElement | SVGClipPathElement | SVGGradientElement): DOMMatrix {
  const { baseVal } = "gradientTransform" in element ? element.gradientTransform : element.transform;
  const matrix = baseVal.numberOfItems ? baseVal.consolidate()?.matrix : null;
  if (!matrix) return new DOMMatrix();
  const [x = 0, y = 0] = getComputedStyle(element).transformOrigin.split(" ").map(Number.parseFloat);
  return new DOMMatrix().translate(x, y).multiply(DOMMatrix.fromMatrix(matrix)).translate(-x, -y);
}

/** Null for shares of a window, and where nothing is said */
function pixels(text: string | null): number | null {
  const length = svgLength(text, 0);
  return length > 0 ? length : null;
}

/** The element that "url(#id)" alone names */
export function referredBy(root: SVGSVGElement, text: string): Element | null {
  const id = /^url\(["']?#([^"')]+)["']?\)$/.exec(text)?.[1];
  return id ? root.querySelector(`#${CSS.escape(id)}`) : null;
}
