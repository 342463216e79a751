import { markupDecoder } from "../../base/clean-svg.ts";
import { titleFromFileName } from "../../base/file-names.ts";
import { shortPauses } from "../../base/idle.ts";
import { designFromArtboards } from "../../design/document.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { readPathData } from "../../design/path-data.ts";
import type { BlendMode, LayerPatch, VectorPath } from "../../design/records/index.ts";
import { mapPathNodes, pathBounds } from "../../design/vector-path.ts";
import type { ImportResult } from "../import-result.ts";
import { importPicture } from "../picture/import-picture.ts";
import {
  addClipGroup,
  addGroup,
  endRun,
  isBeyondFiles,
  isTooMany,
  linkedPictures,
} from "../shared/layer-list.ts";
import { paintedSize } from "../shared/printed-size.ts";
import type { ComputedLook } from "./computed-looks.ts";
import { type MountedSvg, mountSvg, type Reading, turnOf } from "./mounted-svg.ts";
import { takeAsPicture } from "./part-picture.ts";
import { isLineBelow, readShape } from "./read-shape.ts";
import { hasMarkers, spreadMarkers } from "./spread-markers.ts";
import { colourOf } from "./svg-paint.ts";
import { shapePath } from "./svg-shapes.ts";
import { readSvgText } from "./svg-text.ts";
import { expandUses } from "./used-copies.ts";

const neverDrawn = new Set(
  "defs clippath mask symbol lineargradient radialgradient pattern style title desc metadata marker filter".split(
    " ",
  ),
);
const drawn = "path, rect, circle, ellipse, line, polyline, polygon, text, image, g";
const containers = new Set(["g", "svg", "a", "switch"]);

/** An SVG drawing as layers that look as the browser draws it and can be changed one by one. */
export async function readSvg(name: string, file: Blob): Promise<ImportResult> {
  const pause = shortPauses();
  const markup = await decodeInSteps(file, pause);
  const drawing = await mountSvg(markup, pause);
  const warnings = new Set<string>();
  const reading: Reading = { drawing, layers: [], assets: {}, warnings, pause };
  try {
    expandUses(drawing.root);
    const count = drawing.root.querySelectorAll(drawn).length + (drawing.gathered?.missing ?? 0);
    reading.joins = isTooMany(count, warnings);
    const { opacity } = drawing.lookOf(drawing.root);
    const whole = Number(opacity) < 1 ? addGroup(reading, { opacity: Number(opacity) }, null) : null;
    await readChildren(reading, drawing.root, whole);
    endRun(reading);
  } finally {
    drawing.remove();
  }
  const title = titleFromFileName(name);
  const background = colourOf(drawing.root.style.backgroundColor);
  const { layers } = reading;
  if (isBeyondFiles(reading)) {
    const taken = await importPicture(name, file);
    return { ...taken, warnings: ["This drawing has too many parts for layers: it came as a picture."] };
  }
  const size = {
    width: Math.max(1, Math.round(drawing.width)),
    height: Math.max(1, Math.round(drawing.height)),
  };
  const design = designFromArtboards([
    {
      name: title,
      ...size,
      ...paintedSize(size, drawing.resolution),
      background: background || "#ffffff",
      transparent: !background,
      layers: fitGroupsToChildren(layers),
    },
  ]);
  return {
    doc: normalizeDesign({ ...design, assets: reading.assets }),
    title,
    warnings: [...reading.warnings],
    persona: "design",
    fromVemble: false,
  };
}

/** Bytes that are read without a pause: all of a map in one go would hold up the page. */
const readAtOnce = 2 ** 20;

async function decodeInSteps(file: Blob, pause: Reading["pause"]): Promise<string> {
  let decoder: TextDecoder | undefined;
  const pieces: string[] = [];
  for (let start = 0; start < file.size; start += readAtOnce) {
    const bytes = new Uint8Array(await file.slice(start, start + readAtOnce).arrayBuffer());
    decoder ??= markupDecoder(bytes);
    pieces.push(decoder.decode(bytes, { stream: true }));
    await pause();
  }
  const markup = pieces.join("") + (decoder?.decode() ?? "");
  await pause();
  return markup;
}

async function readChildren(reading: Reading, parent: Element, group: string | null): Promise<void> {
  for (const child of [...parent.children]) {
    if (!(child instanceof SVGGraphicsElement) || neverDrawn.has(child.localName.toLowerCase())) continue;
    // Of a switch the browser draws one, and some parts are for other languages.
    const isChoice = parent.localName === "switch" || child.hasAttribute("systemLanguage");
    if (isChoice && !child.getClientRects().length) continue;
    await reading.pause();
    const { lookOf, gathered } = reading.drawing;
    const style = lookOf(child);
    if (style.display === "none") continue;
    const parts = gathered && !isPlain(child, style) ? gathered.restore(child) : [child];
    for (const part of parts) await readElement(reading, part as SVGGraphicsElement, style, group);
  }
}

async function readElement(
  reading: Reading,
  element: SVGGraphicsElement,
  style: ComputedLook,
  group: string | null,
): Promise<void> {
  const { drawing } = reading;
  if (element instanceof SVGImageElement && !/^\s*data:/i.test(element.href.baseVal)) {
    reading.warnings.add(linkedPictures);
    return;
  }
  const look = lookOf(element, style);
  const isContainer = containers.has(element.localName);
  if (isBeyondUs(element, style)) return takeAsPicture(reading, element, look, group);
  if (!isContainer && hasMarkers(style)) {
    const parts = spreadMarkers(drawing.root, element, style);
    if (!parts) return takeAsPicture(reading, element, look, group);
    const holder =
      parts.length > 1 ? addGroup(reading, { ...look, name: look.name || "Line" }, group) : group;
    for (const part of parts) await readElement(reading, part, drawing.lookOf(part), holder);
    return;
  }

  const clip = (await clipOf(drawing, element, style)) ?? frameOf(drawing, element);
  if (clip === "other") return takeAsPicture(reading, element, look, group);
  if (clip) {
    // What is clipped lies with its shape in a group of its own.
    const holder = addClipGroup(reading, clip, look, group);
    const before = reading.layers.length;
    if (isContainer) {
      const inner = addGroup(reading, { clip: true, name: "Clipped" }, holder);
      await readChildren(reading, element, inner);
    } else await readDrawn(reading, element, style, { clip: true }, holder);
    if (reading.layers.length === before) reading.layers.splice(before - 2);
    return;
  }
  if (!isContainer) return readDrawn(reading, element, style, look, group);
  const { name: _name, ...plain } = look;
  const needsGroup = Object.keys(plain).length > 0 || element.children.length > 1;
  if (!needsGroup) return readChildren(reading, element, group);
  const place = reading.layers.length;
  const holder = addGroup(reading, look, group);
  await readChildren(reading, element, holder);
  if (reading.layers.length === place + 1) reading.layers.pop();
}

/** Whether it looks the same with other paths in it or in its place */
const isPlain = (element: Element, style: ComputedLook): boolean =>
  !isBeyondUs(element, style) &&
  !hasMarkers(style) &&
  !isLineBelow(style) &&
  element.localName !== "svg" &&
  [style.clipPath || "none", style.strokeDasharray].every((value) => value === "none") &&
  ![style.fill, style.stroke].some((paint) => paint.startsWith("url("));

/** What layers have no room for: the browser draws it, as a picture of its own. */
function isBeyondUs(element: Element, style: ComputedLook): boolean {
  return (
    (style.filter || "none") !== "none" ||
    ((style.mask || "none") !== "none" && !/^none\b/.test(style.mask)) ||
    element.localName === "foreignObject" ||
    element.localName === "use"
  );
}

function lookOf(element: Element, style: ComputedLook): LayerPatch {
  const opacity = Number(style.opacity);
  const name =
    element.getAttribute("inkscape:label") || element.getAttribute("data-name") || element.id || undefined;
  return {
    ...(opacity < 1 && { opacity }),
    ...(style.mixBlendMode !== "normal" && { blendMode: style.mixBlendMode as BlendMode }),
    ...(style.isolation === "isolate" && containers.has(element.localName) && { isolated: true }),
    ...(name && { name: name.slice(0, 60) }),
  };
}

async function readDrawn(
  reading: Reading,
  element: SVGGraphicsElement,
  style: ComputedLook,
  look: LayerPatch,
  group: string | null,
): Promise<void> {
  if (style.visibility === "hidden" || style.visibility === "collapse") return;
  const { localName } = element;
  const isTaken =
    localName === "text"
      ? readSvgText(reading, element as SVGTextElement, reading.drawing.matrixOf(element), look, group)
      : localName !== "image" && (await readShape(reading, element, style, look, group));
  if (!isTaken) await takeAsPicture(reading, element, look, group);
}

/** The shape that the element is cut to, in drawing units; "other" for what no path can tell */
async function clipOf(
  drawing: MountedSvg,
  element: SVGGraphicsElement,
  style: ComputedLook,
): Promise<VectorPath | null | "other"> {
  if (!style.clipPath || style.clipPath === "none") return null;
  const id = /^url\(["']?#([^"')]+)["']?\)$/.exec(style.clipPath)?.[1];
  if (!id) return "other";
  const target = drawing.root.querySelector<SVGClipPathElement>(`#${CSS.escape(id)}`);
  if (target?.localName !== "clipPath") return null;
  const parts = [...(target.children as Iterable<SVGGraphicsElement>)];
  const styles = new Map(parts.map((part) => [part, getComputedStyle(part)]));
  const isPlain = parts.every(
    (part) => !/^(?:text|use)$/.test(part.localName) && (styles.get(part)!.clipPath || "none") === "none",
  );
  if (!isPlain || getComputedStyle(target).clipPath !== "none") return "other";
  const own = element.getBBox();
  const units =
    target.clipPathUnits.baseVal === 2
      ? new DOMMatrix([own.width, 0, 0, own.height, own.x, own.y])
      : new DOMMatrix();
  const base = drawing.matrixOf(element).multiply(turnOf(target)).multiply(units);
  const shown = parts.filter((part) => {
    const { display, visibility } = styles.get(part)!;
    return display !== "none" && visibility === "visible" && shapePath(part);
  });
  const evenOdd = shown.some((part) => styles.get(part)!.clipRule === "evenodd");
  if (evenOdd && shown.length > 1) return "other";
  const contours = shown.flatMap((part) => {
    const matrix = base.multiply(turnOf(part));
    return mapPathNodes(readPathData(shapePath(part)!), ({ x, y }) => {
      const point = matrix.transformPoint(new DOMPoint(x, y));
      return { x: point.x, y: point.y };
    }).contours.map((contour) => ({ ...contour, closed: true }));
  });
  return { contours, ...(evenOdd && { fillRule: "evenodd" }) };
}

/** A drawing within the drawing shows only inside its frame; null where all of it lies there anyway. */
function frameOf(drawing: MountedSvg, element: SVGGraphicsElement): VectorPath | null {
  if (!(element instanceof SVGSVGElement) || !/hidden|scroll/.test(getComputedStyle(element).overflowX))
    return null;
  const [x, y, w, h] = [element.x, element.y, element.width, element.height].map(
    ({ baseVal }) => baseVal.value,
  ) as [number, number, number, number];
  const outer = drawing.matrixOf(element.parentElement as unknown as SVGGraphicsElement);
  const place = outer.multiply(turnOf(element));
  const nodes = [
    [x, y],
    [x + w, y],
    [x + w, y + h],
    [x, y + h],
  ].map(([left, top]) => {
    const point = place.transformPoint({ x: left!, y: top! });
    return { x: point.x, y: point.y };
  });
  const path = { contours: [{ closed: true, nodes }] };
  const frame = pathBounds(path);
  const page = drawing.root.getBoundingClientRect();
  const isInside = [...element.children].every((child) => {
    const { left, top, right, bottom, width, height } = child.getBoundingClientRect();
    if (!width && !height) return true;
    return (
      left - page.x > frame.x - 0.5 &&
      top - page.y > frame.y - 0.5 &&
      right - page.x < frame.x + frame.w + 0.5 &&
      bottom - page.y < frame.y + frame.h + 0.5
    );
  });
  return isInside ? null : path;
}
