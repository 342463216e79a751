/*
 * Turns flat marks into polished metal by giving their silhouette a height and colouring each
 * pixel after its slope. Marks go in order onto two sheets: one collects the ground colour, the
 * alpha of the other says what stands raised. That alpha becomes distances to the nearest edge,
 * then domed and softened heights, and the tilt between neighbouring pixels picks a colour from
 * the chosen surroundings. Pixels that are not raised keep the ground colour, which makes the
 * grooves.
 */
import { clearUnder, isFaint } from "./engraving.ts";
import { type Mark, paintMark } from "./marks.ts";
import { channels, sheet } from "./sheet.ts";

/** What polished metal mirrors, from the ground to the sky */
type Surroundings = readonly (readonly [height: number, colour: string])[];

/**
 * Heights must ascend, start at -1 and end above 1, because the lookup takes the first entry at or
 * above a value held between -1 and 1. The first colour also fills the grooves.
 */
const chromes = {
  sky: [
    [-1, "#12142a"],
    [-0.55, "#3a4276"],
    [-0.2, "#96aad6"],
    [-0.03, "#f6faff"],
    [0.02, "#ffffff"],
    [0.06, "#342c56"],
    [0.3, "#6c68b0"],
    [0.6, "#e8bee8"],
    [0.82, "#ffffff"],
    [1.01, "#bed6f6"],
  ],
  steel: [
    [-1, "#14161c"],
    [-0.5, "#565d6b"],
    [-0.15, "#c3cad6"],
    [0.02, "#ffffff"],
    [0.07, "#2b2f38"],
    [0.35, "#7f8794"],
    [0.7, "#eef1f6"],
    [1.01, "#b9c0cc"],
  ],
  candy: [
    [-1, "#4a1038"],
    [-0.5, "#c23a86"],
    [-0.15, "#ff9fd0"],
    [0.02, "#ffffff"],
    [0.07, "#8a2468"],
    [0.35, "#f06ab4"],
    [0.7, "#ffe3f3"],
    [1.01, "#ffb3dc"],
  ],
  lime: [
    [-1, "#10301c"],
    [-0.5, "#3f8f4e"],
    [-0.15, "#b6f29a"],
    [0.02, "#ffffff"],
    [0.07, "#1f5a3c"],
    [0.35, "#74cf7a"],
    [0.7, "#f1ffd9"],
    [1.01, "#bff0c8"],
  ],
  gold: [
    [-1, "#3a1d08"],
    [-0.5, "#a8661c"],
    [-0.15, "#f4cf7a"],
    [0.02, "#fffdf0"],
    [0.07, "#6b3a0e"],
    [0.35, "#d99a3a"],
    [0.7, "#fff0c2"],
    [1.01, "#f0c368"],
  ],
} satisfies Record<string, Surroundings>;

export type ChromeName = keyof typeof chromes;

/** Every field swells like a cushion of polished metal; grooves run between them. */
export function castInChrome(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  name: ChromeName = "sky",
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const pixels = Math.round(size * scale);
  const [, raised] = sheet(pixels);
  const [canvas, context] = sheet(pixels);
  const surroundings: Surroundings = chromes[name];
  const ground = surroundings[0]![1];
  for (const mark of drawn) {
    const thick = mark.width ? { ...mark, width: Math.max(5, mark.width) } : mark;
    // What is too fine to swell leaves a groove in the metal, and beside it stands as a wire.
    const isFine = mark.width ? mark.width < 3.2 : Math.min(mark.box[2], mark.box[3]) < 5;
    if (isFine) {
      const [groove, cut] = sheet(pixels);
      paintMark(cut, mark, scale, "#fff");
      cut.globalCompositeOperation = "destination-in";
      cut.drawImage(canvas, 0, 0);
      const [wire, own] = sheet(pixels);
      paintMark(own, thick, scale, "#fff");
      own.globalCompositeOperation = "destination-out";
      own.drawImage(canvas, 0, 0);
      raised.globalCompositeOperation = "destination-out";
      raised.drawImage(groove, 0, 0);
      raised.globalCompositeOperation = "source-over";
      raised.drawImage(wire, 0, 0);
    } else {
      // The extra 4.5 straddles the outline, so about 2.25 units of what was raised before go on
      // each side, and the new shape gets a rim of its own to swell from.
      clearUnder(raised, thick, scale, 4.5);
      paintMark(raised, thick, scale, "#fff");
    }
    paintMark(context, thick, scale, ground, 2.5);
  }
  const mask = raised.getImageData(0, 0, pixels, pixels).data;
  const heights = swell(mask, pixels, scale);
  const image = context.getImageData(0, 0, pixels, pixels);
  const { data } = image;
  const colours = surroundings.map(([height, colour]) => [height, channels(colour)] as const);
  for (let row = 1; row < pixels - 1; row++)
    for (let column = 1; column < pixels - 1; column++) {
      const spot = row * pixels + column;
      const place = spot * 4;
      const cover = mask[place + 3]! / 255;
      if (!cover) continue;
      const aside = (heights[spot - 1]! - heights[spot + 1]!) / 2;
      const down = (heights[spot - pixels]! - heights[spot + pixels]!) / 2;
      const long = Math.hypot(aside, down, 1);
      const [x, y] = [column / pixels, row / pixels];
      // Steepness damps the waves: level metal gets up to 0.1 either way, enough to cross the
      // sharp step from white to dark just above 0.
      const waves = (0.1 * Math.sin(x * 9 + y * 13)) / long ** 2;
      // Slopes that face up or left come out positive and mirror the sky, those that face down or
      // right the ground.
      const seen = Math.min(1, Math.max(-1, (-(down * 0.9 + aside * 0.3) / long) * 0.95 + waves));
      // In `sky`, 0.04 finds the entry at 0.06, and the share is (0.04 - 0.02) / (0.06 - 0.02) =
      // 0.5, halfway from white to dark violet.
      const next = Math.max(
        1,
        colours.findIndex(([height]) => height >= seen),
      );
      const [[low, from], [high, to]] = [colours[next - 1]!, colours[next]!];
      const share = (seen - low) / (high - low);
      for (const channel of [0, 1, 2] as const) {
        const colour = from[channel] + (to[channel] - from[channel]) * share;
        data[place + channel] = data[place + channel]! * (1 - cover) + colour * cover;
      }
    }
  context.putImageData(image, 0, 0);
  return canvas;
}

/** Heights that rise quickly at the rim and go on rising to the middle, so that broad shapes mirror all round */
function swell(mask: Uint8ClampedArray, pixels: number, scale: number): Float32Array {
  const dome = (distance: number, reach: number): number =>
    reach * Math.sqrt(1 - (1 - Math.min(1, distance / reach)) ** 2);
  // Both reaches grow with the scale, and so do the heights, which keeps slopes alike at any size.
  // Deep inside a wide shape the height levels off at 0.62 * 15 + 0.5 * 96 = 57.3 units.
  const heights = distances(mask, pixels).map(
    (distance) => 0.62 * dome(distance, 15 * scale) + 0.5 * dome(distance, 96 * scale),
  );
  return softened(heights, pixels, Math.max(1, Math.round(1.9 * scale)));
}

/** Pixels from each place to the nearest one outside, by lower envelopes of parabolas along columns, then rows */
function distances(mask: Uint8ClampedArray, pixels: number): Float32Array {
  const none = 1e9;
  // The sheet's edge does not count as outside, so a shape that runs off it does not slope down
  // there.
  const squares = Float32Array.from({ length: pixels * pixels }, (_, place) =>
    mask[place * 4 + 3]! > 127 ? none : 0,
  );
  const owners = new Int32Array(pixels);
  const borders = new Float32Array(pixels + 1);
  const line = new Float32Array(pixels);
  const along = (start: number, step: number): void => {
    for (let place = 0; place < pixels; place++) line[place] = squares[start + place * step]!;
    let last = 0;
    owners[0] = 0;
    borders[0] = -none;
    borders[1] = none;
    for (let place = 1; place < pixels; place++) {
      const meet = (): number => {
        const owner = owners[last]!;
        return (line[place]! + place ** 2 - line[owner]! - owner ** 2) / (2 * place - 2 * owner);
      };
      let border = meet();
      // An owner whose stretch would begin at or after the new border is lowest nowhere, so it is
      // dropped and the border worked out against the one before.
      while (last > 0 && border <= borders[last]!) {
        last--;
        border = meet();
      }
      last++;
      owners[last] = place;
      borders[last] = border;
      borders[last + 1] = none;
    }
    for (let place = 0, owner = 0; place < pixels; place++) {
      while (borders[owner + 1]! < place) owner++;
      squares[start + place * step] = (place - owners[owner]!) ** 2 + line[owners[owner]!]!;
    }
  };
  for (let column = 0; column < pixels; column++) along(column, pixels);
  // Rows add their squares to what the columns left: 3 down and 4 aside give 9 + 16 = 25, whose
  // root is 5.
  for (let row = 0; row < pixels; row++) along(row * pixels, 1);
  return squares.map(Math.sqrt);
}

/** Three passes of a running mean, which come close to a soft blur */
function softened(values: Float32Array, pixels: number, radius: number): Float32Array {
  let from = values;
  for (let pass = 0; pass < 6; pass++) {
    // Even passes run down the columns, odd ones along the rows, three of each.
    const [step, lineStep] = pass % 2 ? [1, pixels] : [pixels, 1];
    const to = new Float32Array(from.length);
    for (let line = 0; line < pixels; line++) {
      const at = (place: number): number =>
        from[line * lineStep + Math.min(pixels - 1, Math.max(0, place)) * step]!;
      let sum = 0;
      for (let place = -radius; place <= radius; place++) sum += at(place);
      for (let place = 0; place < pixels; place++) {
        to[line * lineStep + place * step] = sum / (2 * radius + 1);
        // Sliding the window costs the same at any radius. It still needs old values behind
        // `place`, hence a fresh array for each pass.
        sum += at(place + radius + 1) - at(place - radius);
      }
    }
    from = to;
  }
  return from;
}
