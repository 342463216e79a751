/*
 * Paints an evening seascape on a canvas, for use as a picture in sample designs or, with a title
 * over it, as a book cover. Everything is placed in units of 900 by 1200, which one transform fits
 * to the canvas asked for. The cover's font has to be loaded before the cover is painted, because
 * canvas text doesn't wait for it.
 */
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { waitForFonts } from "../text/fonts/faces.ts";

/** A painted evening at the sea: skies, edges, darks and lights enough to judge effects by. */
function sampleScene(width = 900, height = 1200): HTMLCanvasElement {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.scale(width / 900, height / 1200);
  const sky = context.createLinearGradient(0, 0, 0, 760);
  for (const [offset, colour] of [
    [0, "#1d2b53"],
    [0.45, "#7a4a7b"],
    [0.75, "#e0795b"],
    [1, "#f9d48a"],
  ] as const) {
    sky.addColorStop(offset, colour);
  }
  context.fillStyle = sky;
  context.fillRect(0, 0, 900, 1200);
  context.fillStyle = "#fff3cf";
  context.beginPath();
  // 7 is more than a full turn of about 6.28, so the circle closes.
  context.arc(610, 560, 90, 0, 7);
  context.fill();
  hill(context, 700, "#6a4a76", 80, 210);
  hill(context, 800, "#43355f", 60, 150);
  context.fillStyle = "#24304f";
  context.fillRect(0, 880, 900, 320);
  context.fillStyle = "rgba(249,212,138,.55)";
  // Each strip starts 3 further right and is 6 narrower, so all stay centred under the sun at 610
  // but for the sine's sway of up to 20. The last is 30 wide, at 1165.
  for (let i = 0; i < 26; i++)
    context.fillRect(610 - 90 + 3 * i + 20 * Math.sin(i * 2), 890 + 11 * i, 180 - 6 * i, 4);
  context.fillStyle = "#f3efe6";
  context.beginPath();
  context.moveTo(250, 1010);
  context.lineTo(250, 760);
  context.lineTo(390, 985);
  context.fill();
  context.fillStyle = "#12182b";
  context.fillRect(190, 1015, 230, 26);
  return canvas;
}

function hill(
  context: CanvasRenderingContext2D,
  y: number,
  colour: string,
  rise: number,
  length: number,
): void {
  context.fillStyle = colour;
  context.beginPath();
  context.moveTo(0, 1200);
  // Subtracted because y grows downwards. Steps of 6 end exactly on 900, the right edge.
  for (let x = 0; x <= 900; x += 6) context.lineTo(x, y - rise * Math.sin(x / length) - 8 * Math.sin(x / 23));
  context.lineTo(900, 1200);
  context.fill();
}

export const loadCoverFonts = () => waitForFonts([{ fontFamily: "Playfair Display", fontWeight: 700 }]);

/** The scene with a title on it, as a book's front. */
export function sampleCover(width = 900, height = 1350): HTMLCanvasElement {
  // The canvas keeps the scene's transform, so the title is placed in the same units: at a height
  // of 1350 the baseline 1150 lands at 1293.75.
  const canvas = sampleScene(width, height);
  const context = context2D(canvas);
  context.fillStyle = "#fff6df";
  context.textAlign = "center";
  context.font = "700 124px 'Playfair Display'";
  context.fillText("THE LONG", 450, 240);
  context.fillText("HARBOUR", 450, 370);
  context.font = "700 42px 'Playfair Display'";
  context.fillText("IDA MARLOWE", 450, 1150);
  return canvas;
}

/** A design's assets with one picture in them, by the id "scene". */
export const sceneAssets = (canvas = sampleScene()) => ({
  scene: { id: "scene", src: pictures.addCanvas(canvas) },
});
