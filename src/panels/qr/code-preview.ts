/*
 * Turns a code's settings into a small design of its own, draws that on the ground it will stand
 * on, and reads the picture back to tell whether it still scans as intended. The designed code
 * carries its payload along, and that is what the text read back is compared with. Both hooks
 * depend on the identity of what they are given, so callers should pass the same spec, ground and
 * image cache until something really changes.
 */
import { useEffect, useMemo, useState } from "react";
import { clamp } from "../../base/maths.ts";
import { designFromArtboards } from "../../design/document.ts";
import { buildQrLayers } from "../../design/qr/code-layers.ts";
import { TooMuchText } from "../../design/qr/matrix.ts";
import { qrPayload } from "../../design/qr/payload.ts";
import type { QrSpec } from "../../design/qr/spec.ts";
import type { Design } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { codeSide, previewSide } from "./code-place.ts";
import { readCode } from "./read-code.ts";

/** Milliseconds without a change before the code is drawn */
const pause = 180;

/**
 * Payload is the text the code was made of; the preview compares it with what it reads.
 */
interface DesignedCode {
  readonly doc: Design;
  readonly payload: string;
  readonly version: number;
  /** Squares a side */
  readonly size: number;
}

/** The code on a page of its own */
export function designCode(spec: QrSpec): DesignedCode {
  const page = {
    name: "QR",
    width: previewSide,
    height: previewSide,
    background: "#ffffff",
    transparent: true,
  };
  // (720 - 640) / 2 leaves a strip of 40 pixels on each side.
  const edge = (previewSide - codeSide) / 2;
  const box = { x: edge, y: edge, size: codeSide };
  // The logo's layer refers to its picture by this ID, so the assets below must use the same one.
  const { group, parts, ...made } = buildQrLayers(spec, page, box, "qr-logo");
  const doc = designFromArtboards([{ ...page, layers: [group, ...parts] }]);
  const assets: Design["assets"] = spec.logo ? { "qr-logo": { id: "qr-logo", src: spec.logo.src } } : {};
  return { ...made, doc: { ...doc, assets } };
}

/** The code, the text that says why there is none, or null without anything to open */
export function useDesignedCode(spec: QrSpec): DesignedCode | string | null {
  return useMemo(() => {
    if (!qrPayload(spec.content)) return null;
    try {
      return designCode(spec);
    } catch (error) {
      return error instanceof TooMuchText ? error.message : "That can't be made into a QR code.";
    }
  }, [spec]);
}

interface Preview {
  readonly picture: HTMLCanvasElement | null;
  /** What was read back from the picture, and whether that is what it was made of; undefined while unknown */
  readonly read?: "same" | "other" | "nothing";
  readonly failed?: boolean;
}

/** Draws the code on its ground, a canvas or a colour, as it will stand on the page, and reads it back. */
export function useCodePreview(
  code: DesignedCode | string | null,
  ground: HTMLCanvasElement | string,
  images: ImageCache,
): Preview {
  const [preview, setPreview] = useState<Preview>({ picture: null });
  useEffect(() => {
    // Without a code the old picture goes at once, with no pause.
    if (!code || typeof code === "string") {
      setPreview({ picture: null });
      return;
    }
    const { signal, abort } = stopper();
    const show = async () => {
      const picture = await drawCode(code.doc, ground, images);
      if (signal.aborted) return;
      // The picture is shown before it has been read. The former result stays until the new one is
      // known, so that the message doesn't flicker with each change.
      setPreview(({ read }) => ({ picture, read }));
      // A reader that fails gives undefined, which leaves the result unknown; null means that it
      // found no code.
      const text = await readCode(picture, signal).catch(() => undefined);
      if (signal.aborted) return;
      // Matching text gives "same", null "nothing" and any other text "other". For undefined or an
      // empty text the result is falsy, and the key is left out below.
      const read = text === code.payload ? "same" : text === null ? "nothing" : text && "other";
      setPreview({ picture, ...(read && { read: read as Preview["read"] }) });
    };
    const timer = setTimeout(() => {
      show().catch(() => signal.aborted || setPreview({ picture: null, failed: true }));
    }, pause);
    // Runs before the next change too: a waiting draw never starts, and a running one stops at its
    // next check of the signal.
    return () => {
      clearTimeout(timer);
      abort();
    };
  }, [code, ground, images]);
  return preview;
}

/**
 * The abort is wrapped in a function because it is taken out of the object, and the controller's
 * own method fails without its controller.
 */
function stopper(): { signal: AbortSignal; abort: () => void } {
  const controller = new AbortController();
  return { signal: controller.signal, abort: () => controller.abort() };
}

export async function drawCode(
  doc: Design,
  ground: HTMLCanvasElement | string,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  // A ratio of 1.5 gives a picture of 1080 pixels a side; a ratio of 3 is held at 2, which gives
  // 1440.
  const scale = clamp(devicePixelRatio, 1, 2);
  if (typeof ground === "string")
    return renderArtboard(doc, doc.artboards[0], images, { scale, background: ground });
  // The page is transparent, so the ground drawn first stays visible between the parts of the
  // code.
  const drawn = await renderArtboard(doc, doc.artboards[0], images, { scale });
  const canvas = createCanvas(previewSide * scale, previewSide * scale);
  const context = context2D(canvas);
  context.drawImage(ground, 0, 0, canvas.width, canvas.height);
  context.drawImage(drawn, 0, 0);
  return canvas;
}
