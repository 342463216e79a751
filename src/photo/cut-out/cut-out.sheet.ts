/*
 * Makes one sample for each photo in the folder: the picture at the left, its cut-out on pink at
 * the right, and the time the cut took. Each photo goes through the same import, mask and store as
 * in the program, and only then is scaled down for the sheet.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { pictureDesign, takeInPicture } from "../../formats/picture/import-picture.ts";
import { context2D } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { computeBackgroundMask } from "./cut-out.ts";

const files = import.meta.glob<string>("../../../../shared/samples/photos/*", {
  query: "?url",
  import: "default",
  eager: true,
});

/**
 * Two pictures of up to 1.6 to 1 fit side by side, as 2 * 240 * 1.6 makes 768.
 */
const height = 240;

const samples: readonly Sample[] = Object.entries(files).map(([path, address]) => ({
  name: path.split("/").at(-1)!,
  width: 2 * height * 1.6,
  height,
  draw: async (canvas) => {
    const file = await (await fetch(address)).blob();
    const taken = await takeInPicture(path, file);
    const design = pictureDesign(path, taken);
    const [board] = design.artboards;
    // The time covers decoding the picture and encoding and storing the mask, not just the search.
    const start = performance.now();
    const mask = await pictures.decode(await computeBackgroundMask(board, board.layers[0], design));
    const took = performance.now() - start;
    const picture = await pictures.decode(taken.source);
    const width = Math.round((height * taken.width) / taken.height);
    const cut = new OffscreenCanvas(width, height);
    const context = cut.getContext("2d")!;
    context.drawImage(picture, 0, 0, width, height);
    // The mask is opaque over the background, so this erases it and leaves the subject. It needs a
    // canvas of its own: on the sheet it would erase the pink as well.
    context.globalCompositeOperation = "destination-out";
    context.drawImage(mask, 0, 0, width, height);
    const sheet = context2D(canvas);
    sheet.drawImage(picture, 0, 0, width, height);
    sheet.fillStyle = "#e08fd0";
    sheet.fillRect(width, 0, width, height);
    sheet.drawImage(cut, width, 0);
    sheet.fillStyle = "#000000";
    sheet.fillText(`${Math.round(took)} ms`, width + 6, 14);
  },
}));

export default samples;
