import { clearUnder, darkestBut, hatch, isFaint, isTiny, outlineFor, tonesOf } from "./engraving.ts";
import { boxOf, type Mark, paintMark, pathOf } from "./marks.ts";
import { brightness, eachPixel, pooled, sheet, strayAside, tooth } from "./sheet.ts";
import { paintInWater } from "./watercolour.ts";

type Stop = readonly [at: number, red: number, green: number, blue: number];

/** How a leaf of metal goes from shade to light and back, and the rim that holds it on a light cover */
interface Metal {
  readonly ramp: readonly Stop[];
  readonly rim: string;
}

const metals = {
  gold: {
    ramp: [
      [0, 128, 82, 32],
      [0.2, 178, 124, 54],
      [0.42, 238, 202, 126],
      [0.54, 255, 243, 208],
      [0.66, 222, 176, 96],
      [0.84, 180, 126, 56],
      [1, 128, 82, 32],
    ],
    rim: "#5d3b12",
  },
  silver: {
    ramp: [
      [0, 92, 96, 112],
      [0.2, 142, 148, 166],
      [0.42, 212, 218, 230],
      [0.54, 255, 255, 255],
      [0.66, 190, 198, 214],
      [0.84, 142, 148, 166],
      [1, 92, 96, 112],
    ],
    rim: "#3b3f52",
  },
  rose: {
    ramp: [
      [0, 132, 70, 62],
      [0.2, 186, 112, 98],
      [0.42, 240, 190, 172],
      [0.54, 255, 238, 228],
      [0.66, 224, 160, 142],
      [0.84, 186, 112, 98],
      [1, 132, 70, 62],
    ],
    rim: "#5e2b28",
  },
} satisfies Record<string, Metal>;

export type MetalName = keyof typeof metals;

/** Turns everything painted into leaf metal: its light wanders over the whole sheet. */
function leafed(canvas: OffscreenCanvas, scale: number, name: MetalName = "gold"): OffscreenCanvas {
  const { ramp, rim }: Metal = metals[name];
  eachPixel(canvas, scale, (data, place, x, y) => {
    const wander = x * 0.0011 + y * 0.0021 + (pooled(x * 0.7, y * 0.7) - 0.5) * 0.9 + strayAside(x, y) * 0.1;
    const at = wander - Math.floor(wander);
    const next = ramp.findIndex(([stop]) => stop >= at);
    const [from, to] = [ramp[Math.max(0, next - 1)]!, ramp[next]!];
    const share = to === from ? 0 : (at - from[0]) / (to[0] - from[0]);
    const grain = (tooth(x * 2, y * 2) - 0.5) * 20;
    for (const channel of [1, 2, 3] as const)
      data[place + channel - 1] = from[channel] + (to[channel] - from[channel]) * share + grain;
  });
  const [whole, context] = sheet(canvas.width, canvas.height);
  const reach = 0.75 * scale;
  for (let turn = 0; turn < 8; turn++)
    context.drawImage(canvas, Math.cos((turn * Math.PI) / 4) * reach, Math.sin((turn * Math.PI) / 4) * reach);
  context.globalCompositeOperation = "source-in";
  context.fillStyle = rim;
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.globalCompositeOperation = "source-over";
  context.drawImage(canvas, 0, 0);
  return whole;
}

/**
 * A drawing stamped in foil. Small dark fields are solid metal, large ones engraved, light ones outlines: so eyes
 * and seams stay visible in a dark animal. Each field hides the lines behind it.
 */
export function stampInFoil(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { metal = "gold", line = 3 }: { metal?: MetalName; line?: number } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const [canvas, context] = sheet(size * scale);
  // Thirds of the drawing's own tones: a night scene needs its lights as much as a white swan its shades.
  const [dark, middle] = [Math.min(0.6, darkestBut(drawn, 0.34)), Math.min(0.8, darkestBut(drawn, 0.7))];
  const [, , width, height] = boxOf(drawn);
  const isLarge = (mark: Mark): boolean => mark.box[2] * mark.box[3] > width * height * 0.3;
  const tones = tonesOf(drawn, (mark) => {
    const light = brightness(mark.colour);
    if (isTiny(mark)) return light > dark ? "free" : "full";
    if (light > dark) return light > middle ? "free" : "hatched";
    return isLarge(mark) ? "close" : "full";
  });
  context.strokeStyle = context.fillStyle = "#fff";
  for (const [place, mark] of drawn.entries()) {
    const tone = tones[place]!;
    if (mark.width) {
      // On metal a line is a groove.
      if (tone === "full") clearUnder(context, { ...mark, width: Math.max(1.8, mark.width * 0.8) }, scale);
      else {
        clearUnder(context, mark, scale, tone === "free" ? 0 : 3.5);
        paintMark(context, { ...mark, width: Math.max(2.2, mark.width) }, scale, "#fff");
      }
      continue;
    }
    clearUnder(context, mark, scale, tone === "full" ? outlineFor(mark, 4) : 2);
    context.fillStyle = context.strokeStyle = "#fff";
    if (tone === "full") {
      paintMark(context, mark, scale, "#fff");
      continue;
    }
    if (tone === "hatched") hatch(context, mark, scale, { gap: 6.4, width: 1.7, seed: place + 1, lean: 0.5 });
    if (tone === "close") hatch(context, mark, scale, { gap: 4.4, width: 2.5, seed: place + 1, lean: 0.5 });
    context.lineJoin = "round";
    context.lineWidth = outlineFor(mark, line) * scale;
    context.stroke(pathOf(mark, scale));
  }
  return leafed(canvas, scale, metal);
}

/** Plain shapes in foil; what is black cuts away what lies below it. */
export function stampShapes(
  marks: readonly Mark[],
  scale: number,
  metal: MetalName = "gold",
): OffscreenCanvas {
  const [canvas, context] = sheet(400 * scale);
  for (const mark of marks) {
    if (mark.colour === "#000000") clearUnder(context, mark, scale);
    else paintMark(context, mark, scale, "#fff");
  }
  return leafed(canvas, scale, metal);
}

/** Watercolour whose lines are foil */
export function paintWithGold(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { metal = "gold", seed = 2 }: { metal?: MetalName; seed?: number } = {},
): OffscreenCanvas {
  const painted = paintInWater(
    marks.filter((mark) => !mark.width),
    scale,
    size,
    seed,
  );
  const [lines, context] = sheet(size * scale);
  for (const mark of marks) {
    if (isFaint(mark)) continue;
    if (mark.width) paintMark(context, { ...mark, width: Math.max(2, mark.width) }, scale, "#fff");
    else clearUnder(context, mark, scale);
  }
  painted.getContext("2d")!.drawImage(leafed(lines, scale, metal), 0, 0);
  return painted;
}
