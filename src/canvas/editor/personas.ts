import type { PersonaID, ToolID } from "./tool-list.ts";

export type { PersonaID };

/** Which panel the column shows; one that isn't there gives way to "design". */
export type PanelID = string;

export interface Persona {
  readonly label: string;
  readonly icon: string;
  readonly blurb: string;
  /** Picked when the persona lacks the current tool */
  readonly defaultTool: ToolID;
  /** Opened on switching */
  readonly panel?: PanelID;
}

/** In the order of the tabs. */
export const personas: Readonly<Record<PersonaID, Persona>> = {
  design: {
    label: "Design",
    icon: "persona-design",
    blurb: "Vectors, shapes, type and artboards",
    defaultTool: "select",
  },
  logo: {
    label: "Logo",
    icon: "persona-logo",
    blurb: "Shapes, the Shape builder, grids and crisp vectors",
    defaultTool: "select",
    panel: "design",
  },
  photo: {
    label: "Photo",
    icon: "persona-photo",
    blurb: "Crop, mask, retouch, filters and adjustments",
    defaultTool: "select",
    panel: "photo",
  },
  paint: {
    label: "Paint",
    icon: "persona-paint",
    blurb: "Brushes, pencils and the Brush Maker",
    defaultTool: "brush",
    panel: "design",
  },
  layout: {
    label: "Layout",
    icon: "persona-layout",
    blurb: "Pages, print, columns and long-form type",
    defaultTool: "select",
    panel: "boards",
  },
};

export const personaIDs = Object.keys(personas) as PersonaID[];
