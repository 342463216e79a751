/*
 * Writes a brush preset as JSON text and reads brushes back from such text, from a picture or from
 * a zipped brush archive. `importBrushFile` picks the reader by the file's ending, and for
 * pictures by its type. JSON goes through `takeInForeignData` and then `normalizeBrushPreset`,
 * while pictures and archives fill a new preset with loaded tips. Input that gives no brush ends
 * in an error with a message, not in an empty list.
 */
import { type UnzipFileInfo, type Unzipped, unzipSync } from "fflate";
import { fileExtension } from "../../base/file-names.ts";
import { newBrushID, newBrushPreset } from "../../design/brushes/brush-presets.ts";
import { normalizeBrushPreset } from "../../design/brushes/normalize-brush.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { takeInForeignData, withPicturesInside } from "../vemble/foreign-data.ts";
import { loadBrushTipImage, procreateShapeTip } from "./tip-pictures.ts";

const brushFileEnding = "vemblebrush";

const tipPictures = ["image/png", "image/jpeg", "image/webp"];
/**
 * Shapes beyond this number are left out without an error.
 */
const mostShapes = 24;
/** Bytes of one unpacked picture, and of all together */
const largestEntry = 64 * 2 ** 20;
const largestArchive = 256 * 2 ** 20;

const unreadable = "That brush couldn't be read.";

/** The brush as a text that others can read: its pictures are inside, who shared it is not. */
export async function brushPresetToFile({ credit: _credit, locked: _locked, ...preset }: BrushPreset) {
  const plain = (await withPicturesInside(preset)) as object;
  return JSON.stringify({ format: "vemble-brush", ...plain }, null, 1);
}

/** Brushes from a brush file, from a picture, or from brushes of Procreate; always with new ids. */
export async function importBrushFile(file: File): Promise<BrushPreset[]> {
  const ending = fileExtension(file.name);
  // Drops only the last ending, so "a.b.png" gives "a.b"; a name with nothing left gets the
  // fallback.
  const name = file.name.replace(/\.[^.]*$/, "").slice(0, 60) || "Imported brush";
  if (ending === brushFileEnding || ending === "json") return readBrushFile(await file.text());
  if (tipPictures.includes(file.type)) {
    const preset = newBrushPreset(name);
    const tip = { shape: "image", src: await loadBrushTipImage(file) } as const;
    return [{ ...preset, spacing: 18, tip: { ...tip, hardness: 100, roundness: 100, angle: 0 } }];
  }
  if (ending === "brush" || ending === "brushset") return readProcreateBrushes(file, name);
  throw new Error("Use a .vemblebrush, a PNG tip, or a Procreate .brush or .brushset.");
}

async function readBrushFile(text: string): Promise<BrushPreset[]> {
  const content = parsed(text);
  const values = (Array.isArray(content) ? content : [content]).filter(
    (value) => typeof value === "object" && value !== null,
  );
  const taken = values.length ? ((await takeInForeignData(values)) as unknown[]) : [];
  // A value that normalizing turns down is dropped, and the others still come in.
  const presets = taken.flatMap((value) => normalizeBrushPreset(value, newBrushID()) ?? []);
  if (!presets.length) throw new Error(unreadable);
  return presets;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // `readBrushFile` filters null out, so broken JSON ends in the same message as an empty list.
    return null;
  }
}

async function readProcreateBrushes(file: Blob, name: string): Promise<BrushPreset[]> {
  const entries = unzipPictures(new Uint8Array(await file.arrayBuffer()));
  const paths = Object.keys(entries);
  // The name must fill the whole last part of the path: "A/Shape.png" counts, "A/myshape.png"
  // doesn't.
  const shapes = paths.filter((path) => /(^|\/)shape\.png$/i.test(path));
  if (!shapes.length) throw new Error("No brush shapes were found in that Procreate file.");
  const picture = (path: string) => new Blob([entries[path] as Uint8Array<ArrayBuffer>]);
  // Keeps the order of the shapes; a single picture that fails makes the whole import fail.
  return Promise.all(
    shapes.slice(0, mostShapes).map(async (path, place): Promise<BrushPreset> => {
      // Leaves "A/" of "A/Shape.png", and nothing for a shape at the top level. The case may
      // differ, the length can't.
      const folder = path.slice(0, -"Shape.png".length);
      // The usual spelling wins over others. The second search matches the whole rest after the
      // folder, so a grain in a subfolder isn't taken.
      const grain =
        paths.find((other) => other === `${folder}Grain.png`) ??
        paths.find((other) => other.startsWith(folder) && /^grain\.png$/i.test(other.slice(folder.length)));
      const preset = newBrushPreset(shapes.length > 1 ? `${name} ${place + 1}` : name);
      const src = await procreateShapeTip(picture(path));
      return {
        ...preset,
        spacing: 10,
        followStroke: true,
        tip: { shape: "image", src, hardness: 100, roundness: 100, angle: 0 },
        ...(grain && {
          grain: { kind: "image", src: await loadBrushTipImage(picture(grain)), scale: 100, depth: 60 },
        }),
      };
    }),
  );
}

/** Nothing else is unpacked, and never more than an entry says of itself. */
function unzipPictures(archive: Uint8Array): Unzipped {
  let bytes = 0;
  let tooLarge = false;
  // Runs for each entry before it is unpacked. Once a limit is passed `tooLarge` stays set and the
  // remaining pictures are skipped too: with entries of 40 MiB the seventh brings the sum to 280
  // and stops it.
  const filter = ({ name, originalSize }: UnzipFileInfo) => {
    if (!/(^|\/)(shape|grain)\.png$/i.test(name)) return false;
    bytes += originalSize;
    tooLarge ||= originalSize > largestEntry || bytes > largestArchive;
    return !tooLarge;
  };
  let entries: Unzipped;
  try {
    entries = unzipSync(archive, { filter });
  } catch {
    throw new Error(unreadable);
  }
  // Thrown only here, since an error from within the filter would be caught above and reported as
  // unreadable.
  if (tooLarge) throw new Error("The pictures in that brush file are too large.");
  return entries;
}
