import type { InspectorSection } from "./section.ts";
import { adjustmentLayerSection, photoAdjustmentsSection } from "./sections/adjustments.tsx";
import { appearanceSection } from "./sections/appearance.tsx";
import { artboardSection } from "./sections/artboard.tsx";
import { backgroundSection } from "./sections/background.tsx";
import { bookBlockSection } from "./sections/book-block.tsx";
import { brushStrokeSection } from "./sections/brush-stroke.tsx";
import { cutOutsSection } from "./sections/cut-outs.tsx";
import { effectsSection } from "./sections/effects.tsx";
import { exportMarkSection } from "./sections/export-mark.tsx";
import { filtersBelowSection, layerFiltersSection, pictureFiltersSection } from "./sections/filters.tsx";
import { gradientToolSection } from "./sections/gradient-tool.tsx";
import { guidesSection } from "./sections/guides.tsx";
import { halftoneToolSection } from "./sections/halftone-tool.tsx";
import { layerMaskSection } from "./sections/layer-mask.tsx";
import { paragraphSection } from "./sections/paragraph.tsx";
import { pathSection } from "./sections/path.tsx";
import { pathfinderSection } from "./sections/pathfinder.tsx";
import { pictureSection } from "./sections/picture.tsx";
import { retouchSection } from "./sections/retouch.tsx";
import { shapeSection } from "./sections/shape.tsx";
import { toolSections } from "./sections/tool-options.tsx";
import { transformSection } from "./sections/transform.tsx";
import { typeSection } from "./sections/type.tsx";
import { typographySection } from "./sections/typography.tsx";

/** From top to bottom: the tool in hand, then the artboard or the selected layers. */
export const sections: readonly InspectorSection[] = [
  ...toolSections,
  halftoneToolSection,
  gradientToolSection,
  artboardSection,
  backgroundSection,
  guidesSection,
  transformSection,
  pathfinderSection,
  typeSection,
  paragraphSection,
  typographySection,
  shapeSection,
  pathSection,
  brushStrokeSection,
  pictureSection,
  photoAdjustmentsSection,
  pictureFiltersSection,
  cutOutsSection,
  retouchSection,
  adjustmentLayerSection,
  filtersBelowSection,
  effectsSection,
  appearanceSection,
  layerMaskSection,
  layerFiltersSection,
  bookBlockSection,
  exportMarkSection,
];
