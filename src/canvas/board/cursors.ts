import type { ToolID } from "../editor/tool-list.ts";

/** Drawn twice on a 24-unit grid: a white halo first, so that the cursor shows on dark and light art. */
function svgCursor(
  outline: string,
  hotspot: readonly [number, number],
  fallback = "crosshair",
  fill = "none",
): string {
  const path = (stroke: string, width: number, inside: string) =>
    `<path d="${outline}" fill="${inside}" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24" viewBox="0 0 24 24">${path("#fff", 3.6, fill === "none" ? "none" : "#fff")}${path("#1d1622", 1.5, fill)}</svg>`;
  return `url("data:image/svg+xml,${encodeURIComponent(picture)}") ${hotspot[0]} ${hotspot[1]}, ${fallback}`;
}

const cross = "M12 3v6M12 15v6M3 12h6M15 12h6";
const crosshairCursor = (badge: string) => svgCursor(cross + badge, [12, 12]);
const nib =
  "M4 20l2.200-7.200 7.300-4.500 4.200 4.200-4.500 7.300zM4 20l6-6M11.600 12.400a1.200 1.200 0 1 0 .01 0";

export const toolCursors: Partial<Record<ToolID | "zoom-out" | "pen-close", string>> = {
  direct: svgCursor("M5 3l13 10.500-6 .8-3.500 5.200z", [5, 3], "default", "#fff"),
  pen: svgCursor(nib, [4, 20]),
  "pen-close": svgCursor(`${nib}M19.500 17a2.300 2.300 0 1 0 .01 0`, [4, 20]),
  curvature: svgCursor(`${nib}M15 21c0-4 6-3 6-7`, [4, 20]),
  pencil: svgCursor("M4 20l1.200-4.800L16 4.400l3.600 3.600L8.800 18.800zM13.800 6.600l3.600 3.600", [4, 20]),
  brush: svgCursor(
    "M3 20c3.800.4 6-1 6-3.600M9 16.400l9.600-11.600c.9-1 2.600.5 1.700 1.600L11.400 18z",
    [3, 20],
  ),
  eyedropper: svgCursor(
    "M4 20l1.300-4.200L13 8.100l2.900 2.900-7.700 7.700zM12 7l5 5M14.300 8.200l2.400-3c1.600-1.600 4 .8 2.500 2.500l-3 2.400",
    [4, 20],
  ),
  bucket: svgCursor(
    "M4 12l8-8 7 7-7.500 7.500c-.8.8-2 .8-2.800 0L4 13.500zM4.500 12h13M20 15c-1.400 2-1.400 4 0 4s1.400-2 0-4",
    [20, 19],
  ),
  fill: svgCursor(
    "M3 11l7-7 7 7-6.600 6.600c-.7.7-1.800.7-2.500 0L3 12.600zM3.500 11h12M17 17h4v4h-4z",
    [19, 19],
  ),
  shape: crosshairCursor("M16.500 16.500h5v5h-5z"),
  artboard: crosshairCursor("M16 19v-3h3M22 19v3h-3"),
  gradient: crosshairCursor("M16.500 16.500h5v5h-5zM16.500 21.500l5-5"),
  halftone: crosshairCursor("M17 17h.01M21 17h.01M19 19h.01M17 21h.01M21 21h.01"),
  grid: crosshairCursor("M16 16h6v6h-6zM19 16v6M16 19h6"),
  "shape-builder": crosshairCursor("M19 16v6M16 19h6"),
  width: svgCursor("M3 12h18M6 9l-3 3 3 3M18 9l3 3-3 3M12 5v4M12 15v4", [12, 12]),
  marquee: crosshairCursor(""),
  lasso: svgCursor("M8 20c-2.500-1-2-4 0-4.500M6 15C0 9 6 4 13 4s10 4 7 8-9 4-14 3", [8, 20]),
  wand: svgCursor("M4 20L15.500 8.500M17 2v2.500M22 6h-2.500M20.500 2.500l-1.600 1.600", [17, 6]),
  crop: svgCursor("M7 2v15h15M2 7h15v15", [12, 12]),
  "crop-canvas": svgCursor("M7 2v15h15M2 7h15v15M10.500 10.500h3v3h-3z", [12, 12]),
  local: crosshairCursor(
    "M18.500 16.500a2 2 0 1 0 .01 0M18.500 14.500v1M18.500 21.500v1M15 18.500h1M21.500 18.500h1",
  ),
  text: svgCursor(
    "M9 4c2 0 3 .8 3 2.500V20M15 4c-2 0-3 .8-3 2.500M9 21c2 0 3-.5 3-1.500M15 21c-2 0-3-.5-3-1.500M10 14h4",
    [12, 12],
    "text",
  ),
  zoom: svgCursor("M10 4a6 6 0 1 0 .01 0M14.500 14.500L20 20M10 7.500v5M7.500 10h5", [10, 10], "zoom-in"),
  "zoom-out": svgCursor("M10 4a6 6 0 1 0 .01 0M14.500 14.500L20 20M7.500 10h5", [10, 10], "zoom-out"),
};

const directions: Readonly<Record<string, string>> = {
  n: "ns-resize",
  s: "ns-resize",
  e: "ew-resize",
  w: "ew-resize",
  nw: "nwse-resize",
  se: "nwse-resize",
  ne: "nesw-resize",
  sw: "nesw-resize",
};

const compass = ["n", "ne", "e", "se", "s", "sw", "w", "nw"];

/** The resize cursor of a handle, turned with its frame. */
export function resizeCursor(handle: string, rotation = 0): string {
  const turned = (compass.indexOf(handle) + Math.round(rotation / 45) + 64) % 8;
  return directions[compass[turned]];
}
