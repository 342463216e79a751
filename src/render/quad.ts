import { pointsBounds } from "../design/geometry.ts";
import { applyHomography, type Quad, quadHomography } from "../design/homography.ts";
import type { DecodedPicture } from "../store/pictures.ts";
import { pictureSize } from "./canvas.ts";
import { drawImageTriangle } from "./shape-path.ts";
import { closeSheet, layDown, openSheet } from "./sheet.ts";

/**
 * Warps a whole picture into four corners, in perspective, by `columns` × `rows` cells. The triangles are added up on
 * a sheet of their own: no seams between them, also where the picture is half transparent or blended. Long thin cells
 * would show bright ticks at their ends.
 */
export function drawImageInQuad(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  quad: Quad,
  columns = 18,
  rows = columns,
): void {
  const { w, h } = pictureSize(picture);
  const sheet = w && h ? openSheet(context, pointsBounds(quad)) : null;
  if (!sheet) return;
  sheet.context.globalCompositeOperation = "lighter";
  const map = quadHomography(quad);
  const corner = (column: number, row: number) => {
    const u = column / columns;
    const v = row / rows;
    return { from: { x: u * w, y: v * h }, to: applyHomography(map, u, v) };
  };
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const a = corner(column, row);
      const b = corner(column + 1, row);
      const c = corner(column + 1, row + 1);
      const d = corner(column, row + 1);
      drawImageTriangle(sheet.context, picture, [a.from, b.from, c.from], [a.to, b.to, c.to], 1);
      drawImageTriangle(sheet.context, picture, [a.from, c.from, d.from], [a.to, c.to, d.to], 1);
    }
  }
  layDown(context, sheet, 1, context.globalCompositeOperation);
  closeSheet(sheet);
}
