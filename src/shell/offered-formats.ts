import { openableEndings } from "../bridge/file-endings.ts";

const programs = {
  psd: "Photoshop",
  ai: "Illustrator",
  pdf: "PDF",
  svg: "SVG",
  mvdesign: "Morvanthe Creative Studio",
  ora: "OpenRaster",
};

const offered = Object.entries(programs).filter(([ending]) => openableEndings.includes(ending));

/** "Photoshop, Illustrator, PDF and pictures": the formats of other programs that can be opened, and pictures */
export const otherFormats = (last: string): string =>
  offered.map(([, name]) => name).join(", ") + (offered.length ? ` ${last} pictures` : "Pictures");

/** "or drop a .psd, .ai or picture anywhere" */
export const dropHint = `or drop a ${offered
  .filter(([ending]) => ending !== "ora")
  .map(([ending]) => `.${ending}`)
  .join(", ")}${offered.length ? " or " : ""}picture anywhere`;
