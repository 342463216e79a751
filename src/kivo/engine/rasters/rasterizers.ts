import type { ClipKind } from "../../model/records/clip.ts";
import type { Rasterizer } from "../pictures.ts";
import { particleRasterizer } from "./particles/particles.ts";
import { shapeRasterizer } from "./shape/shape.ts";
import { solidRasterizer } from "./solid.ts";
import { textRasterizer } from "./text/text.ts";

/** A heavy one comes by `import()`, once a film has such a clip. */
type AnyRasterizer = Rasterizer<unknown> | (() => Promise<Rasterizer<unknown>>);

/** Who draws each kind of clip. The content stands in the clip under the name of its kind. */
export const rasterizers: { readonly [kind in ClipKind]?: AnyRasterizer } = {
  text: textRasterizer,
  shape: shapeRasterizer,
  particles: particleRasterizer,
  solid: solidRasterizer,
  title3d: async () => (await import("../titles-3d/titles-3d.ts")).title3DRasterizer,
};
