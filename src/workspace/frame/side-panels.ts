/*
 * Holds the side panels of the workspace, each with an id, a label, an icon and the component that
 * draws it. Entries that need the service are filtered out where there is none, and the rest keep
 * the order written here. The filter runs once, when the module loads, so the list stays the same
 * from then on.
 */
import type { IconName } from "../../kit/index.ts";
import { BooksPanel } from "../../library/books/books-panel.tsx";
import { BrandPanel } from "../../library/brand/brand-panel.tsx";
import { CommonsPanel } from "../../library/commons/commons-panel.tsx";
import { ElementsPanel } from "../../library/elements/elements-panel.tsx";
import { PhotosPanel } from "../../library/photos/photos-panel.tsx";
import { UploadsPanel } from "../../library/uploads/uploads-panel.tsx";
import type { PanelEntry } from "../../panels/registry.ts";
import { ShapesPanel } from "../../panels/shapes/shapes-panel.tsx";
import { hasService } from "../../service/api/request.ts";

interface SidePanelEntry extends PanelEntry {
  readonly icon: IconName;
  /** Absent where there is no service */
  readonly needsService?: boolean;
}

/**
 * Without a service four of these seven stay: shapes, elements, uploads and brand.
 */
const all: readonly SidePanelEntry[] = [
  { id: "shapes", label: "Shapes", icon: "shapes", Panel: ShapesPanel },
  { id: "elements", label: "Elements", icon: "sticker", Panel: ElementsPanel },
  { id: "photos", label: "Photos", icon: "image", Panel: PhotosPanel, needsService: true },
  { id: "uploads", label: "Uploads", icon: "upload", Panel: UploadsPanel },
  { id: "commons", label: "Commons", icon: "share", Panel: CommonsPanel, needsService: true },
  { id: "books", label: "Books", icon: "book", Panel: BooksPanel, needsService: true },
  { id: "brand", label: "Brand", icon: "palette", Panel: BrandPanel },
];

/** Opened by the buttons at the far left. */
export const sidePanels = all.filter(({ needsService }) => !needsService || hasService());
