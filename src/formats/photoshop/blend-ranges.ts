import type { BlendIf, FourStops } from "../../design/records/index.ts";
import type { PhotoshopHeader } from "./header.ts";

/** In the order in which a layer's record has them; the last belongs to a fourth ink. */
export const blendIfChannels = ["gray", "red", "green", "blue", null] as const;

export const allLight: FourStops = [0, 0, 255, 255];

export interface BlendRanges {
  readonly blendIf?: BlendIf;
  /** Channels beyond the one that a layer here can go by */
  readonly others: number;
}

export function readBlendRanges(
  bytes: Uint8Array,
  { colours }: Pick<PhotoshopHeader, "colours">,
): BlendRanges {
  const stops = (start: number) => [...bytes.subarray(start, start + 4)] as unknown as FourStops;
  const found = blendIfChannels.flatMap((channel, place): BlendIf[] => {
    const start = 8 * place;
    if (!channel || start + 8 > bytes.length || (place && colours !== "rgb")) return [];
    const [self, under] = [stops(start), stops(start + 4)];
    const isPlain = [self, under].every((range) => range.every((value, at) => value === allLight[at]));
    return isPlain ? [] : [{ channel, self, under }];
  });
  const [blendIf] = found;
  return { ...(blendIf && { blendIf }), others: Math.max(0, found.length - 1) };
}
