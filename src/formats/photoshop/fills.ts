import { hexToRgbBytes } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import type { Gradient, GradientStop, LayerPatch } from "../../design/records/index.ts";
import { type Lut, sampleLut } from "../../render/photo/colour-table.ts";
import { listIn, numberIn, recordIn, type Settings } from "./descriptor.ts";
import type { PhotoshopHeader } from "./header.ts";
import { createInkReader, type InkColours } from "./ink-reader.ts";
import { screenValue } from "./planes.ts";
import type { StoredFill } from "./read-record.ts";

/** What a fill layer without pixels looks like as a shape; null for a kind that no shape can show */
export function fillOf(
  { key, settings }: StoredFill,
  { depth, screen, inks }: Pick<PhotoshopHeader, "depth" | "screen" | "inks">,
): LayerPatch | null {
  const onScreen = (stored: Settings | null) => {
    const colour = colourOf(stored, inks);
    return screen ? seenAs(screen, colour) : colour;
  };
  const colour = onScreen(recordIn(settings, "Clr"));
  if (key === "SoCo") return { background: depth === 32 ? brightened(colour) : colour };
  const gradient = key === "GdFl" ? gradientOf(settings, onScreen) : null;
  return gradient && { background: gradient.stops[0]!.color, fillGradient: gradient };
}

/** Documents of 32 bits tell colours as amounts of light. */
const brightened = (colour: string): string =>
  hex(
    ...[1, 3, 5].map((start) => 255 * screenValue(Number.parseInt(colour.slice(start, start + 2), 16) / 255)),
  );

const seenAs = (screen: Lut, colour: string): string => {
  const [r, g, b] = hexToRgbBytes(colour).map((byte) => byte / 255);
  return hex(...sampleLut(screen, r!, g!, b!).map((value) => 255 * value));
};

const hex = (...values: readonly number[]): string =>
  `#${values
    .map((value) =>
      Math.round(clamp(value, 0, 255))
        .toString(16)
        .padStart(2, "0"),
    )
    .join("")}`;

function colourOf(colour: Settings | null, inks?: InkColours): string {
  const value = (name: string) => numberIn(colour, name);
  if (!colour) return "#000000";
  if ("Rd" in colour) return hex(value("Rd"), value("Grn"), value("Bl"));
  if ("Cyn" in colour && inks) {
    const left = (ink: string) => Math.round(255 * (1 - clamp(value(ink) / 100, 0, 1)));
    const seen = createInkReader(inks)(left("Cyn"), left("Mgnt"), left("Ylw"), left("Blck"));
    return hex(seen & 255, (seen >> 8) & 255, seen >> 16);
  }
  if ("Cyn" in colour) {
    const light = 1 - value("Blck") / 100;
    return hex(...["Cyn", "Mgnt", "Ylw"].map((ink) => 255 * light * (1 - value(ink) / 100)));
  }
  if ("Gry" in colour) return hex(...Array(3).fill(255 * (1 - value("Gry") / 100)));
  if ("Strt" in colour) return fromHue(value("H"), value("Strt") / 100, value("Brgh") / 100);
  return "#808080";
}

function fromHue(hue: number, saturation: number, brightness: number): string {
  const part = (place: number) => {
    const turn = (place + hue / 60) % 6;
    return 255 * brightness * (1 - saturation * Math.max(0, Math.min(turn, 4 - turn, 1)));
  };
  return hex(part(5), part(3), part(1));
}

/** Of the places of stops in a gradient */
const whole = 4096;

function gradientOf(
  settings: Settings | null,
  onScreen: (colour: Settings | null) => string,
): Gradient | null {
  const ramp = recordIn(settings, "Grad");
  const colours = listIn(ramp, "Clrs").map((stop) => ({
    offset: numberIn(stop, "Lctn") / whole,
    color: onScreen(recordIn(stop, "Clr")),
  }));
  if (!colours.length) return null;
  const veils = listIn(ramp, "Trns").map((stop) => ({
    offset: numberIn(stop, "Lctn") / whole,
    opacity: numberIn(stop, "Opct", 100) / 100,
  }));
  const stops = withOpacity(colours, veils);
  const ordered = settings?.Rvrs
    ? stops.map(({ offset, color }) => ({ offset: 1 - offset, color })).reverse()
    : stops;
  const kind = settings?.Type;
  const angle = (450 - numberIn(settings, "Angl", 90)) % 360;
  if (kind === "Rdl") return { type: "radial", angle, stops: ordered };
  if (kind === "Rflc") return { type: "linear", angle, stops: reflected(ordered) };
  return kind === "Angl" || kind === "Dmnd" ? null : { type: "linear", angle, stops: ordered };
}

const reflected = (stops: readonly GradientStop[]): GradientStop[] => [
  ...stops.map(({ offset, color }) => ({ offset: (1 - offset) / 2, color })).reverse(),
  ...stops.map(({ offset, color }) => ({ offset: (1 + offset) / 2, color })),
];

/** Colours and opacities have stops of their own; where any of both lies, there has to be one. */
function withOpacity(
  colours: readonly GradientStop[],
  veils: readonly { readonly offset: number; readonly opacity: number }[],
): GradientStop[] {
  if (veils.every(({ opacity }) => opacity === 1)) return [...colours];
  const channels = colours.map(({ offset, color }) => ({
    offset,
    values: [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16)),
  }));
  const solid = veils.map(({ offset, opacity }) => ({ offset, values: [255 * opacity] }));
  const places = [...new Set([...colours, ...veils].map(({ offset }) => offset))].sort((a, b) => a - b);
  return places.map((offset) => ({
    offset,
    color: hex(...valuesAt(channels, offset), ...valuesAt(solid, offset)),
  }));
}

interface Mark {
  readonly offset: number;
  readonly values: readonly number[];
}

function valuesAt(marks: readonly Mark[], offset: number): readonly number[] {
  const after = marks.find((mark) => mark.offset >= offset) ?? marks.at(-1)!;
  const before = marks.findLast((mark) => mark.offset <= offset) ?? marks[0]!;
  const length = after.offset - before.offset;
  const share = length > 0 ? (offset - before.offset) / length : 0;
  return before.values.map((value, index) => value + share * (after.values[index]! - value));
}
