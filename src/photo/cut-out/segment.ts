import {
  type ColourMixture,
  type Colours,
  fitColourMixture,
  mixtureNegLogLikelihood,
} from "./colour-mixture.ts";
import { createMinimumCut, directions } from "./minimum-cut.ts";

/** What is known of a pixel before the search */
export const label = { maybeBackground: 0, background: 1, subject: 2, maybeSubject: 3 } as const;

/** Cost of parting two equal neighbours */
const smoothness = 50;
/** Cost of giving a pixel to the side on which it surely isn't */
const certain = 1e7;

/** The border is taken for background, all else for the subject until colours tell more. */
export function borderTrimap(w: number, h: number, fraction = 0.03): Uint8Array {
  const across = Math.max(1, Math.round(w * fraction));
  const down = Math.max(1, Math.round(h * fraction));
  return Uint8Array.from({ length: w * h }, (_, i) => {
    const x = i % w;
    const y = (i - x) / w;
    const isBorder = x < across || y < down || x >= w - across || y >= h - down;
    return isBorder ? label.background : label.maybeSubject;
  });
}

/**
 * Finds the subject of a small picture (RGBA): by turns the colours of both sides are learnt, and the cut that fits them
 * best is found. `lean` says how much more than by its colour each pixel belongs to the subject. Answers 1 for the
 * subject's pixels.
 */
export function grabCutSegment(
  data: Uint8ClampedArray,
  w: number,
  h: number,
  labels: Uint8Array,
  lean?: Float32Array,
  iterations = 4,
): Uint8Array {
  const colours = new Float32Array(w * h * 3);
  for (let i = 0; i < w * h; i++)
    for (let part = 0; part < 3; part++) colours[3 * i + part] = data[4 * i + part];
  const cut = createMinimumCut(w, h, edgeCosts(colours, w, h));
  let found = Uint8Array.from(labels, (known) =>
    known === label.subject || known === label.maybeSubject ? 1 : 0,
  );
  let mixtures: readonly [subject: ColourMixture, background: ColourMixture] | null = null;
  for (let iteration = 0; iteration < iterations; iteration++) {
    const subject = fitColourMixture(colours, pixelsOf(found, 1));
    const background = fitColourMixture(colours, pixelsOf(found, 0));
    if (!subject.length || !background.length) break;
    mixtures = [subject, background];
    found = cut(terminalCosts(colours, labels, subject, background, lean));
  }
  if (!mixtures) return found;
  // A subject that the edge cuts off goes on into the border: it alone is free now, what was found stays.
  const settled = Uint8Array.from(labels, (known, i) => {
    if (known === label.background) return label.maybeBackground;
    return found[i] ? label.subject : label.background;
  });
  return cut(terminalCosts(colours, settled, ...mixtures, lean));
}

function pixelsOf(found: Uint8Array, side: number): Int32Array {
  const pixels = new Int32Array(found.length);
  let count = 0;
  for (let i = 0; i < found.length; i++) if (found[i] === side) pixels[count++] = i;
  return pixels.subarray(0, count);
}

function edgeCosts(colours: Colours, w: number, h: number): Float32Array {
  const difference = (a: number, b: number): number => {
    const r = colours[3 * a] - colours[3 * b];
    const g = colours[3 * a + 1] - colours[3 * b + 1];
    const blue = colours[3 * a + 2] - colours[3 * b + 2];
    return r * r + g * g + blue * blue;
  };
  const eachPair = (visit: (pixel: number, next: number, k: number) => void): void => {
    for (let k = 0; k < 4; k++) {
      const [dx, dy] = directions[k];
      for (let y = 0; y < h - dy; y++)
        for (let x = Math.max(0, -dx); x < w - Math.max(0, dx); x++)
          visit(y * w + x, (y + dy) * w + x + dx, k);
    }
  };
  let sum = 0;
  let count = 0;
  eachPair((pixel, next) => {
    sum += difference(pixel, next);
    count++;
  });
  const contrast = 1 / (2 * Math.max(1e-6, sum / Math.max(1, count)));
  const capacities = new Float32Array(w * h * 8);
  eachPair((pixel, next, k) => {
    const cost = (smoothness / (k % 2 ? Math.SQRT2 : 1)) * Math.exp(-contrast * difference(pixel, next));
    capacities[pixel * 8 + k] = capacities[next * 8 + k + 4] = cost;
  });
  return capacities;
}

/** How much more each pixel belongs to the subject than to the background */
function terminalCosts(
  colours: Colours,
  labels: Uint8Array,
  subject: ColourMixture,
  background: ColourMixture,
  lean?: Float32Array,
): Float64Array {
  return Float64Array.from(labels, (known, i) => {
    if (known === label.background) return -certain;
    if (known === label.subject) return certain;
    const [r, g, b] = [colours[3 * i], colours[3 * i + 1], colours[3 * i + 2]];
    const byColour = mixtureNegLogLikelihood(background, r, g, b) - mixtureNegLogLikelihood(subject, r, g, b);
    return byColour + (lean ? lean[i] : 0);
  });
}
