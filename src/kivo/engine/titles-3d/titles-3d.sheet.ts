import { createTitle3D, title3DFonts, title3DMaterials } from "../../model/records/contents.ts";
import { strip } from "../rasters/sample-strip.ts";
import { title3DRasterizer } from "./titles-3d.ts";

/** Each finish in four faces, from the front and turning */
export default title3DMaterials.map(({ id: material, label }) =>
  strip(
    label,
    title3DRasterizer,
    title3DFonts.map(({ id: font }, index) => ({
      behind: index % 2 ? "night" : "#14121c",
      content: { ...createTitle3D("EMBERS"), font, material, spin: 20 },
    })),
    [0, 50, 110],
    { width: 512, height: 288, scale: 512 / 1920 },
  ),
);
