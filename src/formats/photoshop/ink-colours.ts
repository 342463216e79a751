import { linearToSrgb, srgbToLinear } from "../../base/colour.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { apart, type InkColours, points } from "./ink-reader.ts";

const side = points ** 2;

/**
 * The colours of a press by its ICC profile; null when that can't be read. Browsers know such profiles only by halves:
 * the reader of PDF files is given a page with every point of the grid.
 */
export async function inkColours(profile: Uint8Array): Promise<InkColours | null> {
  const [{ createPdfFile, finishPdf }, { drawPart, openPdf }] = await Promise.all([
    import("../pdf/pdf-file.ts"),
    import("../pdf-reading/pdf-document.ts"),
  ]);
  const file = createPdfFile();
  const press = file.stream("/N 4", new Blob([profile as BlobPart]));
  const inks = new Uint8Array(4 * side ** 2).map(
    (_, at) => 255 - apart * (Math.floor((at >> 2) / points ** (at % 4)) % points),
  );
  const kind = `/Subtype /Image /Width ${side} /Height ${side} /BitsPerComponent 8`;
  const picture = file.stream(`${kind} /ColorSpace [/ICCBased ${press} 0 R]`, new Blob([inks]));
  const content = file.stream("", new Blob([`${side} 0 0 ${side} 0 0 cm /Inks Do`]));
  const tree = file.reserve();
  const page = file.add(
    `<< /Type /Page /Parent ${tree} 0 R /MediaBox [0 0 ${side} ${side}] /Contents ${content} 0 R ` +
      `/Resources << /XObject << /Inks ${picture} 0 R >> >> >>`,
  );
  const blob = finishPdf(file, { title: "Inks", pages: [page], tree });
  const opened = await openPdf(await blob.arrayBuffer()).catch(() => null);
  if (!opened) return null;
  const { document, inTime, close } = opened;
  try {
    const canvas = createCanvas(side, side);
    await inTime(drawPart(await document.getPage(1), canvas, [1, 0, 0, 1, 0, 0], () => true));
    return onScreen(context2D(canvas).getImageData(0, 0, side, side).data);
  } catch {
    return null;
  } finally {
    close();
  }
}

/** Beside a screen's, the paper is tinted and the deepest black grey: Photoshop shows them as white and black. */
function onScreen(colours: InkColours): InkColours {
  const lightOf = Float32Array.from({ length: 256 }, (_, byte) => srgbToLinear(byte / 255));
  const [deepest, paper] = [colours.slice(0, 4), colours.slice(-4)];
  const shown = [0, 1, 2].map((channel) => {
    const [least, most] = [lightOf[deepest[channel]!]!, lightOf[paper[channel]!]!];
    return lightOf.map((light) => 255 * linearToSrgb(Math.max(0, (light - least) / (most - least))));
  });
  return colours.map((value, at) => shown[at % 4]?.[value] ?? value);
}
