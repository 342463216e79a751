import { newID } from "../../base/id.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Asset, Contour, Layer, LayerPatch, Rect, VectorPath } from "../../design/records/index.ts";
import { mapPathNodes, normalizePathToBox } from "../../design/vector-path.ts";

/** The layers that a drawing of another program becomes, lowest first */
export interface LayerList {
  /** Its units are the pixels of the page. */
  readonly drawing: { readonly width: number; readonly height: number };
  readonly layers: Layer[];
  readonly assets: Record<string, Asset>;
  readonly warnings: Set<string>;
}

/** A layer above all others; the box is in drawing units. */
export function add(
  { drawing, layers }: LayerList,
  kind: Layer["kind"],
  { x, y, w, h }: Rect,
  fields: LayerPatch,
  parent: string | null,
): string {
  const layer = createLayer(kind, {
    x: (x / drawing.width) * 100,
    y: (y / drawing.height) * 100,
    w: Math.max(0.01, (w / drawing.width) * 100),
    h: Math.max(0.01, (h / drawing.height) * 100),
    z: (layers.length + 1) * 10,
    parent,
    ...fields,
  });
  layers.push(layer);
  return layer.id;
}

/** Its box is fitted to its children once they are all there. */
export const addGroup = (list: LayerList, fields: LayerPatch, parent: string | null): string =>
  add(list, "group", { x: 0, y: 0, w: 1, h: 1 }, { name: "Group", ...fields }, parent);

/** Path and dashes are in drawing units. */
export function addPath(list: LayerList, path: VectorPath, fields: LayerPatch, parent: string | null): void {
  const { dash, ...rest } = fields;
  const { strokeWidth = 0, appearance } = fields;
  const isFilled = fields.fill !== "none" && path.contours.some(hasArea);
  const isOpen = path.contours.some(({ closed }) => !closed);
  if (isFilled && isOpen && (strokeWidth || appearance)) {
    // A fill closes what the line leaves open: two layers of ours.
    const { appearance: _line, ...plain } = fields;
    addPath(list, path, { ...plain, stroke: "none", strokeWidth: 0 }, parent);
    addPath(list, path, { ...fields, fill: "none", fillGradient: null }, parent);
    return;
  }
  const shape = isFilled
    ? { ...path, contours: path.contours.map((contour) => ({ ...contour, closed: true })) }
    : path;
  const { path: inBox, box } = normalizePathToBox(shape);
  const dashes = dash?.some(Boolean) && { dash: dashesFor(strokeWidth, dash) };
  const paint = isFilled ? { name: "Shape" } : { name: "Path", fill: "none", fillGradient: null };
  const { name = paint.name } = fields;
  add(list, "vector", box, { ...rest, ...paint, ...dashes, name, path: inBox }, parent);
}

const hasArea = ({ nodes }: Contour): boolean =>
  nodes.length > 2 || nodes.some((node) => !!node.in || !!node.out);

/** Layers tell dashes as for a line four pixels wide. */
export const dashesFor = (width: number, dash: readonly number[]): number[] =>
  dash.map((length) => (length * 4) / Math.max(1, width));

/** What is cut to the path goes into the group whose id comes back. */
export function addClipGroup(
  list: LayerList,
  shape: VectorPath,
  look: LayerPatch,
  parent: string | null,
): string {
  const holder = addGroup(list, { ...look, name: look.name || "Clip group" }, parent);
  addPath(
    list,
    shape,
    { fill: "#000000", stroke: "none", strokeWidth: 0, maskOnly: true, name: "Clip" },
    holder,
  );
  return holder;
}

export interface TakenPicture {
  /** A reference of the picture store */
  readonly source: string;
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly type?: "image" | "svg";
}

export function addPicture(
  list: LayerList,
  { source, name, width, height, type = "image" }: TakenPicture,
  box: Rect,
  fields: LayerPatch,
  parent: string | null,
): void {
  const assetID = `import:${newID()}`;
  const metadata = { provider: "upload", assetID, name, assetType: type, width, height } as const;
  list.assets[assetID] = { id: assetID, src: source, metadata };
  const common: LayerPatch = { name: name.slice(0, 60), assetID, fit: "fill", position: "center" };
  add(list, "image", box, { ...common, ...fields }, parent);
}

/** More layers than this are joined where neighbours look the same: no design holds them. */
export const mostLayers = 9000;

/** Neighbours that look the same become one layer where there are too many. */
export function joinedLayers({ layers, warnings, drawing }: LayerList): readonly Layer[] {
  if (layers.length <= mostLayers) return layers;
  warnings.add("This drawing has very many parts: neighbours that look the same were joined.");
  const kept: Layer[] = [];
  let running: Layer[] = [];
  let look = "";
  const finish = () => {
    if (running.length < 2) kept.push(...running);
    else kept.push(oneLayer(running, drawing));
    running = [];
  };
  for (const layer of layers) {
    const own = lookOf(layer);
    if (own !== look || !own) finish();
    running.push(layer);
    look = own;
  }
  finish();
  return kept;
}

/** Empty for what can't be joined */
function lookOf(layer: Layer): string {
  if (layer.kind !== "vector" || layer.fillGradient || layer.maskOnly) return "";
  const { parent, fill, stroke, strokeWidth, opacity, blendMode, clip, dash } = layer;
  return JSON.stringify([parent, fill, stroke, strokeWidth, opacity, blendMode, clip, dash]);
}

function oneLayer(parts: readonly Layer[], { width, height }: LayerList["drawing"]): Layer {
  const contours = parts.flatMap(({ path, x, y, w, h }) => {
    const place = (value: number, start: number, length: number, side: number) =>
      ((start + (value / 100) * length) / 100) * side;
    return mapPathNodes(path ?? { contours: [] }, (point) => ({
      x: place(point.x, x, w, width),
      y: place(point.y, y, h, height),
    })).contours;
  });
  const { path, box } = normalizePathToBox({ contours });
  const [x, w] = [(box.x / width) * 100, (box.w / width) * 100];
  const [y, h] = [(box.y / height) * 100, (box.h / height) * 100];
  return { ...parts[0], x, y, w, h, path };
}
