import { blobToDataURL } from "../../base/data-url.ts";
import { newID } from "../../base/id.ts";
import { hasActiveEffects, hasActiveMask } from "../../design/layer-effects.ts";
import type { Artboard, Design, Layer, Rect } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { layerInkBounds } from "../../render/artboard/ink-bounds.ts";
import { layerPictureSource } from "../../render/artboard/layer-picture.ts";
import type { RenderOptions } from "../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { needsGrade } from "../../render/photo/graded-picture.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";
import {
  effectsDrawn,
  type FlatLayer,
  type FlatPicture,
  flattenArtboardLayers,
  trimLayerCanvas,
} from "../flat-layers.ts";
import { drawPage } from "../page-drawing/draw-page.ts";
import type { Primitive } from "../page-drawing/primitives.ts";
import { writeZip } from "../shared/zip.ts";
import { writeSvg } from "../svg/write-svg.ts";
import { gradientToStudio, newestSchema, projectKind } from "./documents.ts";

type StudioLayer = Readonly<Record<string, unknown>>;

interface Order extends Pick<RenderOptions, "onProblem"> {
  readonly design: Design;
  readonly artboard: Artboard;
  readonly title: string;
  readonly images: ImageCache;
}

/** A page as a project of the maker's desktop studio; what that doesn't know goes as a drawing, or as a picture. */
export async function writeCreativeStudio(order: Order) {
  const { design, artboard, title, images } = order;
  const page = await flattenArtboardLayers(design, artboard, images, { ...order, clips: false });
  const scale = page.width / artboard.width;
  const warnings = new Set<string>();
  const layers: StudioLayer[] = [];

  async function add(flat: FlatLayer, parentId: string | null): Promise<void> {
    const { name, opacity, fillOpacity = 1, blend = "normal", hidden } = flat;
    const describe = (type: string, box: Rect, rest: StudioLayer): StudioLayer => ({
      id: `${type}_${newID()
        .replace(/[^a-z0-9]/gi, "")
        .slice(0, 12)}`,
      ...{ type, name, x: box.x, y: box.y, width: box.w, height: box.h, rotation: 0 },
      opacity: Math.round(100 * opacity * fillOpacity),
      ...{ blend, visible: !hidden, locked: false, parentId },
      ...rest,
    });
    if ("children" in flat) {
      const group = describe("group", { x: 0, y: 0, w: page.width, h: page.height }, {});
      layers.push(group);
      for (const child of flat.children) await add(child, String(group.id));
      return;
    }
    const { layer } = flat;
    const bare = layer && isBare(layer) ? layer : null;
    const known = bare && (await asStudioLayer(bare, design, scale));
    if (known) {
      const { x, y, w, h, rotation, locked } = bare!;
      const [across, down] = [page.width / 100, page.height / 100];
      const box = { x: x * across, y: y * down, w: w * across, h: h * down };
      if (bare!.runs?.length) warnings.add("Mixed text styles were simplified to one style per text box.");
      const round = { radius: ((bare!.radius ?? 0) / 200) * Math.min(box.w, box.h) };
      const isRound = known.fields.shape === "rounded";
      layers.push(describe(known.type, box, { rotation, locked, ...known.fields, ...(isRound && round) }));
      return;
    }
    const drawing = bare && (await asDrawing(bare));
    if (drawing) {
      layers.push(describe("ornament", drawing.box, drawing.fields));
      return;
    }
    const picture = await asPicture(flat);
    if (!picture) return;
    warnings.add("Effects and photo edits were flattened into pictures.");
    layers.push(
      describe("image", picture.box, { src: picture.src, fit: "fill", flipX: false, flipY: false }),
    );
  }

  /** As shapes, which stay sharp at any size; null for what only pixels can show */
  async function asDrawing(layer: Layer) {
    if (layer.kind === "image") return null;
    const board = { ...artboard, layers: [layer] };
    const alone = { ...design, artboards: [board] };
    const { primitives } = await drawPage(alone, board, images, { scale: 1, transparent: true });
    if (!primitives.length || !primitives.every(isDrawn)) return null;
    const part = layerInkBounds(layer, artboard, { design });
    const colours = [layer.stroke, layer.fill, layer.background, layer.color];
    const color = colours.find((colour) => colour?.startsWith("#")) ?? "#000000";
    const { name, width, height } = artboard;
    const customSvg = await (await writeSvg({ name, width, height }, primitives, part)).text();
    const links = {
      linkedTextId: null,
      linkToText: false,
      inheritTextColor: false,
      inheritTextOpacity: false,
    };
    return {
      box: { x: part.x * scale, y: part.y * scale, w: part.w * scale, h: part.h * scale },
      fields: { variant: "custom", customSvg, color, ...links, localRotation: 0 },
    };
  }

  // The page's own colour needs no layer, its gradient does.
  const ground = page.layers.find((flat) => "isGround" in flat && flat.isGround);
  for (const flat of page.layers) if (flat !== ground || artboard.gradient) await add(flat, null);
  const now = new Date();
  const savedAt = now.toISOString();
  const version = { schemaVersion: newestSchema };
  const canvas = {
    ...{ width: page.width, height: page.height, displayWidth: page.width, displayHeight: page.height },
    ...{ unit: "px", dpi: artboard.print?.dpi ?? 300 },
    backgroundType: artboard.transparent ? "transparent" : "solid",
    backgroundColor: artboard.background || "#ffffff",
    orientation: page.width >= page.height ? "landscape" : "portrait",
    guides: true,
  };
  const id = `design_${newID().slice(0, 8)}`;
  const kind = { type: "custom", preset: "custom" };
  const state = { selectedId: null, zoom: 100, created: now.getTime(), updated: now.getTime() };
  const content: Readonly<Record<string, unknown>> = {
    "manifest.json": {
      fileType: projectKind,
      ...version,
      ...{
        application: "Morvanthe",
        applicationVersion: "Vemble",
        documentId: id,
        documentName: title,
        savedAt,
      },
    },
    "document.json": { ...version, design: { id, name: artboard.name, ...kind, canvas, layers, ...state } },
    "metadata/document-metadata.json": { ...version, application: "Vemble", savedAt },
    "assets/library.json": { ...version, assets: [] },
    "ideas-board/boards.json": { ...version, boards: [] },
    "recovery/recovery-info.json": { cleanSave: true, savedAt },
  };
  const entries = Object.entries(content).map(([path, value]) => ({
    path,
    content: JSON.stringify(value, null, 2),
  }));
  return {
    blob: await writeZip(entries, "application/zip"),
    warnings: [...warnings, ...page.warnings.filter((warning) => !warning.startsWith(effectsDrawn))],
  };
}

/** Without anything that only Vemble knows: what is left says how the layer looks. */
const isBare = (layer: Layer): boolean =>
  !hasActiveEffects(layer) && !hasActiveMask(layer) && !needsGrade(layer) && !layer.appearance?.length;

const isDrawn = (primitive: Primitive): boolean =>
  primitive.kind === "group" ? primitive.children.every(isDrawn) : primitive.kind === "path";

async function asPicture(flat: FlatPicture): Promise<{ box: Rect; src: string } | null> {
  const drawn = await flat.draw();
  const { canvas, left, top } = drawn ? trimLayerCanvas(drawn.picture) : { canvas: null, left: 0, top: 0 };
  if (!canvas) return null;
  const box = { x: left + drawn!.left, y: top + drawn!.top, w: canvas.width, h: canvas.height };
  return { box, src: await blobToDataURL(await encodePicture(canvas)) };
}

interface Known {
  readonly type: string;
  readonly fields: StudioLayer;
}

/** The layer in the studio's own words, or null when they can't say all that it shows */
async function asStudioLayer(layer: Layer, design: Design, scale: number): Promise<Known | null> {
  const gradient = layer.fillGradient ? gradientToStudio(layer.fillGradient) : null;
  if (layer.fillGradient && !gradient) return null;
  if (layer.kind === "text") return textOf(layer, design, scale, gradient);
  if (layer.kind === "shape") return shapeOf(layer, scale, gradient);
  return layer.kind === "image" ? pictureOf(layer, design) : null;
}

/** Settings of text that the studio lacks */
const textSettings = [
  ...["textPath", "dropCap", "textStroke", "textFit", "paragraphSpacing", "firstIndent", "typography"],
  ...["flipX", "flipY"],
] as const satisfies readonly (keyof Layer)[];

function textOf(layer: Layer, design: Design, scale: number, gradient: unknown): Known | null {
  const { textTransform = "none", textDecoration = "none", textAlign = "left", columns = 1 } = layer;
  if (textSettings.some((key) => layer[key]) || columns > 1 || textTransform !== "none") return null;
  if (textAlign === "justify" || !["none", "underline", ""].includes(textDecoration)) return null;
  const fields = {
    text: boundText(layer, design),
    font: layer.fontFamily || "Inter",
    fontSize: (layer.fontSize ?? 48) * scale,
    weight: layer.fontWeight ?? 400,
    lineHeight: layer.lineHeight ?? 1.15,
    letterSpacing: (layer.letterSpacing ?? 0) * scale,
    color: layer.color || "#000000",
    align: textAlign,
    italic: layer.fontStyle === "italic",
    underline: textDecoration === "underline",
    gradient,
    kerningMode: "optical",
  };
  return { type: "text", fields };
}

const shapeNames: Partial<Record<NonNullable<Layer["shape"]>, string>> = {
  rect: "rounded",
  ellipse: "circle",
  star: "star",
  line: "line",
};

function shapeOf(layer: Layer, scale: number, gradient: unknown): Known | null {
  const { shape = "rect", sides = 5, innerRatio = 0.45, dash, flipY, radius = 0 } = layer;
  const name = shapeNames[shape];
  const isOdd = shape === "star" && (sides !== 5 || innerRatio !== 0.45 || flipY || radius);
  // A line without a width is as wide as its box is high, which the studio doesn't know.
  const isBand = shape === "line" && !layer.borderWidth;
  if (!name || isOdd || isBand || dash?.length) return null;
  const fields = {
    shape: name,
    radius: 0,
    fill: layer.background || "#ffffff",
    stroke: layer.borderColor || (shape === "line" && layer.background) || "transparent",
    strokeWidth: (layer.borderWidth ?? 0) * scale,
    gradient,
  };
  return { type: "shape", fields };
}

async function pictureOf(layer: Layer, design: Design): Promise<Known | null> {
  const {
    fit = "cover",
    position = "center",
    crop,
    quad,
    smart,
    radius,
    flipX = false,
    flipY = false,
  } = layer;
  const source = layerPictureSource(layer, design);
  if (fit === "fill" || position !== "center" || crop || quad || smart || radius || !source) return null;
  const file = await pictures.blob(source).catch(() => null);
  return file && { type: "image", fields: { src: await blobToDataURL(file), fit, flipX, flipY } };
}
