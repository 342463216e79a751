import { newID } from "../../base/id.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type {
  Asset,
  Contour,
  Layer,
  LayerPatch,
  Point,
  Rect,
  VectorPath,
} from "../../design/records/index.ts";
import { hasArea, normalizePathToBox, reversedContour } from "../../design/vector-path.ts";
import { projectLimits } from "../vemble/checks.ts";

/** The layers that a drawing of another program becomes, lowest first */
export interface LayerList {
  /** Its units are the pixels of the page. */
  readonly drawing: { readonly width: number; readonly height: number };
  readonly layers: Layer[];
  readonly assets: Record<string, Asset>;
  readonly warnings: Set<string>;
  /** Neighbours that look the same become one layer. */
  joins?: boolean;
  run?: Run;
}

/** The last layer, and all that is to be joined with it */
interface Run {
  readonly layer: Layer;
  readonly look: LayerPatch;
  readonly parent: string | null;
  readonly contours: Contour[];
}

/** A layer above all others; the box is in drawing units. */
export function add(
  list: LayerList,
  kind: Layer["kind"],
  box: Rect,
  fields: LayerPatch,
  parent: string | null,
): string {
  endRun(list);
  const { drawing, layers } = list;
  const layer = createLayer(kind, {
    ...percentBox(box, drawing),
    z: (layers.length + 1) * 10,
    parent,
    ...fields,
  });
  layers.push(layer);
  return layer.id;
}

const percentBox = ({ x, y, w, h }: Rect, { width, height }: LayerList["drawing"]): Rect => ({
  x: (x / width) * 100,
  y: (y / height) * 100,
  w: Math.max(0.01, (w / width) * 100),
  h: Math.max(0.01, (h / height) * 100),
});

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
  const closed = path.contours.map((contour) => ({ ...contour, closed: true }));
  const shape = isFilled ? { ...path, contours: list.joins && !dash ? turnedAlike(closed) : closed } : path;
  const { run } = list;
  const continues = run?.parent === parent && run.layer === list.layers.at(-1);
  if (continues && run.layer.path?.fillRule === path.fillRule && isSameLook(run.look, fields)) {
    for (const contour of shape.contours) run.contours.push(contour);
    return;
  }
  const { path: inBox, box } = normalizePathToBox(withWidth(shape));
  const dashes = dash?.some(Boolean) && { dash: dashesFor(strokeWidth, dash) };
  const paint = isFilled ? { name: "Shape" } : { name: "Path", fill: "none", fillGradient: null };
  const { name = paint.name } = fields;
  add(list, "vector", box, { ...rest, ...paint, ...dashes, name, path: inBox }, parent);
  const layer = list.layers.at(-1)!;
  if (list.joins && !fields.maskOnly)
    list.run = { layer, look: fields, parent, contours: [...shape.contours] };
}

/** A dot is a line without length and round ends; a canvas draws it only when it has some. */
function withWidth(path: VectorPath): VectorPath {
  const first = path.contours[0]?.nodes[0];
  const isDot = path.contours.every(({ nodes }) =>
    nodes.every(({ x, y, in: coming, out }) => x === first!.x && y === first!.y && !coming && !out),
  );
  if (!isDot) return path;
  const contours = path.contours.map((contour) => ({
    ...contour,
    nodes: contour.nodes.map((node, place) => (place ? { ...node, x: node.x + 0.01 } : node)),
  }));
  return { ...path, contours };
}

/** Joined neighbours that turn opposite ways would cut holes into each other where they overlap. */
function turnedAlike(contours: readonly Contour[]): readonly Contour[] {
  let area = 0;
  for (const { nodes } of contours) {
    let last: Point = nodes.at(-1)!;
    for (const node of nodes)
      for (const next of [node.in ?? node, node, node.out ?? node]) {
        area += last.x * next.y - next.x * last.y;
        last = next;
      }
  }
  return area < 0 ? contours.map(reversedContour) : contours;
}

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
  // Photos keep their proportions; only pixel layers are stretched to their box.
  const isStretched = Math.abs((box.w * height) / (box.h * width) - 1) > 0.01;
  const common: LayerPatch = {
    ...{ name: name.slice(0, 60), assetID, fit: "fill", position: "center" },
    ...(isStretched && { paint: true }),
  };
  add(list, "image", box, { ...common, ...fields }, parent);
}

/** Nothing is fetched for a file, neither from the disk nor from elsewhere. */
export const linkedPictures = "Some pictures were linked rather than embedded and couldn't be brought in.";

/** No design holds more layers than this; beyond it, neighbours that look the same are to be joined. */
export const mostLayers = 9000;

/** For `LayerList.joins`: whether a drawing has too many parts */
export function isTooMany(count: number, warnings: Set<string>): boolean {
  if (count > mostLayers)
    warnings.add("This drawing has very many parts: neighbours that look the same were joined.");
  return count > mostLayers;
}

export const sourcesOf = ({ assets }: Pick<LayerList, "assets">): ReadonlySet<string> =>
  new Set(Object.values(assets).map(({ src }) => src));

/** A page like this could never be saved: it has to come as a picture. */
export const isBeyondFiles = (list: Pick<LayerList, "layers" | "assets">): boolean =>
  list.layers.length > mostLayers || sourcesOf(list).size > projectLimits.embeddedAssets;

/** To be called when all parts are there */
export function endRun({ layers, run, drawing }: LayerList): void {
  const last = layers.at(-1);
  if (!run || last !== run.layer || run.contours.length === last.path!.contours.length) return;
  const { path, box } = normalizePathToBox({ ...last.path, contours: run.contours });
  layers[layers.length - 1] = { ...last, path, ...percentBox(box, drawing) };
}

const isSameLook = (one: LayerPatch, other: LayerPatch): boolean =>
  one === other ||
  (Object.keys({ ...one, ...other }) as (keyof LayerPatch)[]).every(
    (key) =>
      key === "name" || one[key] === other[key] || (key === "dash" && `${one[key]}` === `${other[key]}`),
  );
