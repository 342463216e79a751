import { hexToRgbBytes, rgbToLab } from "../../base/colour.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import type { BlendMode, Swatch } from "../../design/records/index.ts";
import { cmykToRgb, hexToCmyk, type PrintCondition } from "../print-colour/index.ts";
import { numbers, type PdfFile, pdfName } from "./pdf-file.ts";

/** How a file names its colours: as light, or as the inks of a press */
export interface PdfColours {
  readonly condition?: PrintCondition;
  readonly space: "/DeviceRGB" | "/DeviceCMYK";
  /** `fine`: so thin that inks beside their place would show */
  components(colour: string, fine: boolean): string;
  /** The object with the colour space of an ink of its own, for a colour that is printed with one */
  inkOf(colour: string): number | null;
}

export const screenColours: PdfColours = {
  space: "/DeviceRGB",
  components: (colour) => numbers(...hexToRgbBytes(colour).map((byte) => byte / 255)),
  inkOf: () => null,
};

export function pressColours(
  file: PdfFile,
  condition: PrintCondition,
  swatches: readonly Swatch[],
): PdfColours {
  const spots = new Map(
    swatches.flatMap((swatch) => (swatch.spot ? [[plainColour(swatch.color), swatch]] : [])),
  );
  const inks = new Map<string, number>();
  const known = new Map<string, string>();
  return {
    condition,
    space: "/DeviceCMYK",
    components(colour, fine) {
      const key = `${colour}${fine}`;
      const found =
        known.get(key) ??
        numbers(...((fine && blackAlone(colour, condition)) || hexToCmyk(colour, condition).cmyk));
      known.set(key, found);
      return found;
    },
    inkOf(colour) {
      const swatch = spots.get(plainColour(colour));
      if (!swatch?.spot) return null;
      const { name, spot } = swatch;
      const ink = inks.get(name) ?? file.add(inkSpace(name, spot.cmyk));
      inks.set(name, ink);
      return ink;
    },
  };
}

/**
 * Blend modes that show other colours in inks than on screens, since they act on the black plate by itself: the
 * difference of two light colours, which have no black, is all black. Those left out come near enough.
 */
export const blendsOfLight: ReadonlySet<BlendMode> = new Set(
  layerBlendModes.filter((mode) => !["normal", "multiply", "screen", "soft-light"].includes(mode)),
);

/** Without how far it can be seen through */
export const plainColour = (colour: string): string => colour.toLowerCase().slice(0, 7);

/** An ink of its own, and the mix that stands in for it on screens; "All" prints on every plate. */
export const inkSpace = (name: string, cmyk: readonly number[]): string =>
  `[/Separation ${pdfName(name)} /DeviceCMYK ` +
  `<< /FunctionType 2 /Domain [0 1] /C0 [0 0 0 0] /C1 [${numbers(...cmyk)}] /N 1 >>]`;

/** Greys of thin things as black ink alone: four inks never meet exactly. Null for colours. */
function blackAlone(colour: string, condition: PrintCondition): readonly number[] | null {
  const [light, a, b] = rgbToLab(...hexToRgbBytes(colour));
  if (Math.hypot(a, b) > (light < 25 ? 8 : 3)) return null;
  const lightness = (bytes: readonly number[]) => rgbToLab(bytes[0], bytes[1], bytes[2])[0];
  const wanted = lightness(hexToCmyk(colour, condition).printed);
  let [least, most] = [0, 1];
  for (let step = 0; step < 12; step++) {
    const middle = (least + most) / 2;
    if (lightness(cmykToRgb([0, 0, 0, middle], condition)) > wanted) least = middle;
    else most = middle;
  }
  return [0, 0, 0, Math.round(most * 100) / 100];
}
