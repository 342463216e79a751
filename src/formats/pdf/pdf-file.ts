/** The numbered objects of a PDF while it is written. Lengths and offsets count bytes; blobs go in as they are. */
export interface PdfFile {
  /** A number for an object that is defined later */
  reserve(): number;
  define(id: number, content: string): void;
  add(content: string): number;
  /** `entries`: the stream's dictionary without its length */
  stream(entries: string, data: Blob, id?: number): number;
  finish(catalog: number, info: number): Blob;
}

export function createPdfFile(version = "1.7"): PdfFile {
  const parts: BlobPart[] = [];
  const offsets: number[] = [];
  let length = 0;
  const write = (part: string | Blob): void => {
    const data = typeof part === "string" ? latinBytes(part) : part;
    parts.push(data);
    length += data instanceof Blob ? data.size : data.length;
  };
  const reserve = (): number => offsets.push(0);
  const define = (id: number, content: string, data?: Blob): void => {
    offsets[id - 1] = length;
    write(`${id} 0 obj\n${content}\n`);
    if (data) {
      write("stream\n");
      write(data);
      write("\nendstream\n");
    }
    write("endobj\n");
  };
  // The second line tells other programs that the file isn't text.
  write(`%PDF-${version}\n%\xe2\xe3\xcf\xd3\n`);
  return {
    reserve,
    define,
    add(content) {
      const id = reserve();
      define(id, content);
      return id;
    },
    stream(entries, data, id = reserve()) {
      define(id, `<< ${entries} /Length ${data.size} >>`, data);
      return id;
    },
    finish(catalog, info) {
      const table = length;
      const rows = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n \n`).join("");
      write(`xref\n0 ${offsets.length + 1}\n0000000000 65535 f \n${rows}`);
      const mark = hexadecimal(crypto.getRandomValues(new Uint8Array(16)), 2);
      write(
        `trailer\n<< /Size ${offsets.length + 1} /Root ${catalog} 0 R /Info ${info} 0 R /ID [<${mark}> <${mark}>] >>\n` +
          `startxref\n${table}\n%%EOF\n`,
      );
      return new Blob(parts, { type: "application/pdf" });
    },
  };
}

export interface PdfPages {
  readonly title: string;
  /** Object numbers; each names `tree` as its parent. */
  readonly pages: readonly number[];
  readonly tree: number;
  /** More entries of the catalog and of what the file says about itself */
  readonly catalog?: string;
  readonly info?: string;
}

/** The last objects of a file: its pages in order, and what it is. */
export function finishPdf(file: PdfFile, { title, pages, tree, catalog = "", info = "" }: PdfPages): Blob {
  const kids = pages.map((id) => `${id} 0 R`).join(" ");
  file.define(tree, `<< /Type /Pages /Kids [${kids}] /Count ${pages.length} >>`);
  const root = file.add(`<< /Type /Catalog /Pages ${tree} 0 R ${catalog}>>`);
  const date = `(D:${new Date().toISOString().replace(/\D/g, "").slice(0, 14)}Z)`;
  const about = file.add(
    `<< /Title ${textString(title)} /Creator (Vemble) /Producer (Vemble) /CreationDate ${date} /ModDate ${date} ${info}>>`,
  );
  return file.finish(root, about);
}

export const numbers = (...values: number[]): string =>
  values.map((value) => String(Math.round(value * 1e4) / 1e4 || 0)).join(" ");

/** For factors: those of a wide wrap are multiplied by thousands of pixels. Smaller ones would get an exponent. */
export const factors = (...values: readonly number[]): string =>
  values.map((value) => String(Math.round(value * 1e6) / 1e6 || 0)).join(" ");

const latinBytes = (text: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(text, (character) => character.charCodeAt(0));

const hexadecimal = (values: Iterable<number>, digits: number): string =>
  Array.from(values, (value) => value.toString(16).padStart(digits, "0")).join("");

/** Any letters: UTF-16 in hexadecimal digits, after its byte order mark */
function textString(text: string): string {
  const units = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
  return `<FEFF${hexadecimal(units, 4)}>`;
}

/** Letters of plain ASCII in brackets */
export const pdfString = (text: string): string =>
  `(${text.replace(/[^\x20-\x7e]/g, "?").replace(/[\\()]/g, "\\$&")})`;

/** Other characters than these are written as their UTF-8 bytes. */
export const pdfName = (text: string): string =>
  `/${[...new TextEncoder().encode(text)]
    .map((byte) => {
      const letter = String.fromCharCode(byte);
      return /[\w.-]/.test(letter) ? letter : `#${byte.toString(16).padStart(2, "0")}`;
    })
    .join("")}`;
