import { clamp } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboardLayers } from "../document.ts";
import { grownRect, layerRectPx, rectToPercent } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { childLayers, fitGroupsToChildren } from "../layer-tree.ts";
import { findArtboard, withDescendants } from "../operations/find.ts";
import type { Artboard, Design, Layer, LayerRect, Rect } from "../records/index.ts";
import { qrGeometry } from "./contours.ts";
import { qrMatrix } from "./matrix.ts";
import { qrPayload } from "./payload.ts";
import { type QrSpec, readQrSpec } from "./spec.ts";

type Page = Pick<Artboard, "width" | "height">;

const partNames = {
  background: "QR background",
  dots: "QR dots",
  eyes: "QR eyes",
  plate: "Logo plate",
  logo: "Logo",
} as const;

/** Percent of the code that a plate reaches beyond its logo, and the logo stays inside its place */
const [plateEdge, logoEdge] = [1.5, 1];

export interface QrLayers {
  readonly group: Layer;
  /** Lowest first */
  readonly parts: readonly Layer[];
  readonly payload: string;
  readonly version: number;
  /** Squares a side */
  readonly size: number;
}

/** A code as vector layers in a group; `box` is its square in pixels of the page. Fails when the text is too long. */
export function buildQrLayers(
  spec: QrSpec,
  page: Page,
  box: { readonly x: number; readonly y: number; readonly size: number },
  logoAsset?: string,
): QrLayers {
  const payload = qrPayload(spec.content);
  const level = spec.logo ? "H" : spec.level;
  const matrix = qrMatrix(payload, level);
  const side = clamp(spec.logo?.size ?? 0, 8, 30);
  const place = { x: 50 - side / 2, y: 50 - side / 2, w: side, h: side };
  const plate = grownRect(place, plateEdge);
  const clear = spec.logo ? (spec.logo.plate ? plate : place) : undefined;
  const { dots, eyes } = qrGeometry(spec, matrix, clear);

  const whole: Rect = { x: 0, y: 0, w: 100, h: 100 };
  const onPage = ({ x, y, w, h }: Rect): Rect =>
    rectToPercent(
      { ...page, x: 0, y: 0 },
      {
        x: box.x + (x / 100) * box.size,
        y: box.y + (y / 100) * box.size,
        w: (w / 100) * box.size,
        h: (h / 100) * box.size,
      },
    );
  const group = createLayer("group", { name: "QR code", ...onPage(whole), qr: { ...spec, level } });
  const line = { stroke: "none", strokeWidth: 0 };
  const parts: Layer[] = [];
  const add = (kind: Layer["kind"], at: Rect, fields: Partial<Layer>) =>
    parts.push(createLayer(kind, { ...onPage(at), ...fields, parent: group.id, z: 10 * (parts.length + 1) }));
  if (spec.background && spec.background !== "transparent")
    add("shape", whole, {
      name: partNames.background,
      shape: "rect",
      background: spec.background,
      radius: 6,
    });
  add("vector", whole, {
    name: partNames.dots,
    path: { contours: dots, fillRule: "nonzero" },
    fill: spec.colour,
    ...(spec.gradient && { fillGradient: spec.gradient }),
    ...line,
  });
  add("vector", whole, {
    name: partNames.eyes,
    path: { contours: eyes, fillRule: "evenodd" },
    fill: spec.eyeColour,
    ...line,
  });
  if (spec.logo?.plate)
    add("shape", plate, {
      name: partNames.plate,
      shape: "rect",
      background: spec.logo.plateColour,
      radius: 22,
    });
  if (spec.logo && logoAsset)
    add("image", grownRect(place, -logoEdge), {
      name: partNames.logo,
      assetID: logoAsset,
      fit: "contain",
      radius: 0,
    });
  return { group, parts, payload, version: matrix.version, size: matrix.size };
}

type Parts = Readonly<Partial<Record<keyof typeof partNames, Layer>>>;

/** What is left of a placed code; whatever else was put into its group is the user's own. */
function partsOf(layers: readonly Layer[], group: Layer): Parts {
  const children = childLayers(layers, group.id);
  return Object.fromEntries(
    Object.entries(partNames).flatMap(([part, name]) => {
      const layer = children.find((child) => child.name === name);
      return layer ? [[part, layer]] : [];
    }),
  );
}

/** Where a placed code stands, in board pixels, turned as its parts are: a group has no angle of its own. */
export function placedCodeBox(board: Artboard, group: Layer): LayerRect {
  const { dots, eyes, background } = partsOf(board.layers, group);
  return layerRectPx(board, dots ?? eyes ?? background ?? group);
}

/** The design of a placed code, with the colours and the logo that its parts have been given since. */
export function placedCodeSpec(board: Artboard, group: Layer, assets: Design["assets"]): QrSpec {
  const spec = readQrSpec(group.qr);
  const { background, dots, eyes, plate, logo } = partsOf(board.layers, group);
  if (!dots && !eyes) return spec;
  const painted = (colour: string | undefined, before: string) =>
    colour && colour !== "none" && colour !== "transparent" ? colour : before;
  return {
    ...spec,
    colour: painted(dots?.fill, spec.colour),
    gradient: dots ? (dots.fillGradient ?? null) : spec.gradient,
    eyeColour: painted(eyes?.fillGradient?.stops[0]?.color ?? eyes?.fill, spec.eyeColour),
    background: background && !background.hidden ? background.background || "transparent" : "transparent",
    logo:
      (logo &&
        spec.logo &&
        !logo.hidden && {
          ...spec.logo,
          src: assets[logo.assetID ?? ""]?.src ?? spec.logo.src,
          plate: plate !== undefined && !plate.hidden,
          plateColour: painted(plate?.background, spec.logo.plateColour),
        }) ||
      null,
  };
}

/**
 * Draws a placed code anew. Its group stays the same layer, with all that the user did to it, and each part keeps its
 * angle, effects and place.
 */
export function updateQrCode(
  design: Design,
  boardID: string,
  groupID: string,
  spec: QrSpec,
  logoAsset?: string,
): Design {
  const board = findArtboard(design, boardID);
  const group = board?.layers.find(({ id }) => id === groupID);
  if (!board || !group) return design;
  const { x, y, w, rotation } = placedCodeBox(board, group);
  const made = buildQrLayers(spec, board, { x: x - board.x, y: y - board.y, size: w }, logoAsset);
  const parts = partsOf(board.layers, group);
  const old = Object.values(parts);
  const shown = design.assets[parts.logo?.assetID ?? ""]?.src;
  // What was cut out of the old logo is nothing to another one.
  const isOtherLogo = spec.logo && shown !== spec.logo.src;
  const ofOldLogo = { crop: undefined, mask: undefined, processedSrc: undefined, retouch: undefined };
  const renewed = made.parts.map((part): Layer => {
    const before = old.find(({ name, kind }) => name === part.name && kind === part.kind);
    const { id, rotation: _upright, opacity, locked, ...drawn } = part;
    const look = { hidden: undefined, flipX: undefined, flipY: undefined, fillGradient: undefined };
    return before
      ? patchRecord(before, {
          ...look,
          ...(before === parts.logo && isOtherLogo && ofOldLogo),
          ...drawn,
          parent: groupID,
          rotation,
        })
      : { ...drawn, id, opacity, locked, parent: groupID, rotation };
  });
  const gone = withDescendants(
    board.layers,
    old.map(({ id }) => id),
  );
  return updateArtboardLayers(design, boardID, (layers) =>
    fitGroupsToChildren([
      ...layers
        .filter(({ id }) => !gone.has(id))
        .map((layer) => (layer.id === groupID ? { ...layer, qr: made.group.qr } : layer)),
      ...renewed,
    ]),
  );
}
