import { counted } from "../../base/counted.ts";
import { titleFromFileName } from "../../base/file-names.ts";
import { newID } from "../../base/id.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer, createPaintLayer } from "../../design/layer-factory.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { maskInBox } from "../../design/mask-refit.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { longestPageSide } from "../../design/page-side.ts";
import type { Asset, Layer, LayerMask, LayerPatch } from "../../design/records/index.ts";
import { listNames } from "../flat-layers.ts";
import type { ImportResult } from "../import-result.ts";
import { paintedSize } from "../shared/printed-size.ts";
import { blendModeOf } from "./blend-keys.ts";
import { fillOf } from "./fills.ts";
import type { PhotoshopHeader } from "./header.ts";
import { isEmpty, type RecordPixels, readComposite, readPixels, type StoredMask } from "./read-pixels.ts";
import type { Edges, PhotoshopRecord } from "./read-record.ts";
import { readStructure } from "./read-structure.ts";

/** A Photoshop document with its layers, groups and masks as they were */
export async function importPsd(name: string, file: Blob): Promise<ImportResult> {
  const title = titleFromFileName(name);
  const structure = await readStructure(file);
  const pixels = await readPixels(file, structure);
  const { layers, assets, losses } = buildLayers(structure.records, pixels, structure.header);
  const readable = layers.filter(({ kind }) => kind !== "group").length;
  const warnings = [...headerWarnings(structure.header), ...losses];
  if (readable) warnings.push(`Opened ${counted(readable, "layer")} from Photoshop.`);
  else {
    const composite = await readComposite(file, structure);
    if (!composite) throw new Error("Vemble couldn't read the pictures inside that document.");
    const { source, width, height } = composite;
    const asset = assetOf({ name, src: source, width, height });
    const whole = { x: 0, y: 0, w: 100, h: 100, fit: "cover", z: 10 } as const;
    layers.splice(
      0,
      layers.length,
      createLayer("image", { name: "Background", assetID: asset.id, ...whole }),
    );
    assets[asset.id] = asset;
    warnings.push("This PSD had no readable layers, so it opened flattened.");
  }
  const page = pageSize(structure.header);
  if (page.width < structure.header.width)
    warnings.push(
      `This document was scaled down to ${page.width} × ${page.height} px, the largest page here.`,
    );
  const artboard = {
    ...{ name: title, ...page, background: "#ffffff", transparent: true, layers },
    ...paintedSize(page, ((structure.resolution ?? 0) * page.width) / structure.header.width),
  };
  const doc = normalizeDesign({ ...designFromArtboards([artboard]), assets });
  return { doc, title, warnings, persona: "photo", fromVemble: false };
}

function pageSize({ width, height }: PhotoshopHeader) {
  const scale = Math.min(1, longestPageSide / Math.max(width, height));
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
}

const headerWarnings = ({ colours, depth }: PhotoshopHeader): string[] => [
  ...(colours === "cmyk" ? ["CMYK colours were converted to RGB for the screen."] : []),
  ...(depth > 8 ? [`${depth}-bit channels were reduced to 8-bit.`] : []),
];

type NamedAsset = Asset & { readonly id: string };

function assetOf({
  name,
  src,
  width,
  height,
}: {
  name: string;
  src: string;
  width: number;
  height: number;
}): NamedAsset {
  const assetID = `psd:${newID()}`;
  return {
    id: assetID,
    src,
    metadata: { provider: "upload", assetID, name, assetType: "image", width, height },
  };
}

type Box = Pick<Layer, "x" | "y" | "w" | "h">;
type PageSize = Pick<PhotoshopHeader, "width" | "height">;

interface Built {
  readonly layers: Layer[];
  readonly assets: Record<string, Asset>;
  /** A sentence for each kind of thing that was left out or replaced */
  readonly losses: readonly string[];
}

function buildLayers(
  records: readonly PhotoshopRecord[],
  pixels: ReadonlyMap<PhotoshopRecord, RecordPixels>,
  header: PhotoshopHeader,
): Built {
  const page: PageSize = header;
  const layers: Layer[] = [];
  const assets: Record<string, Asset> = {};
  const lost = new Map<string, Set<string>>();
  const lose = (what: string, names: readonly string[]) => {
    const known = lost.get(what) ?? new Set<string>();
    for (const name of names) known.add(name);
    if (names.length) lost.set(what, known);
  };
  const groups: string[] = [];
  const groupMasks = new Map<string, { mask: StoredMask; record: PhotoshopRecord }>();
  let z = 10;
  const boxOf = (edges: Edges) => ({
    x: (100 * edges.left) / page.width,
    y: (100 * edges.top) / page.height,
    w: (100 * (edges.right - edges.left)) / page.width,
    h: (100 * (edges.bottom - edges.top)) / page.height,
  });
  const add = (
    kind: Layer["kind"],
    record: PhotoshopRecord,
    fields: LayerPatch,
    mask: StoredMask | null = null,
  ): void => {
    const bare = createLayer(kind, { ...commonFields(record), parent: groups.at(-1), z, ...fields });
    const layer = mask ? { ...bare, mask: layerMask(mask, record, bare, page) } : bare;
    z += 10;
    layers.push(layer);
  };

  for (const record of records) {
    const { divider, fill, adjustment } = record;
    const { picture = null, mask = null, failed = false } = pixels.get(record) ?? {};
    if (divider === "end") {
      const place = { x: 0, y: 0, w: 1, h: 1 };
      const group = createLayer("group", { ...place, name: "Group", parent: groups.at(-1), z });
      layers.push(group);
      groups.push(group.id);
      z += 10;
      continue;
    }
    if (adjustment) {
      lose("Adjustment layers were left out", [adjustment]);
      continue;
    }
    lose("Layer effects were left out", record.effects);
    const { foreign } = blendModeOf(record.blend);
    if (record.ranges.others) lose("Blend-if was kept for one channel", [record.name]);
    if (foreign) lose("Blend modes were replaced by the nearest", [foreign]);
    if (divider) {
      const id = groups.pop();
      const place = layers.findIndex((layer) => layer.id === id);
      if (place < 0) continue;
      const fields = groupFields(record, layers.slice(place + 1));
      const { artboard } = record;
      const look =
        artboard?.background && fillOf({ key: "SoCo", settings: { Clr: artboard.background } }, header);
      // Below all others in its group
      if (look && !isEmpty(artboard))
        layers.push(
          createLayer("shape", {
            name: "Background",
            shape: "rect",
            ...boxOf(artboard),
            ...look,
            parent: id,
            z: 0,
          }),
        );
      layers[place] = { ...layers[place]!, ...fields, z };
      z += 10;
      if (mask) groupMasks.set(id!, { mask, record });
    } else if (picture) {
      const { source: src, ...size } = picture;
      const asset = assetOf({ name: record.name, src, ...size });
      assets[asset.id] = asset;
      add("image", record, { ...boxOf(record), assetID: asset.id, fit: "cover" }, mask);
      if (record.isText) lose("Text came as pictures", [record.name]);
    } else if (failed) {
      lose("Layers that couldn't be read were left out", [record.name]);
    } else if (fill) {
      const look = fillOf(fill, header);
      if (look) add("shape", record, { shape: "rect", ...wholePage, ...look }, mask);
      else lose("Fills that Vemble doesn't have were left out", [record.name]);
    } else {
      const empty = createPaintLayer({ assets: {} }, record.name);
      Object.assign(assets, empty.assets);
      const { assetID, fit, position, paint } = empty.layer;
      add("image", record, { ...wholePage, assetID, fit, position, paint });
    }
  }
  const fitted = fitGroupsToChildren(layers).map((layer): Layer => {
    const own = groupMasks.get(layer.id);
    return own ? { ...layer, mask: layerMask(own.mask, own.record, layer, page) } : layer;
  });
  const losses = [...lost].map(([what, names]) => `${what}: ${listNames([...names])}.`);
  return { layers: fitted, assets, losses };
}

const commonFields = (record: PhotoshopRecord): LayerPatch => {
  const { mode } = blendModeOf(record.blend);
  return {
    name: record.name || "Layer",
    opacity: record.opacity,
    ...(record.fillOpacity < 1 && { fillOpacity: record.fillOpacity }),
    ...(record.hidden && { hidden: true }),
    ...(record.clipped && { clip: true }),
    ...(mode !== "normal" && { blendMode: mode }),
    ...(record.ranges.blendIf && { blendIf: record.ranges.blendIf }),
  };
};

/** A group that passes through lets its layers blend with all that lies below it, faded and masked as well. */
const groupFields = (record: PhotoshopRecord, contents: readonly Layer[]): Partial<Layer> => ({
  ...(commonFields(record) as Partial<Layer>),
  ...(record.blend === "norm" && { isolated: true }),
  ...(record.blend === "pass" && contents.some(({ blendMode }) => blendMode) && { isolated: false }),
  ...(record.divider === "closed" && { collapsed: true }),
});

const wholePage = { x: 0, y: 0, w: 100, h: 100 };

/** Photoshop's masks stand where they are on the page, Vemble's on the layer's own box. */
function layerMask(mask: StoredMask, { mask: stored }: PhotoshopRecord, box: Box, page: PageSize): LayerMask {
  const at = (x: number, y: number) => ({ x: (100 * x) / page.width, y: (100 * y) / page.height });
  const [from, to] = [at(mask.left, mask.top), at(mask.right, mask.bottom)];
  const op = { type: "bitmap", src: mask.source, mode: mask.hides ? "erase" : "restore", from, to } as const;
  const onPage: LayerMask = {
    enabled: !stored?.disabled,
    strokes: [],
    ops: isEmpty(mask) ? [] : [op],
    ...(!mask.hides && { invert: true }),
  };
  return maskInBox(onPage, wholePage, box);
}
