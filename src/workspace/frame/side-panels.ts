import type { IconName } from "../../kit/index.ts";
import { BrandPanel } from "../../library/brand/brand-panel.tsx";
import { CommonsPanel } from "../../library/commons/commons-panel.tsx";
import { ElementsPanel } from "../../library/elements/elements-panel.tsx";
import { UploadsPanel } from "../../library/uploads/uploads-panel.tsx";
import type { PanelEntry } from "../../panels/registry.ts";
import { ShapesPanel } from "../../panels/shapes/shapes-panel.tsx";
import { hasService } from "../../service/api/request.ts";

/** Opened by the buttons at the far left. */
export const sidePanels: readonly (PanelEntry & { readonly icon: IconName })[] = [
  { id: "shapes", label: "Shapes", icon: "shapes", Panel: ShapesPanel },
  { id: "elements", label: "Elements", icon: "sticker", Panel: ElementsPanel },
  { id: "uploads", label: "Uploads", icon: "upload", Panel: UploadsPanel },
  ...(hasService()
    ? ([{ id: "commons", label: "Commons", icon: "share", Panel: CommonsPanel }] as const)
    : []),
  { id: "brand", label: "Brand", icon: "palette", Panel: BrandPanel },
];
