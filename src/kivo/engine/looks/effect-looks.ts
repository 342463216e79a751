import type { EffectLook } from "./look-work.ts";

/** By the ids of `EFFECTS`; one that isn't here leaves the picture as it is. */
export const effectLooks: { readonly [effect: string]: EffectLook } = {
  blur: {
    run: (work, picture, value) => work.blur(picture, value("radius") * work.subject.pixelScale),
  },
};
