import type { ToolID } from "./tool-list.ts";

export type PersonaID = "design" | "logo" | "photo" | "paint" | "layout";

/** Which panel the column shows; one that isn't there gives way to "design". */
export type PanelID = string;

export interface Persona {
  readonly label: string;
  readonly icon: string;
  readonly blurb: string;
  readonly tools: readonly ToolID[];
  /** Picked when the persona lacks the current tool */
  readonly defaultTool: ToolID;
  /** Opened on switching */
  readonly panel?: PanelID;
}

const tools = (list: string) => list.split(" ") as ToolID[];

/** In the order of the tabs. */
export const personas: Readonly<Record<PersonaID, Persona>> = {
  design: {
    label: "Design",
    icon: "persona-design",
    blurb: "Vectors, shapes, type and artboards",
    tools: tools(
      "select marquee lasso direct artboard pen curvature pencil brush eraser blob shade smooth width text shape grid gradient halftone fill bucket crop-canvas eyedropper hand zoom",
    ),
    defaultTool: "select",
  },
  logo: {
    label: "Logo",
    icon: "persona-logo",
    blurb: "Shapes, the Shape builder, grids and crisp vectors",
    tools: tools(
      "select direct pen curvature pencil blob shade smooth width shape shape-builder fill grid text gradient halftone eyedropper hand zoom",
    ),
    defaultTool: "select",
    panel: "design",
  },
  photo: {
    label: "Photo",
    icon: "persona-photo",
    blurb: "Crop, mask, retouch, filters and adjustments",
    tools: tools(
      "select marquee crop-canvas crop brush eraser smart-erase lasso wand clone heal bucket gradient halftone eyedropper hand zoom",
    ),
    defaultTool: "select",
    panel: "photo",
  },
  paint: {
    label: "Paint",
    icon: "persona-paint",
    blurb: "Brushes, pencils and the Brush Maker",
    tools: tools(
      "select marquee brush eraser blob shade pencil smooth width bucket fill lasso eyedropper gradient halftone hand zoom",
    ),
    defaultTool: "brush",
    panel: "design",
  },
  layout: {
    label: "Layout",
    icon: "persona-layout",
    blurb: "Pages, print, columns and long-form type",
    tools: tools("select artboard text shape grid pen crop-canvas eyedropper hand zoom"),
    defaultTool: "select",
    panel: "boards",
  },
};

export const personaIDs = Object.keys(personas) as PersonaID[];
