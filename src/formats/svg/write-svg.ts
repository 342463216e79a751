import { blobToDataURL } from "../../base/data-url.ts";
import { roundTo } from "../../base/maths.ts";
import { xmlText } from "../../base/xml-text.ts";
import type { Artboard, Rect } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import {
  type ClosedPath,
  type DrawnPath,
  lookAt,
  type PlacedPicture,
  type Primitive,
} from "../page-drawing/primitives.ts";
import { isCopyableJpeg } from "../pdf/copyable-jpeg.ts";
import type { PathSegment } from "../shared/affine.ts";
import type { Paint } from "../shared/paint.ts";

/** What a page paints, or a part of it, as an SVG drawing. Letters are shapes, so it looks the same without the fonts. */
export async function writeSvg(
  { name, width, height, print }: Pick<Artboard, "name" | "width" | "height" | "print">,
  primitives: readonly Primitive[],
  part: Rect = { x: 0, y: 0, w: width, h: height },
): Promise<Blob> {
  const definitions: Definitions = new Map();
  const parts: BlobPart[] = [];
  for (const primitive of primitives) parts.push(...(await markupOf(primitive, definitions)));
  const markup = [...definitions.values()].map((definition) => definition.markup).join("\n");
  const shared = markup && `<defs>\n${markup}\n</defs>\n`;
  // Else programs that print or cut it take its pixels for those of a screen, and make it three times as large.
  const length = (pixels: number) =>
    print && print.kind !== "ebook" ? `${roundTo(pixels / print.dpi, 5)}in` : short(pixels);
  const head =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${length(part.w)}" height="${length(part.h)}" ` +
    `viewBox="${[part.x, part.y, part.w, part.h].map(short).join(" ")}">\n` +
    `<title>${xmlText(name)}</title>\n${shared}`;
  return new Blob([head, ...parts, "</svg>\n"], { type: "image/svg+xml" });
}

const short = (value: number): string => `${roundTo(value, 3)}`;

/** By what they say, so that equal ones are written once */
type Definitions = Map<string, { readonly id: string; readonly markup: string }>;

function define(definitions: Definitions, kind: string, rest: string): string {
  const key = kind + rest;
  const id = definitions.get(key)?.id ?? `${kind}${definitions.size + 1}`;
  definitions.set(key, { id, markup: `<${kind} id="${id}"${rest}</${kind}>` });
  return id;
}

async function markupOf(primitive: Primitive, definitions: Definitions): Promise<BlobPart[]> {
  const { clips, opacity, blend } = primitive;
  // Inside a clipped group nothing of the page lies below any more: it is the outermost one that blends.
  const blending = blend === "normal" ? "" : ` style="mix-blend-mode:${blend}"`;
  const frames = clips
    .map((clip, at) => `<g clip-path="url(#${clipID(clip, definitions)})"${at ? "" : blending}>`)
    .join("");
  const look = (opacity < 1 ? ` opacity="${short(opacity)}"` : "") + (clips.length ? "" : blending);
  const inner: BlobPart[] = [];
  if (primitive.kind === "path") inner.push(`<path${pathAttributes(primitive, definitions)}${look}/>`);
  else if (primitive.kind === "picture") {
    const matrix = primitive.matrix.map((value) => roundTo(value, 5)).join(" ");
    inner.push(
      `<image width="1" height="1" preserveAspectRatio="none" transform="matrix(${matrix})"${look} href="`,
      // Photos as texts would soon fill the page's memory; the browser lays what is large on the disk.
      new Blob([await blobToDataURL(await pictureFile(primitive))]),
      `"/>`,
    );
  } else {
    // Fading, blending or clipped groups are put together on their own anyway.
    const alone = look || clips.length ? "" : ` style="isolation:isolate"`;
    inner.push(`<g${look}${alone}>\n`);
    for (const child of primitive.children) inner.push(...(await markupOf(child, definitions)));
    inner.push("</g>");
  }
  return [frames, ...inner, `${"</g>".repeat(clips.length)}\n`];
}

function clipID({ path, rule }: ClosedPath, definitions: Definitions): string {
  const how = rule === "evenodd" ? ` clip-rule="evenodd"` : "";
  return define(definitions, "clipPath", `><path d="${pathData(path)}"${how}/>`);
}

function pathAttributes({ path, rule, fill, stroke }: DrawnPath, definitions: Definitions): string {
  const shape = ` d="${pathData(path)}"${fill && rule === "evenodd" ? ` fill-rule="evenodd"` : ""}`;
  const filled = fill ? paintAttributes("fill", fill, definitions) : ` fill="none"`;
  if (!stroke) return shape + filled;
  const { paint, width, cap, join, miterLimit, dash } = stroke;
  const line = ` stroke-width="${short(width)}" stroke-linecap="${cap}" stroke-linejoin="${join}"`;
  const corner = join === "miter" && miterLimit !== 4 ? ` stroke-miterlimit="${short(miterLimit)}"` : "";
  const dashes = dash.length ? ` stroke-dasharray="${dash.map(short).join(" ")}"` : "";
  return shape + filled + paintAttributes("stroke", paint, definitions) + line + corner + dashes;
}

function paintAttributes(name: "fill" | "stroke", paint: Paint, definitions: Definitions): string {
  const value = paint.kind === "color" ? paint.color : `url(#${gradientID(paint, definitions)})`;
  return ` ${name}="${value}"${paint.alpha < 1 ? ` ${name}-opacity="${short(paint.alpha)}"` : ""}`;
}

function gradientID(paint: Exclude<Paint, { kind: "color" }>, definitions: Definitions): string {
  const stops = paint.stops.map(({ offset, color }) => {
    const alpha = color.length > 7 ? Number.parseInt(color.slice(7), 16) / 255 : 1;
    const fade = alpha < 1 ? ` stop-opacity="${short(alpha)}"` : "";
    return `<stop offset="${short(offset)}" stop-color="${color.slice(0, 7)}"${fade}/>`;
  });
  const place =
    paint.kind === "linear"
      ? { x1: paint.x1, y1: paint.y1, x2: paint.x2, y2: paint.y2 }
      : { cx: paint.cx, cy: paint.cy, r: paint.r, fx: paint.fx, fy: paint.fy };
  const where = Object.entries(place).map(([key, value]) => ` ${key}="${short(value)}"`);
  const matrix = paint.kind === "radial" ? paint.matrix.map((value) => roundTo(value, 5)).join(" ") : "";
  const turn = matrix && matrix !== "1 0 0 1 0 0" ? ` gradientTransform="matrix(${matrix})"` : "";
  const rest = ` gradientUnits="userSpaceOnUse"${where.join("")}${turn}>${stops.join("")}`;
  return define(definitions, `${paint.kind}Gradient`, rest);
}

const pathData = (path: readonly PathSegment[]): string =>
  path
    .map((segment) => {
      if (segment.op === "Z") return "Z";
      const { x, y } = segment;
      const points = segment.op === "C" ? [segment.x1, segment.y1, segment.x2, segment.y2, x, y] : [x, y];
      return segment.op + points.map(short).join(" ");
    })
    .join("");

/** A file that every program shows alike: the picture's own where it can be, else a new one. */
async function pictureFile(placed: PlacedPicture): Promise<Blob> {
  const { file } = placed;
  if (file?.type === "image/png") return file;
  if (file?.type === "image/jpeg" && isCopyableJpeg(new Uint8Array(await file.arrayBuffer()))) return file;
  return lookAt(placed, (picture) => encodePicture(picture, { photo: true }));
}
