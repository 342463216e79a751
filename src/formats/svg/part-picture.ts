import { unionBounds } from "../../design/geometry.ts";
import type { LayerPatch, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { matrixFromDom, matrixScale } from "../shared/affine.ts";
import { addPicture } from "../shared/layer-list.ts";
import type { ComputedLook } from "./computed-looks.ts";
import { type MountedSvg, type Reading, referredBy } from "./mounted-svg.ts";

const namespace = "http://www.w3.org/2000/svg";

/** The element alone, as the browser draws it, with all that it refers to. `look`: what the layer does for it */
export async function takeAsPicture(
  reading: Reading,
  element: SVGGraphicsElement,
  look: LayerPatch,
  group: string | null,
): Promise<void> {
  const { drawing, warnings } = reading;
  const area = paintedArea(drawing, element);
  const x = Math.max(0, Math.floor(area.x));
  const y = Math.max(0, Math.floor(area.y));
  const w = Math.min(drawing.width, Math.ceil(area.x + area.w)) - x;
  const h = Math.min(drawing.height, Math.ceil(area.y + area.h)) - y;
  if (!(w > 0 && h > 0)) return;
  if (element.localName !== "image")
    warnings.add("Some parts use effects that layers don't have: they came as pictures of themselves.");
  const source = await pictures.add(
    new Blob([alone(drawing, element, { x, y, w, h })], { type: "image/svg+xml" }),
  );
  const [width, height] = [Math.round(w), Math.round(h)];
  const taken = { source, name: element.id || "Picture", width, height, type: "svg" } as const;
  addPicture(reading, taken, { x, y, w, h }, look, group);
}

/** Where the element may leave colour, in drawing units: effects of its parts reach beyond their shapes. */
function paintedArea(drawing: MountedSvg, element: SVGGraphicsElement): Rect {
  const reaching = element.querySelectorAll<SVGGraphicsElement>(
    "[filter], [marker-start], [marker-mid], [marker-end], [style*='filter'], [style*='marker']",
  );
  const areas = [element, ...reaching].map((part) => {
    const look = drawing.lookOf(part);
    const box = part.getBBox();
    const region = filterRegion(drawing, look, box);
    if (region) return onPage(drawing, part, region);
    const shape = onPage(drawing, part, box);
    if (part.localName === "image") return shape;
    const scale = matrixScale(matrixFromDom(drawing.matrixOf(part)));
    const stroke = Number.parseFloat(look.strokeWidth) || 0;
    const room = Math.max(
      4 * stroke * scale,
      markerReach(drawing, look, stroke) * scale,
      0.25 * Math.max(shape.w, shape.h),
    );
    return { x: shape.x - room, y: shape.y - room, w: shape.w + 2 * room, h: shape.h + 2 * room };
  });
  return unionBounds(areas)!;
}

function onPage(drawing: MountedSvg, element: SVGGraphicsElement, { x, y, width, height }: DOMRect): Rect {
  const matrix = drawing.matrixOf(element);
  const corners = [
    [x, y],
    [x + width, y],
    [x, y + height],
    [x + width, y + height],
  ].map(([left, top]) => matrix.transformPoint(new DOMPoint(left, top)));
  const [xs, ys] = [corners.map((corner) => corner.x), corners.map((corner) => corner.y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  return { x: left, y: top, w: Math.max(...xs) - left, h: Math.max(...ys) - top };
}

/** What a filter of the drawing may paint on, in the element's own space; null for any other filter */
function filterRegion(drawing: MountedSvg, { filter }: ComputedLook, box: DOMRect): DOMRect | null {
  const found = referredBy(drawing.root, filter);
  if (!(found instanceof SVGFilterElement)) return null;
  const inBox = found.filterUnits.baseVal === SVGUnitTypes.SVG_UNIT_TYPE_OBJECTBOUNDINGBOX;
  const length = ({ baseVal }: SVGAnimatedLength, side: number): number => {
    if (!inBox) return baseVal.value;
    const isShare = baseVal.unitType === SVGLength.SVG_LENGTHTYPE_PERCENTAGE;
    return (baseVal.valueInSpecifiedUnits / (isShare ? 100 : 1)) * side;
  };
  const [width, height] = [length(found.width, box.width), length(found.height, box.height)];
  if (!(width > 0 && height > 0)) return null;
  const [x, y] = [length(found.x, box.width), length(found.y, box.height)];
  return new DOMRect(inBox ? box.x + x : x, inBox ? box.y + y : y, width, height);
}

/** How far from its line a marker may paint, in the element's own space */
function markerReach(drawing: MountedSvg, look: ComputedLook, stroke: number): number {
  const reaches = [look.markerStart, look.markerMid, look.markerEnd].map((text) => {
    const marker = referredBy(drawing.root, text || "");
    if (!(marker instanceof SVGMarkerElement)) return 0;
    const [width, height] = [marker.markerWidth.baseVal.value, marker.markerHeight.baseVal.value];
    const view = marker.viewBox.baseVal;
    const shrink = view?.width && view.height ? Math.min(width / view.width, height / view.height) : 1;
    const [x, y] = [marker.refX.baseVal.value * shrink, marker.refY.baseVal.value * shrink];
    const reach = Math.hypot(
      Math.max(Math.abs(x), Math.abs(width - x)),
      Math.max(Math.abs(y), Math.abs(height - y)),
    );
    const isScaled = marker.markerUnits.baseVal === SVGMarkerElement.SVG_MARKERUNITS_STROKEWIDTH;
    return reach * (isScaled ? stroke : 1);
  });
  return Math.max(...reaches);
}

const unpainted = "fill: none !important; stroke: none !important; transform: none";

const doneByLayer = "opacity: 1; mix-blend-mode: normal";

const noEffects = "opacity: 1; filter: none; mask: none; clip-path: none; mix-blend-mode: normal";

function alone({ root, width, height }: MountedSvg, element: Element, { x, y, w, h }: Rect): string {
  const picture = document.createElementNS(namespace, "svg");
  picture.setAttribute("viewBox", `${x} ${y} ${w} ${h}`);
  picture.setAttribute("width", String(w));
  picture.setAttribute("height", String(h));
  // The whole drawing lies behind this window: shares of its sides stay as long as they were.
  const copy = root.cloneNode(false) as SVGSVGElement;
  for (const [name, value] of Object.entries({ x: 0, y: 0, width, height }))
    copy.setAttribute(name, String(value));
  copy.style.cssText += `; ${noEffects}; width: ${width}px; height: ${height}px; overflow: visible; background: none`;
  picture.append(copy);
  // The browser leaves out nested drawings without any shape, though filters may paint in them.
  const ground = document.createElementNS(namespace, "rect");
  ground.setAttribute("style", `width: ${width}px; height: ${height}px; ${unpainted}`);
  copy.append(ground);
  for (const shared of root.querySelectorAll("defs, style")) copy.append(withAncestors(root, shared));
  copy.append(withAncestors(root, element, doneByLayer));
  addReferred(root, copy);
  return new XMLSerializer().serializeToString(picture);
}

/** A copy within shells of the groups around it: what these give to their children stays, what they do to themselves is done by the groups that they became. */
function withAncestors(root: SVGSVGElement, element: Element, style = ""): Element {
  let held = element.cloneNode(true) as Element;
  if (style) (held as SVGElement).style.cssText += `; ${style}`;
  for (let one = element.parentElement; one && one !== (root as Element); one = one.parentElement) {
    const shell = one.cloneNode(false) as SVGElement;
    shell.style.cssText += `; ${noEffects}`;
    shell.append(held);
    held = shell;
  }
  return held;
}

/** What the copy refers to and doesn't hold yet, in the drawing's own order */
function addReferred(root: SVGSVGElement, copy: SVGSVGElement): void {
  const known = new Set<string>();
  const missing = new Set<Element>();
  const look = (part: Element) => {
    const markup = new XMLSerializer().serializeToString(part);
    for (const [, id] of markup.matchAll(/(?:url\((?:&quot;|["'\s])*|href=["'])#([^"')&\s]+)/g)) {
      if (known.has(id!)) continue;
      known.add(id!);
      const name = `#${CSS.escape(id!)}`;
      const found = copy.querySelector(name) ? null : root.querySelector(name);
      if (!found) continue;
      missing.add(found);
      look(found);
    }
  };
  look(copy);
  if (!missing.size) return;
  const added = document.createElementNS(namespace, "defs");
  const isBefore = (one: Element, other: Element) =>
    one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
  added.append(...[...missing].sort(isBefore).map((one) => withAncestors(root, one)));
  copy.prepend(added);
}
