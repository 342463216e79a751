/*
 * Reads an OpenRaster file, a zip with a layer list in XML and a picture for each layer, into a
 * design with one artboard. The nested stacks are walked from the lowest layer up into one flat
 * list, where each layer names its parent, while the pictures are stored beside it as assets.
 * Groups get their real boxes only after the walk. A damaged zip or a missing layer list ends the
 * import with an error, but a layer without a readable picture is just left out and named in a
 * warning.
 */
import { counted } from "../../base/counted.ts";
import { titleFromFileName } from "../../base/file-names.ts";
import { newID } from "../../base/id.ts";
import { clamp } from "../../base/maths.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { pageSide } from "../../design/page-side.ts";
import type { Asset, BlendMode, Layer } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { listNames } from "../flat-layers.ts";
import type { ImportResult } from "../import-result.ts";
import { paintedSize } from "../shared/printed-size.ts";
import { readZip, type ZipEntries } from "../shared/zip.ts";
import { operationOf } from "./write-ora.ts";

export async function importOpenRaster(name: string, file: Blob): Promise<ImportResult> {
  const title = titleFromFileName(name);
  const entries = await readZip(file).catch(() => {
    throw new Error(`${name} couldn't be opened: it may be damaged.`);
  });
  const stack = entries.get("stack.xml");
  if (!stack) throw new Error("This OpenRaster file has no layer list (stack.xml).");
  // DOMParser doesn't throw on broken XML, so the check for an image element below has to catch
  // it.
  const xml = new DOMParser().parseFromString(new TextDecoder().decode(stack), "text/xml");
  const image = xml.querySelector("image");
  if (!image) throw new Error("This OpenRaster file's layer list is damaged.");
  const page = { width: pageSide(numberOf(image, "w")), height: pageSide(numberOf(image, "h")) };
  // Without a root stack the design opens with no layers instead of failing.
  const root = [...image.children].find(({ localName }) => localName === "stack");
  const built = await readLayers(root, entries, page);
  const layers = fitGroupsToChildren(built.layers);
  const artboard = {
    ...{ name: title, ...page, background: "#ffffff", transparent: true, layers },
    ...paintedSize(page, numberOf(image, "xres")),
  };
  // Counts stored pictures, so groups and lost layers aren't in the number.
  const warnings = [
    ...(built.lost.length ? [`Layers that couldn't be read were left out: ${listNames(built.lost)}.`] : []),
    `Opened ${counted(Object.keys(built.assets).length, "layer")} from OpenRaster.`,
  ];
  const doc = normalizeDesign({ ...designFromArtboards([artboard]), assets: built.assets });
  return { doc, title, warnings, persona: "paint", fromVemble: false };
}

/**
 * Reads a leading number, so "12px" gives 12; a missing, unreadable or infinite value gives
 * `usual`.
 */
function numberOf(element: Element, name: string, usual = 0): number {
  const value = Number.parseFloat(element.getAttribute(name) ?? "");
  return Number.isFinite(value) ? value : usual;
}

const mostLayers = 10_000;
/**
 * The root's children have depth 0. A stack at depth 24 still becomes a group, but what it holds
 * is skipped.
 */
const deepest = 24;

async function readLayers(
  root: Element | undefined,
  entries: ZipEntries,
  page: { readonly width: number; readonly height: number },
) {
  const layers: Layer[] = [];
  const assets: Record<string, Asset> = {};
  const lost: string[] = [];

  async function walk(stack: Element, parent: string | undefined, depth: number): Promise<void> {
    // The highest stands first in the file.
    for (const element of [...stack.children].reverse()) {
      const isGroup = element.localName === "stack";
      if ((!isGroup && element.localName !== "layer") || layers.length >= mostLayers || depth > deepest)
        continue;
      // Depends on the list's length at this moment: the first layer gets 10, the next 20, so
      // later ones lie higher. A lost picture adds nothing to the list and leaves no gap.
      const common = { ...fieldsOf(element), parent, z: 10 * (layers.length + 1) };
      if (isGroup) {
        const isolated = element.getAttribute("isolation") === "isolate" && { isolated: true };
        // The box is unknown until the children are read; fitGroupsToChildren gets the finished
        // list for that.
        const group = createLayer("group", { ...common, ...isolated, x: 0, y: 0, w: 1, h: 1 });
        layers.push(group);
        // Has to finish before the next sibling is read, as both take their z from the same
        // growing list.
        await walk(element, group.id, depth + 1);
        continue;
      }
      const picture = await readPicture(entries.get(element.getAttribute("src") ?? ""));
      if (!picture) {
        lost.push(common.name);
        continue;
      }
      const { source: src, width, height } = picture;
      // New for each layer, so two layers with the same src get an asset each.
      const assetID = `ora:${newID()}`;
      const about = {
        provider: "upload",
        assetID,
        name: common.name,
        assetType: "image",
        width,
        height,
      } as const;
      assets[assetID] = { id: assetID, src, metadata: about };
      // Positions and sizes are percentages of the page: an x of 50 pixels on a page 200 wide
      // becomes 25.
      const x = (100 * Math.round(numberOf(element, "x"))) / page.width;
      const y = (100 * Math.round(numberOf(element, "y"))) / page.height;
      const [w, h] = [(100 * width) / page.width, (100 * height) / page.height];
      layers.push(createLayer("image", { ...common, x, y, w, h, assetID, fit: "cover" }));
    }
  }

  if (root) await walk(root, undefined, 0);
  return { layers, assets, lost };
}

/**
 * The writer's own mapping turned round, so that reading follows whatever operationOf gives.
 */
const modes = new Map(layerBlendModes.map((mode): [string, BlendMode] => [operationOf(mode), mode]));

function fieldsOf(element: Element) {
  // A missing or unknown operation counts as normal, which is then left out of the fields.
  const blendMode = modes.get(element.getAttribute("composite-op") ?? "") ?? "normal";
  return {
    name: element.getAttribute("name") || "Layer",
    opacity: clamp(numberOf(element, "opacity", 1), 0, 1),
    ...(element.getAttribute("visibility") === "hidden" && { hidden: true }),
    ...(blendMode !== "normal" && { blendMode }),
  };
}

async function readPicture(bytes: Uint8Array<ArrayBuffer> | undefined) {
  if (!bytes) return null;
  try {
    const source = await pictures.add(new Blob([bytes], { type: "image/png" }));
    // Decoding proves that the picture can be read and gives its true size, which the layer takes
    // over.
    const picture = await pictures.decode(source);
    return { source, width: picture.width, height: picture.height };
  } catch {
    return null;
  }
}
