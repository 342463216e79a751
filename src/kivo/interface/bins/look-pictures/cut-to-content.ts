/** Part of the cut picture's width and height that stays free on each side */
const air = 0.12;
/** A pixel counts as painted when one of its colours is so far from that of the ground. */
const visible = 24;

/** The part of a picture where something stands on its plain ground, as large as it gets in the given size */
export function cutToContent(picture: OffscreenCanvas, width: number, height: number): ImageBitmap {
  const whole = new OffscreenCanvas(picture.width, picture.height);
  const context = whole.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0);
  const { data } = context.getImageData(0, 0, whole.width, whole.height);
  let [left, top, right, bottom] = [whole.width, whole.height, 0, 0];
  for (let y = 0, at = 0; y < whole.height; y++)
    for (let x = 0; x < whole.width; x++, at += 4) {
      const far =
        Math.abs(data[at] - data[0]) + Math.abs(data[at + 1] - data[1]) + Math.abs(data[at + 2] - data[2]);
      if (far < visible) continue;
      left = Math.min(left, x);
      right = Math.max(right, x + 1);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y + 1);
    }
  if (left >= right) [left, top, right, bottom] = [0, 0, whole.width, whole.height];
  // What fills the frame fills the tile; the rest keeps its air.
  const isFull = right - left > 0.95 * whole.width;
  const grown = isFull ? 1 : 1 - 2 * air;
  const byWidth = width / (right - left);
  const byHeight = height / (bottom - top);
  const scale = isFull ? Math.max(byWidth, byHeight) : grown * Math.min(byWidth, byHeight);
  const cut = new OffscreenCanvas(width, height);
  const target = cut.getContext("2d")!;
  const [red, green, blue] = data;
  target.fillStyle = `rgb(${red} ${green} ${blue})`;
  target.fillRect(0, 0, width, height);
  target.imageSmoothingQuality = "high";
  target.translate(width / 2, height / 2);
  target.scale(scale, scale);
  target.drawImage(whole, -(left + right) / 2, -(top + bottom) / 2);
  return cut.transferToImageBitmap();
}
