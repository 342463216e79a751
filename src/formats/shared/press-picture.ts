import { linearToSrgb, srgbToLinear } from "../../base/colour.ts";
import { shortPauses } from "../../base/idle.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";

/** A picture in the four inks of a press */
export interface PressPicture {
  readonly width: number;
  readonly height: number;
  readonly data: Blob;
  /** What the picture's dictionary in a PDF says of its data */
  readonly entries?: string;
}

/**
 * How it looks on a screen by the press's ICC profile, or from a usual press when there is none. Browsers know such
 * profiles only by halves, and show black as grey: the reader of PDF files is given a page with the picture. Null when
 * it can't be read.
 */
export async function drawPressPicture(
  { width, height, data, entries = "" }: PressPicture,
  profile: Uint8Array | null,
): Promise<HTMLCanvasElement | null> {
  const [{ createPdfFile, finishPdf }, { drawPart, openPdf }] = await Promise.all([
    import("../pdf/pdf-file.ts"),
    import("../pdf-reading/pdf-document.ts"),
  ]);
  const file = createPdfFile();
  const press = profile
    ? `[/ICCBased ${file.stream("/N 4", new Blob([profile as BlobPart]))} 0 R]`
    : "/DeviceCMYK";
  const picture = (size: readonly number[], more: string, content: Blob) =>
    file.stream(
      `/Subtype /Image /Width ${size[0]} /Height ${size[1]} /BitsPerComponent 8 /ColorSpace ${press} ${more}`,
      content,
    );
  const whole = picture([width, height], entries, data);
  // Above the picture: the bare paper, and all inks over each other
  const ends = picture([2, 1], "", new Blob([new Uint8Array([0, 0, 0, 0, 255, 255, 255, 255])]));
  const drawn = `q ${width} 0 0 ${height} 0 0 cm /Whole Do Q 2 0 0 1 0 ${height} cm /Ends Do`;
  const content = file.stream("", new Blob([drawn]));
  const tree = file.reserve();
  const page = file.add(
    `<< /Type /Page /Parent ${tree} 0 R /MediaBox [0 0 ${Math.max(2, width)} ${height + 1}] /Contents ${content} 0 R ` +
      `/Resources << /XObject << /Whole ${whole} 0 R /Ends ${ends} 0 R >> >> >>`,
  );
  const blob = finishPdf(file, { title: "Press", pages: [page], tree });
  const opened = await openPdf(await blob.arrayBuffer()).catch(() => null);
  if (!opened) return null;
  try {
    const canvas = createCanvas(Math.max(2, width), height + 1);
    const first = await opened.document.getPage(1);
    await opened.inTime(drawPart(first, canvas, [1, 0, 0, 1, 0, 0], () => true));
    return await onScreen(canvas, width, height);
  } catch {
    return null;
  } finally {
    opened.close();
  }
}

/** Pixels that are read at a time */
const atOnce = 1_000_000;

/**
 * Beside a screen's, the paper is tinted and the deepest black grey: other programs show them as white and black. Null
 * when the picture wasn't drawn.
 */
async function onScreen(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): Promise<HTMLCanvasElement | null> {
  const context = context2D(canvas);
  const { data: ends } = context.getImageData(0, 0, 2, 1);
  const light = Float32Array.from({ length: 256 }, (_, byte) => srgbToLinear(byte / 255));
  const [red, green, blue] = [0, 1, 2].map((channel) => {
    const [most, least] = [light[ends[channel]!]!, light[ends[4 + channel]!]!];
    const shown = light.map((value) => 255 * linearToSrgb(Math.max(0, (value - least) / (most - least))));
    return Uint8ClampedArray.from(shown);
  });
  const picture = createCanvas(width, height);
  const target = context2D(picture);
  const pause = shortPauses();
  const rows = Math.ceil(atOnce / width);
  for (let top = 0; top < height; top += rows) {
    await pause();
    const pixels = context.getImageData(0, 1 + top, width, Math.min(rows, height - top));
    const { data } = pixels;
    if (!data[3]) return null;
    for (let at = 0; at < data.length; at += 4) {
      data[at] = red![data[at]!]!;
      data[at + 1] = green![data[at + 1]!]!;
      data[at + 2] = blue![data[at + 2]!]!;
    }
    target.putImageData(pixels, 0, top);
  }
  return picture;
}
