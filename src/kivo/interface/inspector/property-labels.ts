/** What moves, as the graph editor and menus call it */
export const propertyLabels: Readonly<Record<string, string>> = {
  x: "Position X",
  y: "Position Y",
  scale: "Scale",
  scaleX: "Width",
  scaleY: "Height",
  rotation: "Rotation",
  rotX: "Tilt X",
  rotY: "Turn Y",
  z: "Depth",
  opacity: "Opacity",
  volume: "Volume",
  cropL: "Crop left",
  cropR: "Crop right",
  cropT: "Crop top",
  cropB: "Crop bottom",
};

/**
 * Paths of effects and masks have three parts, and the middle one, an id, is left out:
 * "fx.e1.radius" gives "Effect · radius". A property missing from the table is called by its path.
 */
export function propertyLabel(path: string): string {
  const [owner, , field] = path.split(".");
  if (owner === "fx") return `Effect · ${field}`;
  if (owner === "mask") return `Mask · ${field}`;
  return propertyLabels[path] ?? path;
}
