import { degrees } from "../../base/maths.ts";
import { readPathData } from "../../design/path-data.ts";
import type { Contour, Point } from "../../design/records/index.ts";
import type { ComputedLook } from "./computed-looks.ts";
import { referredBy } from "./mounted-svg.ts";
import { shapePath } from "./svg-shapes.ts";
import { givePaints } from "./used-copies.ts";

const namespace = "http://www.w3.org/2000/svg";

/** A line with more of them comes as a picture. */
const mostMarkers = 200;

export const hasMarkers = (look: ComputedLook): boolean =>
  [look.markerStart, look.markerMid, look.markerEnd].some((mark) => mark && mark !== "none");

interface Stand extends Point {
  /** Degrees */
  readonly angle: number;
}

/**
 * Puts the markers of a line beside it as parts of their own, and gives all of them in the order in which they are
 * painted. They are to fade and blend as one, as the line did. Null where only the browser can draw them.
 */
export function spreadMarkers(
  root: SVGSVGElement,
  line: SVGGraphicsElement,
  look: ComputedLook,
): readonly SVGGraphicsElement[] | null {
  const order = look.paintOrder === "normal" ? "" : look.paintOrder;
  if ((look.clipPath || "none") !== "none" || /stroke markers|fill markers/.test(order)) return null;
  const data = /^(?:path|line|polyline|polygon)$/.test(line.localName) && shapePath(line);
  const stands = data ? standsOf(data, look.markerMid !== "none") : [];
  if (!stands || stands.length > mostMarkers) return null;
  const markers: SVGGraphicsElement[] = [];
  for (const [place, stand] of stands.entries()) {
    const isStart = place === 0;
    const isEnd = place === stands.length - 1;
    const texts = [
      isStart && look.markerStart,
      !isStart && !isEnd && look.markerMid,
      isEnd && look.markerEnd,
    ];
    for (const text of texts) {
      const marker = referredBy(root, text || "");
      if (!(marker instanceof SVGMarkerElement)) continue;
      const copy = standing(marker, line, look, stand, isStart && text === look.markerStart);
      if (!copy) return null;
      if (copy !== "nothing") markers.push(copy);
    }
  }
  for (const [name, plain] of Object.entries(alone)) line.style.setProperty(name, plain);
  const isBelow = order.startsWith("markers");
  if (isBelow) line.before(...markers);
  else line.after(...markers);
  return isBelow ? [...markers, line] : [line, ...markers];
}

const alone = { marker: "none", opacity: "1", "mix-blend-mode": "normal" };

const lines = "path, line, polyline, polygon";

/** Whether its own lines have markers. The browser leaves out those that would come back to it. */
const holdsOthers = (marker: SVGMarkerElement): boolean =>
  [...marker.querySelectorAll(lines)].some((line) => {
    const { markerStart, markerMid, markerEnd } = getComputedStyle(line);
    return [markerStart, markerMid, markerEnd].some(
      (text) => text !== "none" && !text.includes(`#${marker.id}"`),
    );
  });

/** What a marker's parts take over from it, wherever they stand */
const inherited =
  "fill fill-opacity fill-rule stroke stroke-opacity stroke-width stroke-dasharray stroke-dashoffset stroke-linecap stroke-linejoin stroke-miterlimit clip-rule color visibility font-family font-size font-weight font-style".split(
    " ",
  );

function standing(
  marker: SVGMarkerElement,
  line: SVGGraphicsElement,
  look: ComputedLook,
  { x, y, angle }: Stand,
  isStart: boolean,
): SVGGraphicsElement | "nothing" | null {
  const style = getComputedStyle(marker);
  const isEffect =
    Number(style.opacity) < 1 ||
    [style.filter, style.mask, style.clipPath].some((each) => each && !/^none\b/.test(each));
  const [width, height] = [marker.markerWidth.baseVal.value, marker.markerHeight.baseVal.value];
  const view = marker.viewBox.baseVal;
  const fit = marker.getAttribute("preserveAspectRatio");
  if (isEffect || fit || holdsOthers(marker)) return null;
  const isScaled = marker.markerUnits.baseVal !== SVGMarkerElement.SVG_MARKERUNITS_USERSPACEONUSE;
  const scale = isScaled ? Number.parseFloat(look.strokeWidth) : 1;
  const hasView = marker.hasAttribute("viewBox");
  if (!(width > 0 && height > 0 && scale > 0) || (hasView && !(view.width > 0 && view.height > 0)))
    return "nothing";
  const shrink = hasView ? Math.min(width / view.width, height / view.height) : 1;
  const [left, top] = hasView
    ? [
        (width - view.width * shrink) / 2 - view.x * shrink,
        (height - view.height * shrink) / 2 - view.y * shrink,
      ]
    : [0, 0];
  const frame = document.createElementNS(namespace, "svg");
  const sides = {
    x: -(marker.refX.baseVal.value * shrink + left),
    y: -(marker.refY.baseVal.value * shrink + top),
    width,
    height,
  };
  for (const [name, value] of Object.entries(sides)) frame.setAttribute(name, String(value));
  if (hasView) frame.setAttribute("viewBox", marker.getAttribute("viewBox")!);
  frame.style.overflow = style.overflow;
  frame.append(...[...marker.childNodes].map((node) => node.cloneNode(true)));
  for (const part of frame.querySelectorAll("*")) {
    if (part.id) part.setAttribute("data-name", part.id);
    part.removeAttribute("id");
    if (part.matches(lines)) (part as SVGElement).style.setProperty("marker", "none");
  }
  const group = document.createElementNS(namespace, "g");
  for (const name of inherited) group.style.setProperty(name, style.getPropertyValue(name));
  const orient = marker.getAttribute("orient") ?? "0";
  const isAuto = orient.startsWith("auto");
  const turn = isAuto
    ? angle + (isStart && orient === "auto-start-reverse" ? 180 : 0)
    : marker.orientAngle.baseVal.value;
  const { a, b, c, d, e, f } = moveOf(line);
  const own = `matrix(${a} ${b} ${c} ${d} ${e} ${f})`;
  group.setAttribute("transform", `${own} translate(${x} ${y}) rotate(${turn}) scale(${scale})`);
  group.append(frame);
  return givePaints(group, look) ? group : null;
}

/** From the line's own space to that of its neighbours */
function moveOf(line: SVGGraphicsElement): DOMMatrix {
  const around = (line.parentElement as unknown as SVGGraphicsElement).getScreenCTM();
  const own = line.getScreenCTM();
  return around && own
    ? DOMMatrix.fromMatrix(around).inverse().multiply(DOMMatrix.fromMatrix(own))
    : new DOMMatrix();
}

/** Where a line begins, turns and ends, and where it goes there; null where that can't be told */
function standsOf(data: string, isEach: boolean): readonly Stand[] | null {
  const { contours } = readPathData(data);
  if (contours.length !== data.match(/m/gi)?.length || (isEach && /a/i.test(data))) return null;
  return contours.flatMap((contour) => {
    const stands = contour.nodes.map((node, place) => ({
      x: node.x,
      y: node.y,
      angle: angleAt(contour, place),
    }));
    return contour.closed ? [...stands, stands[0]!] : stands;
  });
}

function angleAt({ nodes, closed }: Contour, place: number): number {
  const node = nodes[place]!;
  const before = nodes[place - 1] ?? (closed ? nodes.at(-1) : undefined);
  const after = nodes[place + 1] ?? (closed ? nodes[0] : undefined);
  const coming = before && wayOf([before, before.out, node.in, node], true);
  const going = after && wayOf([node, node.out, after.in, after], false);
  if (coming === undefined || going === undefined) return coming ?? going ?? 0;
  const half = (going - coming) / 2;
  return coming + (Math.abs(half) > 90 ? half - 180 * Math.sign(half) : half);
}

/** The direction of a piece at its end or its start, in degrees; handles may lie on their nodes. */
function wayOf(points: readonly (Point | null | undefined)[], atEnd: boolean): number | undefined {
  const known = points.filter((point) => !!point);
  const row = atEnd ? known.reverse() : known;
  const [from] = row;
  const to = row.find((point) => Math.hypot(point.x - from!.x, point.y - from!.y) > 1e-6);
  if (!to) return undefined;
  const [x, y] = atEnd ? [from!.x - to.x, from!.y - to.y] : [to.x - from!.x, to.y - from!.y];
  return degrees(Math.atan2(y, x));
}
