import { dataURLMime, dataURLToBytes, isPictureDataURL } from "../../base/data-url.ts";
import { titleFromFileName } from "../../base/file-names.ts";
import { newID } from "../../base/id.ts";
import { clamp } from "../../base/maths.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { designFromArtboards } from "../../design/document.ts";
import { soundDesign } from "../../design/fields/design-fields.ts";
import { rotatePoint } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { pageSide } from "../../design/page-side.ts";
import type { Asset, BlendMode, Layer, LayerPatch, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import type { ImportResult } from "../import-result.ts";
import { linkedPictures } from "../shared/layer-list.ts";
import { readZip, type ZipEntries } from "../shared/zip.ts";
import { readSvg } from "../svg/read-svg.ts";
import { gradientFromStudio, newestSchema, projectKind } from "./documents.ts";
import { ornaments } from "./ornaments.ts";

type Values = Readonly<Record<string, unknown>>;

/** A project of the maker's desktop studio, as a page with text, shapes, pictures and ornaments */
export async function importCreativeStudio(name: string, file: Blob): Promise<ImportResult> {
  const entries = await readZip(file).catch(() => {
    throw new Error("This .mvdesign file couldn't be opened — it may be damaged.");
  });
  const manifest = readJson(entries, "manifest.json");
  if (manifest?.fileType !== projectKind) throw new Error("This isn't a Morvanthe Creative Studio project.");
  if (numberIn(manifest, "schemaVersion", 0) > newestSchema)
    throw new Error("This project was made by a newer Morvanthe. Update Vemble to open it.");
  const document = readJson(entries, "document.json") ?? {};
  const design = valuesIn(document, "design") ?? document;
  const canvas = valuesIn(design, "canvas") ?? {};
  const title = textIn(design, "name", titleFromFileName(name));
  const page = {
    width: pageSide(numberIn(canvas, "width", 1600)),
    height: pageSide(numberIn(canvas, "height", 2560)),
  };
  const background = textIn(canvas, "backgroundColor", "#ffffff");
  const library = listIn(readJson(entries, "assets/library.json"), "assets");
  const built = await readLayers(listIn(design, "layers"), library, page);
  const artboard = {
    name: title,
    ...page,
    background,
    transparent: canvas.backgroundType === "transparent",
    layers: fitGroupsToChildren(built.layers),
  };
  const made = { ...designFromArtboards([artboard]), assets: built.assets };
  const doc = normalizeDesign(soundDesign(made as unknown as Values));
  const warnings = [...built.warnings];
  if (!Array.isArray(design.layers)) warnings.push("This project names no layers, so its page is empty.");
  return { doc, title, warnings, persona: "design", fromVemble: false };
}

function readJson(entries: ZipEntries, path: string): Values | null {
  const bytes = entries.get(path);
  if (!bytes) return null;
  try {
    const value: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return isValues(value) ? value : null;
  } catch {
    throw new Error(`The project's ${path} is damaged.`);
  }
}

const isValues = (value: unknown): value is Values =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const valuesIn = (values: Values, key: string): Values | null => {
  const value = values[key];
  return isValues(value) ? value : null;
};

const listIn = (values: Values | null, key: string): readonly Values[] => {
  const value = values?.[key];
  return Array.isArray(value) ? value.filter(isValues) : [];
};

const textIn = (values: Values, key: string, usual = ""): string => {
  const value = values[key];
  return typeof value === "string" && value ? value : usual;
};

const numberIn = (values: Values, key: string, usual: number): number => {
  const value = values[key];
  return typeof value === "number" && Number.isFinite(value) ? value : usual;
};

interface Page {
  readonly width: number;
  readonly height: number;
}

async function readLayers(given: readonly Values[], library: readonly Values[], page: Page) {
  const layers: Layer[] = [];
  const assets: Record<string, Asset> = {};
  const warnings = new Set<string>();
  const pictureOf = (values: Values): string =>
    textIn(values, "src") || textIn(values, "dataUrl") || textIn(values, "url");
  const known = new Map(library.map((asset) => [textIn(asset, "id"), pictureOf(asset)]));
  // Layers may name a group that stands behind them in the list.
  const groups = new Map(
    given.filter(({ type }) => type === "group").map((group) => [textIn(group, "id"), newID()]),
  );
  let z = 10;

  async function addPicture(source: string, values: Values, fields: LayerPatch): Promise<void> {
    if (!isPictureDataURL(source)) {
      warnings.add(linkedPictures);
      return;
    }
    const type = dataURLMime(source);
    const assetID = `mv:${newID()}`;
    const name = textIn(values, "name", "Picture");
    try {
      const src = await pictures.add(new Blob([dataURLToBytes(source)], { type }));
      const assetType = type === "image/svg+xml" ? "svg" : "image";
      assets[assetID] = { id: assetID, src, metadata: { provider: "upload", assetID, name, assetType } };
    } catch {
      warnings.add("Some pictures couldn't be read and were left out.");
      return;
    }
    const fit = values.fit === "contain" ? "contain" : "cover";
    const flips = { flipX: values.flipX === true, flipY: values.flipY === true };
    layers.push(createLayer("image", { ...fields, assetID, fit, position: "center", ...flips }));
  }

  async function addOrnament(values: Values, box: Rect, fields: LayerPatch): Promise<void> {
    const group = createLayer("group", { ...fields, x: 0, y: 0, w: 1, h: 1, rotation: 0 });
    try {
      const parts = await readOrnament(values, box, page);
      Object.assign(assets, parts.assets);
      layers.push(group);
      for (const part of parts.layers) {
        z += 10;
        layers.push({ ...part, parent: part.parent ?? group.id, z });
      }
    } catch {
      warnings.add("An ornament couldn't be read and was left out.");
    }
  }

  for (const values of given) {
    const type = textIn(values, "type", "unknown");
    const box = {
      x: numberIn(values, "x", 0),
      y: numberIn(values, "y", 0),
      w: Math.max(1, numberIn(values, "width", 1)),
      h: Math.max(1, numberIn(values, "height", 1)),
    };
    const fields = {
      ...commonFields(values, box, page),
      parent: groups.get(textIn(values, "parentId")),
      z: (z += 10),
    };
    const source = pictureOf(values) || known.get(textIn(values, "assetId")) || "";
    if (type === "group") {
      const place = { id: groups.get(textIn(values, "id")), x: 0, y: 0, w: 1, h: 1, rotation: 0 };
      layers.push(createLayer("group", { ...fields, ...place }));
    } else if (type === "text") layers.push(createLayer("text", { ...fields, ...textFields(values) }));
    else if (type === "shape") layers.push(createLayer("shape", { ...fields, ...shapeFields(values, box) }));
    else if ((type === "image" || type === "brush") && source) await addPicture(source, values, fields);
    else if (type === "ornament" || textIn(values, "customSvg")) await addOrnament(values, box, fields);
    else
      warnings.add(
        `${type[0]!.toUpperCase()}${type.slice(1)} layers aren't supported yet and were left out.`,
      );
  }
  return { layers, assets, warnings };
}

function commonFields(values: Values, { x, y, w, h }: Rect, { width, height }: Page): LayerPatch {
  const blendMode = layerBlendModes.find((mode: BlendMode) => mode !== "normal" && mode === values.blend);
  return {
    name: textIn(values, "name", textIn(values, "type", "Layer")).slice(0, 60),
    x: (100 * x) / width,
    y: (100 * y) / height,
    w: (100 * w) / width,
    h: (100 * h) / height,
    rotation: numberIn(values, "rotation", 0),
    opacity: clamp(numberIn(values, "opacity", 100) / 100, 0, 1),
    locked: values.locked === true,
    ...(blendMode && { blendMode }),
    ...(values.visible === false && { hidden: true }),
  };
}

const alignments = ["left", "center", "right", "justify"] as const;

const textFields = (values: Values): LayerPatch => ({
  text: textIn(values, "text"),
  fontFamily: textIn(values, "font", "Cormorant Garamond"),
  fontSize: numberIn(values, "fontSize", 48),
  fontWeight: numberIn(values, "weight", 400),
  fontStyle: values.italic === true ? "italic" : "normal",
  textDecoration: values.underline === true ? "underline" : "none",
  lineHeight: numberIn(values, "lineHeight", 1.15),
  letterSpacing: numberIn(values, "letterSpacing", 0),
  color: textIn(values, "color", "#2d2230"),
  fillGradient: gradientFromStudio(values.gradient) ?? undefined,
  textAlign: alignments.find((align) => align === values.align) ?? "center",
  textSizing: "fixed",
});

const shapes: Readonly<Record<string, Layer["shape"]>> = { circle: "ellipse", star: "star", line: "line" };

function shapeFields(values: Values, { w, h }: Rect): LayerPatch {
  const shape = shapes[textIn(values, "shape")] ?? "rect";
  const fill = textIn(values, "fill", "#f7e6ee");
  const stroke = textIn(values, "stroke", "transparent");
  const round = (200 * numberIn(values, "radius", 0)) / Math.min(w, h);
  return {
    shape,
    radius: values.shape === "rounded" ? clamp(round, 0, 100) : 0,
    background: fill,
    // A line has no other colour to show.
    borderColor: shape === "line" && stroke === "transparent" ? fill : stroke,
    borderWidth: numberIn(values, "strokeWidth", 0),
    fillGradient: gradientFromStudio(values.gradient) ?? undefined,
  };
}

const usualInk = "#4d244b";

/** The drawing as large as it fits into the box, in its middle, and turned with it */
async function readOrnament(values: Values, box: Rect, page: Page) {
  const ink = textIn(values, "color", usualInk).replace(/[^#\w(),.% ]/g, "");
  const markup = (textIn(values, "customSvg") || ornamentSvg(textIn(values, "variant"))).replaceAll(
    "currentColor",
    ink,
  );
  const drawing = new DOMParser().parseFromString(markup, "image/svg+xml").documentElement;
  if (drawing.localName !== "svg") throw new Error("That is no drawing.");
  if (!drawing.getAttribute("viewBox"))
    drawing.setAttribute(
      "viewBox",
      `0 0 ${parseFloat(drawing.getAttribute("width") ?? "") || box.w} ${parseFloat(drawing.getAttribute("height") ?? "") || box.h}`,
    );
  drawing.setAttribute("width", String(box.w));
  drawing.setAttribute("height", String(box.h));
  drawing.setAttribute("preserveAspectRatio", "xMidYMid meet");
  const fitted = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${box.w} ${box.h}">${new XMLSerializer().serializeToString(drawing)}</svg>`;
  const { doc } = await readSvg("ornament.svg", new Blob([fitted], { type: "image/svg+xml" }));
  const [board] = doc.artboards;
  const turn = numberIn(values, "rotation", 0);
  const middle = { x: box.x + box.w / 2, y: box.y + box.h / 2 };
  const layers = withoutShell(board!.layers).map((layer): Layer => {
    const [w, h] = [(layer.w * board!.width) / 100, (layer.h * board!.height) / 100];
    const x = box.x + (layer.x * board!.width) / 100;
    const y = box.y + (layer.y * board!.height) / 100;
    const centre = rotatePoint({ x: x + w / 2, y: y + h / 2 }, middle, turn);
    return {
      ...layer,
      x: (100 * (centre.x - w / 2)) / page.width,
      y: (100 * (centre.y - h / 2)) / page.height,
      w: (100 * w) / page.width,
      h: (100 * h) / page.height,
      rotation: layer.kind === "group" ? 0 : layer.rotation + turn,
    };
  });
  return { layers, assets: doc.assets };
}

/** The drawing around a drawing comes as a group that does nothing. */
function withoutShell(layers: readonly Layer[]): readonly Layer[] {
  const [shell, ...others] = layers.filter(({ parent }) => !parent);
  if (shell?.kind !== "group" || others.length || shell.opacity < 1 || shell.blendMode) return layers;
  const inner = layers.filter((layer) => layer !== shell);
  return withoutShell(inner.map((layer) => (layer.parent === shell.id ? { ...layer, parent: null } : layer)));
}

function ornamentSvg(variant: string): string {
  const { width, height, pen, path } = Object.hasOwn(ornaments, variant)
    ? ornaments[variant]!
    : ornaments.entrySwash!;
  const look = pen
    ? `fill="none" stroke="currentColor" stroke-width="${pen}" stroke-linecap="round" stroke-linejoin="round"`
    : `fill="currentColor"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><path d="${path}" ${look}/></svg>`;
}
