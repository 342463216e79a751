import {
  buildContentKit,
  contentKits,
  sampleTexts,
} from "../../design/generators/content-kit/content-kit.ts";
import { kitThemes } from "../../design/generators/content-kit/kit-themes.ts";
import { withFonts } from "../text/with-fonts.ts";
import { pageSample } from "./sample-sheet.ts";

/** All modules of every kit, each kit in all themes */
export default kitThemes.flatMap((theme) =>
  contentKits.flatMap((kit) =>
    kit.modules.map((module, place) =>
      pageSample(
        `${theme.id} ${kit.id} ${module.name}`,
        async () => {
          const design = await withFonts(() => buildContentKit(kit, theme, sampleTexts));
          return { ...design, artboards: [design.artboards[place]] };
        },
        0.3,
      ),
    ),
  ),
);
