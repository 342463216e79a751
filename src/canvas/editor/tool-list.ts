export type PersonaID = "design" | "logo" | "photo" | "paint" | "layout";

/** What other parts of the editor want to know of a tool */
export type ToolTrait =
  /** The bracket keys change its size. */
  | "sized"
  /** A circle of the brush's size stands in for the pointer. */
  | "circle"
  /** A layer can be sized and turned with it. The others begin anywhere, also where a handle would be. */
  | "handles"
  /** Only what it has just drawn can be sized and turned with it. */
  | "own-handles"
  /** Its settings stand in the properties panel. */
  | "panel"
  /** It needs the whole line above the board for itself. */
  | "whole-line"
  /** Works on a picture layer; dimmed while none is selected */
  | "picture";

const tool = <const ID extends string>(
  id: ID,
  label: string,
  /** One upper-case letter or "#", pressed alone; "" for none */
  key: string,
  icon: string,
  /** The toolbar draws a line between neighbours of different groups */
  group: 0 | 1 | 2 | 3 | 4,
  /** Whose toolbar has it: names with spaces between them */
  personas: string,
  ...traits: readonly ToolTrait[]
) => ({ id, label, key, icon, group, personas: personas.split(" "), traits });

const all = "design logo photo paint layout";

/** All that the editor knows of a tool before it is used. Toolbar, palette and key lists follow this order. */
const tools = [
  tool("select", "Select", "V", "select", 0, all, "handles"),
  tool("direct", "Edit points", "A", "direct", 0, "design logo", "handles"),
  tool("artboard", "Artboards", "O", "artboard", 0, "design layout", "handles"),
  tool("pen", "Pen", "P", "pen", 1, "design logo layout"),
  tool("curvature", "Curvature", "", "curvature", 1, "design logo"),
  tool("pencil", "Pencil", "N", "pencil", 1, "design logo paint", "sized", "whole-line"),
  tool("smooth", "Smooth", "", "smooth", 1, "design logo paint", "circle", "whole-line"),
  tool("width", "Width", "", "width", 1, "design logo paint", "whole-line"),
  tool("brush", "Brush", "B", "brush", 1, "design photo paint", "sized", "circle"),
  tool("blob", "Blob brush", "", "blob", 1, "design logo paint", "sized", "circle", "whole-line"),
  tool("shade", "Shade", "", "shade", 1, "design logo paint", "sized", "circle", "whole-line"),
  tool("text", "Text", "T", "text", 2, "design logo layout"),
  tool("shape", "Shapes", "R", "shapes", 2, "design logo layout", "own-handles"),
  tool("shape-builder", "Shape builder", "", "unite", 2, "logo", "whole-line"),
  tool("grid", "Grid", "#", "grid", 2, "design logo layout", "own-handles", "whole-line"),
  tool("gradient", "Gradient", "G", "gradient", 2, "design logo photo paint"),
  tool("halftone", "Halftone shading", "U", "halftone", 2, "design logo photo paint"),
  tool("fill", "Fill (live paint)", "K", "fill", 2, "design logo paint", "whole-line"),
  tool("bucket", "Paint bucket", "F", "bucket", 3, "design photo paint", "whole-line"),
  tool("crop-canvas", "Crop", "C", "crop", 3, "design photo layout", "whole-line"),
  tool("crop", "Crop picture (reframe)", "", "image", 3, "photo", "handles", "panel", "picture"),
  tool("eraser", "Eraser", "E", "eraser", 3, "design photo paint", "sized", "circle"),
  tool("mask-erase", "Erase (layer mask)", "", "eraser", 3, "", "sized", "circle", "panel"),
  tool("smart-erase", "Colour eraser", "", "smart", 3, "photo", "sized", "circle", "panel", "picture"),
  tool("marquee", "Marquee (select)", "M", "marquee", 3, "design photo paint"),
  tool("lasso", "Lasso (select)", "L", "lasso", 3, "design photo paint", "panel"),
  tool("wand", "Magic wand", "W", "wand", 3, "photo", "panel", "picture"),
  tool("clone", "Clone stamp", "S", "clone", 3, "photo", "sized", "circle", "panel", "picture"),
  tool("heal", "Healing brush", "J", "heal", 3, "photo", "sized", "circle", "panel", "picture"),
  tool("remove", "Remove", "", "remove", 3, "photo", "sized", "circle", "panel", "whole-line", "picture"),
  tool("eyedropper", "Eyedropper", "I", "eyedropper", 4, all),
  tool("hand", "Hand", "H", "hand", 4, all),
  tool("zoom", "Zoom", "Z", "zoom", 4, all),
];

/** Tools without a button: the second mode of "mask-erase", and what the photo panel takes up */
const others = [
  {
    id: "mask-restore",
    label: "Restore (layer mask)",
    icon: "restore",
    traits: ["sized", "circle", "panel"],
  },
  { id: "local", label: "Local adjustments", icon: "adjust", traits: [] },
] as const satisfies readonly (Pick<ToolEntry, "label" | "icon" | "traits"> & { readonly id: string })[];

export type ToolID = (typeof tools)[number]["id"] | (typeof others)[number]["id"];
export type ToolEntry = (typeof tools)[number];

export const toolList: readonly ToolEntry[] = tools;

/** Also of those without a button */
export const toolTitle = (id: ToolID): Pick<ToolEntry, "label" | "icon"> =>
  [...tools, ...others].find((entry) => entry.id === id)!;

export const toolsOf = (persona: PersonaID): readonly ToolID[] =>
  toolList.flatMap(({ id, personas }) => (personas.includes(persona) ? id : []));

/** Where there is no marquee at hand, its key takes up the Shape builder. */
export function marqueeKeyTool(persona: PersonaID): "marquee" | "shape-builder" {
  const tools = toolsOf(persona);
  return !tools.includes("marquee") && tools.includes("shape-builder") ? "shape-builder" : "marquee";
}

const traits = new Map<ToolID, readonly ToolTrait[]>(
  [...tools, ...others].map((entry) => [entry.id, entry.traits]),
);

export const hasTrait = (id: ToolID, trait: ToolTrait): boolean => traits.get(id)!.includes(trait);
