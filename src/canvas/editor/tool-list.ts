export type ToolID =
  | "select"
  | "direct"
  | "artboard"
  | "pen"
  | "curvature"
  | "pencil"
  | "smooth"
  | "width"
  | "brush"
  | "blob"
  | "shade"
  | "text"
  | "shape"
  | "shape-builder"
  | "grid"
  | "gradient"
  | "halftone"
  | "fill"
  | "bucket"
  | "crop-canvas"
  | "crop"
  | "eraser"
  | "mask-erase"
  | "mask-restore"
  | "smart-erase"
  | "marquee"
  | "lasso"
  | "wand"
  | "remove"
  | "clone"
  | "heal"
  | "local"
  | "eyedropper"
  | "hand"
  | "zoom";

export interface ToolEntry {
  readonly id: ToolID;
  readonly label: string;
  /** One upper-case letter or "#", pressed alone; "" for none */
  readonly key: string;
  readonly icon: string;
  /** The toolbar draws a line between neighbours of different groups */
  readonly group: 0 | 1 | 2 | 3 | 4;
  /** Works on a picture layer; dimmed while none is selected */
  readonly image?: boolean;
}

const tool = (
  id: ToolID,
  label: string,
  key: string,
  icon: string,
  group: ToolEntry["group"],
  image?: true,
): ToolEntry => ({ id, label, key, icon, group, ...(image && { image }) });

/**
 * Toolbar, palette and key lists follow this order. "mask-restore" is the second mode of "mask-erase" and
 * "local" belongs to the photo panel, so neither has an entry.
 */
export const toolList: readonly ToolEntry[] = [
  tool("select", "Select", "V", "select", 0),
  tool("direct", "Edit points", "A", "direct", 0),
  tool("artboard", "Artboards", "O", "artboard", 0),
  tool("pen", "Pen", "P", "pen", 1),
  tool("curvature", "Curvature", "", "curvature", 1),
  tool("pencil", "Pencil", "N", "pencil", 1),
  tool("smooth", "Smooth", "", "smooth", 1),
  tool("width", "Width", "", "width", 1),
  tool("brush", "Brush", "B", "brush", 1),
  tool("blob", "Blob brush", "", "blob", 1),
  tool("shade", "Shade", "", "shade", 1),
  tool("text", "Text", "T", "text", 2),
  tool("shape", "Shapes", "R", "shapes", 2),
  tool("shape-builder", "Shape builder", "", "unite", 2),
  tool("grid", "Grid", "#", "grid", 2),
  tool("gradient", "Gradient", "G", "gradient", 2),
  tool("halftone", "Halftone shading", "U", "halftone", 2),
  tool("fill", "Fill (live paint)", "K", "fill", 2),
  tool("bucket", "Paint bucket", "F", "bucket", 3),
  tool("crop-canvas", "Crop", "C", "crop", 3),
  tool("crop", "Crop picture (reframe)", "", "image", 3, true),
  tool("eraser", "Eraser", "E", "eraser", 3),
  tool("mask-erase", "Erase (layer mask)", "", "eraser", 3),
  tool("smart-erase", "Colour eraser", "", "smart", 3, true),
  tool("marquee", "Marquee (select)", "M", "marquee", 3),
  tool("lasso", "Lasso (select)", "L", "lasso", 3),
  tool("wand", "Magic wand", "W", "wand", 3, true),
  tool("clone", "Clone stamp", "S", "clone", 3, true),
  tool("heal", "Healing brush", "J", "heal", 3, true),
  tool("eyedropper", "Eyedropper", "I", "eyedropper", 4),
  tool("hand", "Hand", "H", "hand", 4),
  tool("zoom", "Zoom", "Z", "zoom", 4),
];

export const toolEntry = (id: ToolID): ToolEntry | undefined => toolList.find((entry) => entry.id === id);
