import { contrastRatio, relativeLuminance } from "../../base/colour.ts";
import type { QrSpec } from "./spec.ts";

/** What was found out about a code: good to know, doubtful, or in the way of reading it */
export interface QrCheck {
  readonly level: "good" | "warn" | "bad";
  readonly text: string;
}

interface Printed {
  /** The colours beneath a code without a background of its own */
  readonly ground: readonly string[];
  readonly version: number;
  /** Millimetres that a square of the code measures in print */
  readonly square?: number | undefined;
}

/** What keeps phones from reading the code, or nearly does */
export function qrChecks(spec: QrSpec, { ground, version, square }: Printed): QrCheck[] {
  const { colour, eyeColour, gradient, background, margin, logo } = spec;
  const beneath = background === "transparent" ? ground : [background];
  const colours = [eyeColour, ...(gradient?.stops.map((stop) => stop.color) ?? [colour])];
  const contrast = Math.min(...colours.flatMap((one) => beneath.map((other) => contrastRatio(one, other))));
  const lightest = Math.max(...beneath.map(relativeLuminance));
  const checks = [contrastCheck(contrast)];
  const add = (level: QrCheck["level"], text: string) => checks.push({ level, text });

  if (colours.every((one) => relativeLuminance(one) > lightest))
    add("warn", "Light code on a dark background: newer phones manage, some older ones don't.");
  if (margin < 2)
    add(
      margin < 1 ? "bad" : "warn",
      "Give it a quiet border of at least 2 squares so cameras can find the edges.",
    );
  if (logo)
    if (logo.size > 26) add("warn", "The logo is large — keep it under about a quarter of the width.");
    else add("good", "Logo is a safe size (the code uses its strongest error correction).");
  if (version > 12) add("warn", "That's a lot of data, so the dots are tiny. A shorter link scans faster.");
  if (square !== undefined) {
    const size = square.toFixed(2);
    if (square >= 0.5) add("good", `Printed squares are ${size} mm — fine for phones.`);
    else
      add(
        square >= 0.33 ? "warn" : "bad",
        `Printed squares are only ${size} mm. Make the code bigger for print.`,
      );
  }
  return checks;
}

function contrastCheck(ratio: number): QrCheck {
  const shown = `${ratio.toFixed(1)}:1`;
  if (ratio >= 4) return { level: "good", text: `Strong contrast (${shown})` };
  if (ratio >= 2.8)
    return {
      level: "warn",
      text: `Contrast is a bit low (${shown}). Darken the code or lighten the background.`,
    };
  return { level: "bad", text: `Too little contrast (${shown}) — most phones won't read it.` };
}
