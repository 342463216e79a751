/** Lengths in points, 72 to the inch; y grows upwards from the bottom left corner. */
export interface PdfPage {
  readonly width: number;
  readonly height: number;
  /** Where the sheet is cut */
  readonly trim?: PdfBox;
  readonly pictures: readonly PlacedPdfPicture[];
  /** Drawing operators that follow the pictures */
  readonly drawing?: string;
}

export interface PdfBox {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface PlacedPdfPicture extends PdfBox {
  readonly picture: PdfPicture;
}

export interface PdfPicture {
  /** Pixels */
  readonly width: number;
  readonly height: number;
  readonly data: Blob;
  /** "flate": rows of RGB bytes, each after a byte that names its PNG filter, compressed as zlib does */
  readonly encoding: "jpeg" | "flate";
  /** One byte a pixel, encoded like "flate" */
  readonly alpha?: Blob;
}

/** A PDF of pages with pictures. The data of pictures goes in as it is. */
export function writePdf(pages: readonly PdfPage[], title: string): Blob {
  const parts: BlobPart[] = [];
  const offsets: number[] = [];
  let length = 0;
  const write = (part: string | Blob): void => {
    const data = typeof part === "string" ? latinBytes(part) : part;
    parts.push(data);
    length += data instanceof Blob ? data.size : data.length;
  };
  const reserve = (): number => offsets.push(0);
  const define = (id: number, content: string, stream?: Blob): void => {
    offsets[id - 1] = length;
    write(`${id} 0 obj\n${content}\n`);
    if (stream) {
      write("stream\n");
      write(stream);
      write("\nendstream\n");
    }
    write("endobj\n");
  };
  const add = (content: string, stream?: Blob): number => {
    const id = reserve();
    define(id, content, stream);
    return id;
  };

  // The second line tells other programs that the file isn't text.
  write("%PDF-1.7\n%\xe2\xe3\xcf\xd3\n");
  const tree = reserve();
  const pageIDs = pages.map((page) => {
    const images = page.pictures.map(({ picture }) => addPicture(picture, add));
    const placed = page.pictures.map(
      ({ x, y, w, h }, index) => `q ${numbers(w, 0, 0, h, x, y)} cm /I${index} Do Q\n`,
    );
    const content = new Blob([latinBytes(placed.join("") + (page.drawing ?? ""))]);
    const contentID = add(`<< /Length ${content.size} >>`, content);
    const resources = images.map((id, index) => `/I${index} ${id} 0 R`).join(" ");
    const { trim } = page;
    const trimBox = trim ? ` /TrimBox [${numbers(trim.x, trim.y, trim.x + trim.w, trim.y + trim.h)}]` : "";
    return add(
      `<< /Type /Page /Parent ${tree} 0 R /MediaBox [${numbers(0, 0, page.width, page.height)}]${trimBox} ` +
        `/Resources << /XObject << ${resources} >> >> /Contents ${contentID} 0 R >>`,
    );
  });
  const kids = pageIDs.map((id) => `${id} 0 R`).join(" ");
  define(tree, `<< /Type /Pages /Kids [${kids}] /Count ${pageIDs.length} >>`);
  const catalog = add(`<< /Type /Catalog /Pages ${tree} 0 R >>`);
  const date = new Date().toISOString().replace(/\D/g, "").slice(0, 14);
  const info = add(`<< /Title ${textString(title)} /Creator (Vemble) /CreationDate (D:${date}Z) >>`);

  const table = length;
  const rows = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n \n`).join("");
  write(`xref\n0 ${offsets.length + 1}\n0000000000 65535 f \n${rows}`);
  write(
    `trailer\n<< /Size ${offsets.length + 1} /Root ${catalog} 0 R /Info ${info} 0 R >>\nstartxref\n${table}\n%%EOF\n`,
  );
  return new Blob(parts, { type: "application/pdf" });
}

function addPicture(picture: PdfPicture, add: (content: string, stream: Blob) => number): number {
  const { width, height, data, encoding, alpha } = picture;
  const common = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} /BitsPerComponent 8`;
  const rows = (colours: number) =>
    `/Filter /FlateDecode /DecodeParms << /Predictor 15 /Colors ${colours} /Columns ${width} >>`;
  const mask = alpha
    ? `/SMask ${add(`<< ${common} /ColorSpace /DeviceGray ${rows(1)} /Length ${alpha.size} >>`, alpha)} 0 R `
    : "";
  const filter = encoding === "jpeg" ? "/Filter /DCTDecode" : rows(3);
  return add(`<< ${common} /ColorSpace /DeviceRGB ${mask}${filter} /Length ${data.size} >>`, data);
}

export const numbers = (...values: number[]): string =>
  values.map((value) => String(Math.round(value * 1e4) / 1e4)).join(" ");

const latinBytes = (text: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(text, (character) => character.charCodeAt(0));

/** Any letters: UTF-16 in hexadecimal digits, after its byte order mark */
function textString(text: string): string {
  const units = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
  return `<FEFF${units.map((unit) => unit.toString(16).padStart(4, "0")).join("")}>`;
}
