import { basics } from "./effects/basics.ts";
import { blurs } from "./effects/blurs.ts";
import { distort } from "./effects/distort.ts";
import { light } from "./effects/light.ts";
import { retro } from "./effects/retro.ts";
import { stylise } from "./effects/stylise.ts";
import type { EffectLook } from "./look-work.ts";

/** By the ids of `EFFECTS`, a file for each group; one that isn't here leaves the picture as it is. */
export const effectLooks: { readonly [effect: string]: EffectLook } = {
  ...blurs,
  ...basics,
  ...stylise,
  ...light,
  ...retro,
  ...distort,
};
