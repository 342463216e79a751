import { ownPages } from "../../design/own-pages.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import type { RenderState } from "../state.ts";
import { cssFont } from "../text/fonts/css-font.ts";
import { fontGeneration } from "../text/fonts/font-changes.ts";

const face = { fontFamily: "Inter", fontWeight: 700 };

/** "3 / 5" at the bottom right, readable on light and dark. */
export function drawPageNumber(
  context: CanvasRenderingContext2D,
  artboard: Artboard,
  state: RenderState,
): void {
  const text = state.only ? "" : pageNumber(artboard, state);
  if (!text) return;
  const { width, height } = artboard;
  context.save();
  context.font = cssFont(face, Math.max(18, width * 0.025));
  context.textAlign = "right";
  context.textBaseline = "bottom";
  context.lineJoin = "round";
  context.lineWidth = Math.max(2, width * 0.002);
  context.strokeStyle = "rgba(0,0,0,.42)";
  context.strokeText(text, width * 0.965, height * 0.965);
  context.fillStyle = "#ffffff";
  context.fillText(text, width * 0.965, height * 0.965);
  context.restore();
}

/** Empty without one */
export function pageNumber(
  { id }: Artboard,
  { pageNumbers, doc }: Pick<RenderState, "pageNumbers" | "doc">,
): string {
  if (!(pageNumbers ?? doc.carousel.pageNumbers)) return "";
  const pages = ownPages(doc.artboards);
  const place = pages.findIndex((board) => board.id === id) + 1;
  return place ? `${place} / ${pages.length}` : "";
}

/** What the number looks like, as a text for keys; empty without one. */
export function pageNumberLook(artboard: Artboard, state: RenderState): string {
  const text = pageNumber(artboard, state);
  return text && `${text} ${fontGeneration()}`;
}

/** The faces that the numbers of a design are drawn in */
export const pageNumberFonts = ({ carousel }: Design) => (carousel.pageNumbers ? [face] : []);
