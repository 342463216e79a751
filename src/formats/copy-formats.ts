import { ownPages } from "../design/own-pages.ts";
import type { Artboard, Design } from "../design/records/index.ts";
import type { RenderOptions } from "../render/artboard/render-artboard.ts";
import type { ImageCache } from "../render/image-cache.ts";
import { ownScale } from "./pdf/pdf-sheet.ts";

/** A format of another program, in which a copy can be saved; the design itself stays as it is. */
export interface CopyFormat {
  /** The ending of its files */
  readonly id: string;
  readonly label: string;
  /** What of a design it keeps */
  readonly note: string;
  write(order: CopyOrder): Promise<Copy>;
}

export interface CopyOrder extends Pick<RenderOptions, "onProblem"> {
  readonly design: Design;
  /** The one in hand, for formats that hold a single page */
  readonly artboard: Artboard;
  readonly title: string;
  readonly images: ImageCache;
}

export interface Copy {
  readonly blob: Blob;
  /** Sentences for the user */
  readonly warnings: readonly string[];
}

/** Pixels of what only a picture can show, for one of the artboard's */
const scaleOf = (artboard: Artboard) => (artboard.print ? ownScale(artboard) : 2);

/** A copy that had to be scaled down prints as large as the page. */
const resolutionOf = ({ width }: { readonly width: number }, artboard: Artboard) =>
  artboard.print && (artboard.print.dpi * width) / artboard.width;

async function writePages(order: CopyOrder): Promise<Copy> {
  const { design, images } = order;
  const { designPdf } = await import("./pdf/design-pdf.ts");
  return {
    blob: await designPdf(design, ownPages(design.artboards), images, { ...order, scaleOf }),
    warnings: [],
  };
}

const onlyOne = (format: string, { design }: CopyOrder): readonly string[] =>
  ownPages(design.artboards).length > 1
    ? [`${format} holds one artboard, so the active artboard was saved.`]
    : [];

/** One line a format, in the order of the menu */
export const copyFormats: readonly CopyFormat[] = [
  {
    id: "psd",
    label: "Photoshop",
    note: "Layers, groups, opacity, blend modes and clipping",
    async write(order) {
      const { design, artboard, images } = order;
      const [{ flattenArtboardLayers }, { writePsd }] = await Promise.all([
        import("./flat-layers.ts"),
        import("./photoshop/write-photoshop.ts"),
      ]);
      const page = await flattenArtboardLayers(design, artboard, images, { ...order, clips: true });
      const blob = await writePsd(page, resolutionOf(page, artboard));
      return { blob, warnings: [...page.warnings, ...onlyOne("Photoshop", order)] };
    },
  },
  {
    id: "ai",
    label: "Illustrator",
    note: "Vector paths, gradients and clipping; text as outlines",
    write: writePages,
  },
  { id: "pdf", label: "PDF (vector)", note: "Every artboard as a vector page", write: writePages },
  {
    id: "svg",
    label: "SVG",
    note: "Editable vectors; text as outlines",
    async write(order) {
      const { design, artboard, images } = order;
      const [{ drawPage }, { writeSvg }] = await Promise.all([
        import("./page-drawing/draw-page.ts"),
        import("./svg/write-svg.ts"),
      ]);
      const page = await drawPage(design, artboard, images, {
        ...order,
        scale: scaleOf(artboard),
        transparent: !!artboard.transparent,
      });
      return {
        blob: await writeSvg(artboard, page.primitives),
        warnings: onlyOne("SVG", order),
      };
    },
  },
  {
    id: "mvdesign",
    label: "Morvanthe Creative Studio",
    note: "Opens in Morvanthe desktop's Creative Studio",
    async write(order) {
      const { writeCreativeStudio } = await import("./creative-studio/write-mvdesign.ts");
      const { blob, warnings } = await writeCreativeStudio(order);
      return { blob, warnings: [...warnings, ...onlyOne("A .mvdesign", order)] };
    },
  },
  {
    id: "ora",
    label: "OpenRaster",
    note: "Layers for Krita, GIMP and MyPaint",
    async write(order) {
      const { design, artboard, images } = order;
      const [{ flattenArtboardLayers }, { writeOra }] = await Promise.all([
        import("./flat-layers.ts"),
        import("./open-raster/write-ora.ts"),
      ]);
      const page = await flattenArtboardLayers(design, artboard, images, { ...order, clips: false });
      const blob = await writeOra(page, resolutionOf(page, artboard));
      return { blob, warnings: [...page.warnings, ...onlyOne("OpenRaster", order)] };
    },
  },
];
