/**
 * The browser keeps smaller copies of pictures that were drawn small, a third of their size, and looks which of them it
 * can drop only when it makes the next one: here one of next to nothing.
 */
export function dropDrawnCopies(): void {
  const [from, to] = [64, 8].map((side) =>
    new OffscreenCanvas(side, side).getContext("2d", { willReadFrequently: true }),
  );
  if (!from || !to) return;
  from.fillRect(0, 0, 64, 64);
  to.imageSmoothingQuality = "medium";
  to.drawImage(from.canvas, 0, 0, 8, 8);
  to.getImageData(0, 0, 1, 1);
}
