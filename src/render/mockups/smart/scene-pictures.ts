import type { Quad } from "../../../design/homography.ts";
import { slotFit as fitOfShapes } from "../../../design/smart-part.ts";
import type { DecodedPicture } from "../../../store/pictures.ts";
import { blendToComposite, context2D, createCanvas, pictureSize } from "../../canvas.ts";
import { drawImageInQuad } from "../../quad.ts";
import { fill, quadSize } from "./painting.ts";
import type { MockupSlot, SmartMockupScene } from "./scene.ts";

interface SceneLayerOptions {
  readonly width?: number;
  /** Screens are lit. */
  readonly lit?: boolean | undefined;
}

/** One painter of a scene alone, usually at full size */
export function renderSceneLayer(
  scene: SmartMockupScene,
  layer: "back" | "over",
  colour: string,
  { width = scene.width, lit }: SceneLayerOptions = {},
): HTMLCanvasElement {
  const canvas = createCanvas(width, Math.round((scene.height * width) / scene.width));
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  context.scale(canvas.width / scene.width, canvas.height / scene.height);
  scene[layer]?.(context, colour);
  if (lit) for (const { quad, screen } of scene.slots) if (screen) fill(context, "#ffffff", quad);
  return canvas;
}

/** Of another shape than its slot, a design stays whole, and a photo is cropped. */
export function slotFit(
  { quad, straight }: MockupSlot,
  art: { readonly w: number; readonly h: number },
  photo = false,
): "fill" | "cover" | "contain" {
  const fit = fitOfShapes(quadSize(quad), art, straight ? 1.02 : undefined);
  return photo && fit === "contain" ? "cover" : fit;
}

/** What goes into a scene: the same pictures in every slot */
export interface SceneArt {
  readonly front: DecodedPicture;
  readonly spine: DecodedPicture;
  readonly photo?: boolean;
  /** Dark and without a ground: screens are lit behind it. */
  readonly needsLight?: boolean;
}

/** The artwork in the scene's places, each on a canvas of its own */
function placeArt(scene: SmartMockupScene, art: SceneArt, width: number) {
  const scale = width / scene.width;
  const place = (picture: DecodedPicture, quad: Quad, fit: ReturnType<typeof slotFit>) => {
    const canvas = createCanvas(width, Math.round(scene.height * scale));
    const context = context2D(canvas);
    context.scale(scale, scale);
    const fitted = fitToSlot(picture, quad, scale, fit);
    drawImageInQuad(context, fitted, quad);
    return canvas;
  };
  return [
    ...(scene.spines ?? []).map((quad) => ({
      canvas: place(art.spine, quad, "fill"),
      composite: blendToComposite(undefined),
    })),
    ...scene.slots.map((slot) => ({
      canvas: place(art.front, slot.quad, slotFit(slot, pictureSize(art.front), art.photo)),
      composite: blendToComposite(slot.blend),
    })),
  ];
}

/** At about the size in which it will be seen: pictures that are shrunk while they are warped look rough. */
function fitToSlot(
  picture: DecodedPicture,
  quad: Quad,
  scale: number,
  fit: ReturnType<typeof slotFit>,
): HTMLCanvasElement {
  const { width, height } = quadSize(quad);
  const canvas = createCanvas(1.5 * scale * width, 1.5 * scale * height);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  const { w, h } = pictureSize(picture);
  const choose = fit === "cover" ? Math.max : Math.min;
  const zoom = choose(canvas.width / w, canvas.height / h);
  const [wide, high] = fit === "fill" ? [canvas.width, canvas.height] : [w * zoom, h * zoom];
  context.drawImage(picture, (canvas.width - wide) / 2, (canvas.height - high) / 2, wide, high);
  return canvas;
}

/** Draws one scene again and again at one size. Only the backdrop is painted anew when its colour changes. */
export function createScenePreview(scene: SmartMockupScene, width: number) {
  let over: HTMLCanvasElement | null = null;
  let placed: { readonly art: SceneArt; readonly layers: ReturnType<typeof placeArt> } | null = null;
  return (colour: string, art: SceneArt | null): HTMLCanvasElement => {
    const canvas = renderSceneLayer(scene, "back", colour, { width, lit: art?.needsLight });
    over ??= renderSceneLayer(scene, "over", colour, { width });
    if (art && placed?.art !== art) placed = { art, layers: placeArt(scene, art, width) };
    const context = context2D(canvas);
    context.resetTransform();
    for (const layer of art && placed ? placed.layers : []) {
      context.globalCompositeOperation = layer.composite;
      context.drawImage(layer.canvas, 0, 0);
    }
    context.globalCompositeOperation = "source-over";
    if (!art) {
      context.fillStyle = "rgba(200,178,255,.5)";
      const scale = width / scene.width;
      for (const { quad } of scene.slots) {
        context.beginPath();
        for (const { x, y } of quad) context.lineTo(x * scale, y * scale);
        context.fill();
      }
    }
    context.drawImage(over, 0, 0);
    return canvas;
  };
}
