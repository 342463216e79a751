import { hexWithAlpha, rgbToHex } from "../../base/colour.ts";
import { degrees } from "../../base/maths.ts";
import type { Gradient, Point, Rect } from "../../design/records/index.ts";
import { acrossStripes, matrixFromDom } from "../shared/affine.ts";
import { turnOf } from "./mounted-svg.ts";

export type Paint =
  | { readonly kind: "none" }
  | { readonly kind: "colour"; readonly colour: string }
  | { readonly kind: "gradient"; readonly gradient: Gradient; readonly middle: string }
  /** Patterns, and gradients that no record of ours can tell */
  | { readonly kind: "other" };

const none: Paint = { kind: "none" };
const other: Paint = { kind: "other" };

/** "#rrggbb", or with two more digits what shines through; empty for no colour */
export function colourOf(text: string, opacity = 1): string {
  const [, channels] = /^rgba?\(([^)]+)\)/.exec(text.trim()) ?? [];
  if (!channels) return /^#[0-9a-f]{6}$/i.test(text) ? hexWithAlpha(text.toLowerCase(), opacity) : "";
  const [r, g, b, alpha = 1] = channels
    .split(/[\s,/]+/)
    .filter(Boolean)
    .map((part) => (part.endsWith("%") ? Number.parseFloat(part) / 100 : Number(part)));
  return hexWithAlpha(rgbToHex(r!, g!, b!), alpha * opacity);
}

/** What a computed fill or stroke paints; places are fractions of `box`, which lies in drawing units. */
export function readPaint(
  root: SVGSVGElement,
  element: SVGGraphicsElement,
  text: string,
  opacity: number,
  matrix: DOMMatrix,
  boxOf: () => Rect,
): Paint {
  const [, id, fallback = ""] = /^url\(["']?#([^"')]+)["']?\)\s*(.*)$/.exec(text) ?? [];
  if (!id) {
    const colour = text === "none" ? "" : colourOf(text, opacity);
    return colour ? { kind: "colour", colour } : none;
  }
  const target = root.querySelector(`#${CSS.escape(id)}`);
  const isGradient = /gradient$/i.test(target?.localName ?? "");
  if (target && !isGradient) return other;
  const gradient = target && readGradient(root, target, element, opacity, matrix, boxOf);
  return gradient ?? (fallback ? readPaint(root, element, fallback, opacity, matrix, boxOf) : none);
}

/** Shares of lengths are shares of the innermost drawing that the element stands in. */
function viewOf(element: SVGGraphicsElement, root: SVGSVGElement): { width: number; height: number } {
  const frame = element.viewportElement as SVGSVGElement | null;
  if (!frame || frame === root) return root.viewBox.baseVal;
  if (frame.hasAttribute("viewBox")) return frame.viewBox.baseVal;
  return { width: frame.width.baseVal.value, height: frame.height.baseVal.value };
}

/** Null where it has no box to lie in */
function readGradient(
  root: SVGSVGElement,
  first: Element,
  element: SVGGraphicsElement,
  opacity: number,
  matrix: DOMMatrix,
  boxOf: () => Rect,
): Paint | null {
  const chain = [first];
  for (let next: Element | null = first; chain.length < 6; ) {
    const href: string | null = next.getAttribute("href") ?? next.getAttribute("xlink:href");
    next = href?.startsWith("#") ? root.querySelector(`#${CSS.escape(href.slice(1))}`) : null;
    if (!next || !/gradient$/i.test(next.localName) || chain.includes(next)) break;
    chain.push(next);
  }
  const attribute = (name: string) => chain.find((one) => one.hasAttribute(name))?.getAttribute(name) ?? null;
  if ((attribute("spreadMethod") ?? "pad") !== "pad") return other;
  const stopElements =
    chain.map((one) => [...one.querySelectorAll<SVGStopElement>("stop")]).find(({ length }) => length) ?? [];
  let highest = 0;
  const stops = stopElements.map((stop) => {
    const style = getComputedStyle(stop);
    // None may lie before the one that precedes it.
    highest = Math.max(highest, Math.min(1, stop.offset.baseVal));
    return {
      offset: highest,
      color: colourOf(style.stopColor, Number(style.stopOpacity) * opacity) || "#000000",
    };
  });
  if (!stops.length) return none;
  if (stops.length === 1) return { kind: "colour", colour: stops[0]!.color };

  const inBox = attribute("gradientUnits") !== "userSpaceOnUse";
  const own = element.getBBox();
  if (inBox && !(own.width > 0 && own.height > 0)) return null;
  const units = inBox ? new DOMMatrix([own.width, 0, 0, own.height, own.x, own.y]) : new DOMMatrix();
  const carrier = chain.find((one) => one.hasAttribute("gradientTransform")) as
    | SVGGradientElement
    | undefined;
  const full = matrix.multiply(units).multiply(carrier && turnOf(carrier));
  const view = viewOf(element, root);
  const length = (name: string, usual: string, side: number): number => {
    const text = attribute(name) ?? usual;
    const value = Number.parseFloat(text) || 0;
    return text.trim().endsWith("%") ? (value / 100) * (inBox ? 1 : side) : value;
  };
  const place = (x: number, y: number): Point => full.transformPoint(new DOMPoint(x, y));
  const box = boxOf();
  const share = ({ x, y }: Point): Point => ({
    x: box.w ? (x - box.x) / box.w : 0.5,
    y: box.h ? (y - box.y) / box.h : 0.5,
  });
  const middle = stops[Math.floor(stops.length / 2)]!.color;

  if (first.localName.toLowerCase() === "lineargradient") {
    const start = [length("x1", "0%", view.width), length("y1", "0%", view.height)] as const;
    const end = [length("x2", "100%", view.width), length("y2", "0%", view.height)] as const;
    const from = place(...start);
    const way = acrossStripes(matrixFromDom(full), end[0] - start[0], end[1] - start[1]);
    const to = { x: from.x + way.x, y: from.y + way.y };
    const angle = degrees(Math.atan2(way.y, way.x)) + 90;
    return {
      kind: "gradient",
      middle,
      gradient: { type: "linear", angle, stops, from: share(from), to: share(to) },
    };
  }
  const [cx, cy] = [length("cx", "50%", view.width), length("cy", "50%", view.height)];
  const r = length("r", "50%", Math.hypot(view.width, view.height) / Math.SQRT2);
  const inner = attribute("fr") ? length("fr", "", Math.hypot(view.width, view.height) / Math.SQRT2) : 0;
  const aside = attribute("fx") ? length("fx", "", view.width) - cx : 0;
  const down = attribute("fy") ? length("fy", "", view.height) - cy : 0;
  const apart = Math.hypot(aside, down);
  if (!(r > 0)) return { kind: "colour", colour: stops.at(-1)!.color };
  if (inner > 0 && (apart > 0 || inner >= r)) return other;
  // A focus beyond the rim counts as on it.
  const near = Math.min(1, (0.999 * r) / (apart || 1));
  const rings = stops.map((stop) => ({ ...stop, offset: (inner + stop.offset * (r - inner)) / r }));
  const [centre, to, across] = [place(cx, cy), place(cx + r, cy), place(cx, cy + r)];
  const gradient: Gradient = {
    type: "radial",
    angle: 0,
    stops: rings,
    from: share(centre),
    to: share(to),
    ...(!isRound(centre, to, across) && { across: share(across) }),
    ...(apart > 0.001 * r && { focus: share(place(cx + near * aside, cy + near * down)) }),
  };
  return { kind: "gradient", middle, gradient };
}

/** Whether both radii are as long as each other and stand upright on each other */
function isRound(centre: Point, to: Point, across: Point): boolean {
  const [a, b] = [to.x - centre.x, to.y - centre.y];
  const [c, d] = [across.x - centre.x, across.y - centre.y];
  const [wide, high] = [Math.hypot(a, b), Math.hypot(c, d)];
  const most = Math.max(wide, high);
  return Math.abs(wide - high) < 0.002 * most && Math.abs(a * c + b * d) < 0.002 * most * most;
}
