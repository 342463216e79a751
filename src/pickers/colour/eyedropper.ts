import { useEffect, useRef } from "react";
import { readColourText, rgbToHex } from "../../base/colour.ts";

interface ScreenSampler {
  open(options: { readonly signal: AbortSignal }): Promise<{ readonly sRGBHex: string }>;
}

const sampler = (): (new () => ScreenSampler) | undefined =>
  (globalThis as { EyeDropper?: new () => ScreenSampler }).EyeDropper;

export const canPickFromScreen = (): boolean => sampler() !== undefined;

/** Asks for any colour on the screen: "#rrggbb", or null when nothing was picked. It ends with the component. */
export function usePickFromScreen(): () => Promise<string | null> {
  const open = useRef<AbortController>(undefined);
  useEffect(() => () => open.current?.abort(), []);
  return () => {
    open.current?.abort();
    open.current = new AbortController();
    return pickFromScreen(open.current.signal);
  };
}

async function pickFromScreen(signal: AbortSignal): Promise<string | null> {
  const Sampler = sampler();
  if (!Sampler) return null;
  try {
    const { sRGBHex } = await new Sampler().open({ signal });
    const [r = 0, g = 0, b = 0] = sRGBHex.match(/\d+/g)?.map(Number) ?? [];
    return readColourText(sRGBHex) ?? rgbToHex(r, g, b);
  } catch {
    return null;
  }
}
