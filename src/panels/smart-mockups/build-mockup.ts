import { newID } from "../../base/id.ts";
import { updateArtboardLayers } from "../../design/document.ts";
import { pointsBounds, rectToPercent } from "../../design/geometry.ts";
import type { Quad } from "../../design/homography.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { addArtboard } from "../../design/operations/artboards.ts";
import { findArtboard } from "../../design/operations/find.ts";
import type { Artboard, Design, Layer, PictureRef } from "../../design/records/index.ts";
import { mockupBackdrop, smartPart } from "../../design/smart-part.ts";
import type { MockupSlot, SmartMockupScene } from "../../render/mockups/smart/scene.ts";
import { renderSceneLayer, slotFit } from "../../render/mockups/smart/scene-pictures.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";

/** What a mockup shows: an artboard, whose later edits show too, or a picture */
export type MockupSource =
  | { readonly boardID: string }
  | {
      readonly assetSrc: PictureRef;
      readonly assetName: string;
      /** Pixels */
      readonly size: { readonly w: number; readonly h: number };
    };

/** The painted parts of a scene, encoded: too slow for the moment in which the design changes */
export interface PaintedScene {
  readonly back: PictureRef;
  readonly over: PictureRef | null;
}

/** `lit`: screens are, behind dark art without a ground. */
export async function paintScene(
  scene: SmartMockupScene,
  colour: string,
  lit?: boolean,
): Promise<PaintedScene> {
  const encoded = async (layer: "back" | "over", options: Parameters<typeof encodePicture>[1]) =>
    pictures.add(
      await encodePicture(renderSceneLayer(scene, layer, colour, { lit: lit && layer === "back" }), options),
    );
  const [back, over] = await Promise.all([
    encoded("back", { type: "image/jpeg", quality: 0.9 }),
    scene.over ? encoded("over", { type: "image/png" }) : null,
  ]);
  return { back, over };
}

/** A new artboard beside the reference, with the scene and the source in its places. */
export function buildMockupArtboard(
  design: Design,
  reference: Artboard,
  scene: SmartMockupScene,
  painted: PaintedScene,
  source: MockupSource,
): { doc: Design; boardID: string } {
  const { name, width, height } = scene;
  const { doc, id: boardID } = addArtboard(design, reference, { width, height, name: `${name} mockup` });
  const assets = { ...doc.assets };
  const addAsset = (kind: string, src: PictureRef, title: string, provider: "vemble" | "upload") => {
    const id = `${kind}:${newID()}`;
    assets[id] = { id, src, metadata: { provider, assetID: id, name: title, assetType: "image" } };
    return id;
  };
  const layers: Layer[] = [];
  const add = (fields: Partial<Layer>) =>
    layers.push(createLayer("image", { ...fields, z: 10 * (layers.length + 1) }));
  const whole = { x: 0, y: 0, w: 100, h: 100, fit: "cover", locked: true } as const;
  const inPlace = (quad: Quad): Partial<Layer> => {
    const bounds = pointsBounds(quad);
    const percent = ({ x, y }: { readonly x: number; readonly y: number }) => ({
      x: ((x - bounds.x) / bounds.w) * 100,
      y: ((y - bounds.y) / bounds.h) * 100,
    });
    return {
      ...rectToPercent({ x: 0, y: 0, width, height }, bounds),
      quad: quad.map(percent),
      position: "center",
    };
  };
  const inSlot = ({ name, quad, blend }: MockupSlot): Partial<Layer> => ({
    ...inPlace(quad),
    name,
    ...(blend && { blendMode: blend }),
  });

  const back = addAsset(mockupBackdrop, painted.back, `${name} backdrop`, "vemble");
  add({ ...whole, name: "Backdrop", assetID: back });
  if ("boardID" in source) {
    const board = findArtboard(design, source.boardID) ?? reference;
    const front = smartPart(board, "front");
    for (const quad of scene.spines ?? [])
      add({ ...inPlace(quad), name: "Spine", fit: "fill", smart: { boardID: board.id, part: "spine" } });
    for (const slot of scene.slots)
      add({
        ...inSlot(slot),
        fit: slotFit(slot, front),
        smart: { boardID: board.id, part: "front" },
      });
  } else {
    const art = addAsset("mockup-art", source.assetSrc, source.assetName || "Artwork", "upload");
    for (const quad of scene.spines ?? [])
      add({ ...inPlace(quad), name: "Spine", fit: "cover", position: "left", assetID: art });
    for (const slot of scene.slots)
      add({
        ...inSlot(slot),
        fit: slotFit(slot, source.size, true),
        assetID: art,
      });
  }
  if (painted.over) {
    const over = addAsset("mockup-over", painted.over, `${name} light`, "vemble");
    add({ ...whole, name: "Light & shadow", assetID: over });
  }
  const filled = updateArtboardLayers({ ...doc, assets }, boardID, () => layers);
  return { doc: filled, boardID };
}
