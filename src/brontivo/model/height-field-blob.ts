/*
 * Packs a grid of heights into text and back, as signed 16-bit whole steps, low byte first, in
 * base64.
 */
import { base64ToBytes, bytesToBase64 } from "../../base/data-url.ts";
import { clamp } from "../../base/maths.ts";
import type { HeightFieldBlob } from "./records/index.ts";

/** Heights in metres, (resolution + 1)² of them, row after row; flat ground where the data can't be read */
export function decodeHeightField({ resolution, step, data }: HeightFieldBlob): Float32Array {
  const heights = new Float32Array((resolution + 1) ** 2);
  const bytes = bytesOf(data);
  // Data that is too short counts as unreadable as a whole; longer data is read as far as needed.
  if (bytes.length < heights.length * 2) return heights;
  const samples = new DataView(bytes.buffer, bytes.byteOffset);
  for (let index = 0; index < heights.length; index++)
    heights[index] = samples.getInt16(index * 2, true) * step;
  return heights;
}

/**
 * The resolution isn't checked against the heights, so the caller must pass the matching one. With
 * a step of 0.01, 1.234 is kept as 123 and heights end at ±327.67.
 */
export function encodeHeightField(
  heights: ArrayLike<number>,
  resolution = 128,
  step = 0.01,
): HeightFieldBlob {
  const bytes = new Uint8Array(heights.length * 2);
  const samples = new DataView(bytes.buffer);
  for (let index = 0; index < heights.length; index++)
    samples.setInt16(index * 2, clamp(Math.round(heights[index]! / step), -32767, 32767), true);
  return { resolution, step, data: bytesToBase64(bytes) };
}

function bytesOf(data: string): Uint8Array {
  try {
    return base64ToBytes(data);
  } catch {
    return new Uint8Array();
  }
}
