import { cubeNumbers, eachCubeLine } from "../../../render/photo/cube-lines.ts";
import type { LutTable } from "../pictures.ts";

export interface VideoLut extends LutTable {
  /** What the file calls itself, often nothing */
  readonly title: string;
}

const [smallest, largest] = [2, 129];

/** Reads the text of a `.cube` file with a 3D table; fails with a sentence for the user. */
export function parseVideoCubeLut(text: string): VideoLut {
  let title = "";
  let size = 0;
  let low = [0, 0, 0];
  let high = [1, 1, 1];
  let data = new Float32Array(0);
  let read = 0;
  eachCubeLine(text, (word, rest) => {
    if (word === "TITLE") title = rest.replace(/^"|"$/g, "");
    else if (word === "LUT_1D_SIZE") throw new Error("That's a 1D LUT — Kivo takes 3D .cube LUTs.");
    else if (word === "LUT_3D_SIZE") {
      size = cubeNumbers(rest)[0];
      // A size out of range is told below, before any memory is asked for.
      if (Number.isInteger(size) && size >= smallest && size <= largest)
        data = new Float32Array(size ** 3 * 4);
    } else if (word === "DOMAIN_MIN") low = cubeNumbers(rest);
    else if (word === "DOMAIN_MAX") high = cubeNumbers(rest);
    else if (!word && read < data.length) {
      const [r, g, b] = cubeNumbers(rest);
      if (!Number.isFinite(r + g + b)) return;
      data.set([r, g, b, 1], read);
      read += 4;
    }
  });
  if (!data.length || read < data.length) throw new Error("That .cube file doesn't look complete.");
  for (let channel = 0; channel < 3; channel++) {
    const from = low[channel] || 0;
    const range = (high[channel] ?? 1) - from || 1;
    if (from === 0 && range === 1) continue;
    for (let i = channel; i < data.length; i += 4) data[i] = (data[i] - from) / range;
  }
  return { data, size, title };
}
