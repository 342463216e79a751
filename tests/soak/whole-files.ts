/*
 * Builds the list of files that are to be given to the studio, each with its bytes and the way it
 * goes in. Some are read from sample folders, some are films made by makeFilm, and the rest are
 * written in memory by the project's own encoders or saved by a running studio and kept on disk.
 * The samples are read first, because the raw photo and the chalk brush set are built from
 * pictures among them. Paths are relative to the working directory, so it has to run from the
 * project's root.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync } from "node:fs";
import { basename, join } from "node:path";
import { zipSync } from "fflate";
import { applyStarterSet } from "../../src/brontivo/model/operations/apply-starter-set.ts";
import { newScene, starterSetOptions } from "../../src/brontivo/model/records/index.ts";
import { writeScene } from "../../src/brontivo/model/scene-file.ts";
import { newBrushPreset } from "../../src/design/brushes/brush-presets.ts";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { makeBlend } from "../../src/design/live/blends.ts";
import { makeRepeat } from "../../src/design/live/repeats.ts";
import { createSymbol, placeSymbol } from "../../src/design/live/symbols.ts";
import { sampleHeif } from "../../src/formats/camera-raw/sample-heif.ts";
import { sampleRaw } from "../../src/formats/camera-raw/sample-raw.ts";
import { copyFormats } from "../../src/formats/copy-formats.ts";
import { encodeProjectFile } from "../../src/formats/vemble/encode.ts";
import { serializeProject } from "../../src/kivo/model/project-file.ts";
import { PROJECT_TEMPLATES } from "../../src/kivo/model/templates/starters.ts";
import { samplePhoto } from "../../src/photo/library/sample-photo.ts";
import { writeXmpSidecar } from "../../src/photo/sidecars/xmp-sidecar.ts";
import { encodePng } from "../golden/png.ts";
import { openStudio, until } from "../hand/studio.ts";
import { type FilmName, makeFilm } from "../media/films.ts";
import type { WayIn } from "./ways-in.ts";

/** A sound file, and where a user would give it to the studio */
export interface WholeFile {
  readonly name: string;
  /**
   * The entries made from one picture share this array, so a change in place would show in all of
   * them.
   */
  readonly bytes: Uint8Array;
  readonly way: WayIn;
}

/**
 * Three MiB, 3,145,728 bytes. The comparison is strict, so a sample of exactly this size is left
 * out.
 */
const largest = 3 * 2 ** 20;

/** The sample files lie beside the project, where they are there at all. */
const folders = ["examples", "../shared/samples/odd", "../shared/samples/broken", "../shared/corpora"];
const designs = /\.(vemble|svg|psd|psb|pdf|ai|ora|mvdesign)$/i;
const pictures = /\.(png|jpe?g|webp|gif|bmp|avif)$/i;
/** White all over: nobody could tell whether it has opened. */
const empty = "very-high.webp";

const films: readonly FilmName[] = [
  ...(["plain.mp4", "fragments.mp4", "film.mkv", "recording.webm", "film.hevc.mp4"] as const),
  ...(["tone.m4a", "tone.opus", "click.mp3", "click.wav", "click.aiff", "click.caf"] as const),
];

function filesBelow(folder: string): string[] {
  // Without throwIfNoEntry set to false, a sample folder that isn't there would throw. This way it
  // yields undefined and counts as empty, so the list is merely shorter.
  const entries = statSync(folder, { throwIfNoEntry: false })
    ? readdirSync(folder, { withFileTypes: true })
    : [];
  // flatMap lets a folder give many paths, a small file one and a large file none, so the result
  // is flat however deep the folders go.
  return entries.flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return filesBelow(path);
    return statSync(path).size < largest ? [path] : [];
  });
}

/** A few of every kind that the studio reads */
export async function wholeFiles(): Promise<readonly WholeFile[]> {
  const text = (name: string, way: WayIn, content: string): WholeFile => ({
    name,
    way,
    bytes: new TextEncoder().encode(content),
  });
  const found = folders.flatMap((folder) =>
    filesBelow(folder).flatMap((path): WholeFile[] => {
      const file = { name: basename(path), bytes: readFileSync(path) };
      // Designs are sorted out before the rule about corpora, so a drawing from there stays in
      // while a picture beside it is dropped.
      if (designs.test(path)) return [{ ...file, way: "home" }];
      // Pictures beside drawings only show what these look like.
      if (!pictures.test(path) || path.includes("corpora") || file.name === empty) return [];
      // One picture becomes four entries, so ten pictures would add forty to the list.
      return (["home", "board", "film", "darkroom"] as const).map((way) => ({ ...file, way }));
    }),
  );
  // All films are started at once, yet Promise.all keeps them in the order of the list. One that
  // fails makes the whole call fail.
  const media = await Promise.all(
    films.map(async (name): Promise<WholeFile> => {
      return { name, way: "film", bytes: readFileSync(await makeFilm(name)) };
    }),
  );
  // The first match in the order of the folders wins. Without the samples, find gives undefined,
  // and the empty array keeps the type whole for sampleRaw.
  const jpeg = found.find(({ name }) => /^turned.*jpg$/.test(name))?.bytes ?? new Uint8Array();
  const png = found.find(({ name }) => name === "palette.png")?.bytes ?? new Uint8Array();
  const raw = sampleRaw({ previews: [jpeg] });
  const photo = samplePhoto({ rating: 3, label: "red", keywords: ["sea"] });
  // The 27 corners of a 3 by 3 by 3 table, with the first number running fastest, as a cube file
  // wants red to. Place 5 gives 2, 1, 0, which is halved below to 1, 0.5, 0, so each colour maps
  // to itself.
  const colours = Array.from({ length: 27 }, (_, at) => [at % 3, Math.floor(at / 3) % 3, Math.floor(at / 9)]);
  const fontFolder = "node_modules/@fontsource/inter/files";
  // The awaits inside run one after another, so packed and live only start once copies is through,
  // which may have to open a studio first.
  return [
    ...found,
    ...media,
    ...(await copies()),
    await packed(),
    await live(),
    ...(["home", "darkroom"] as const).flatMap((way) => [
      { name: "shore.dng", way, bytes: raw },
      { name: "shore.heic", way, bytes: sampleHeif() },
    ]),
    ...PROJECT_TEMPLATES.map(({ id, build }) => text(`${id}.vemblekivo`, "home", serializeProject(build()))),
    ...starterSetOptions.map(({ value }) =>
      text(`${value}.bvscene`, "home", writeScene(applyStarterSet(newScene(), value, true))),
    ),
    text(
      "photo.xmp",
      "darkroom",
      writeXmpSidecar({ ...photo, edits: { adjustments: { exposure: 0.5 } } as never }),
    ),
    text(
      "look.cube",
      "table",
      `LUT_3D_SIZE 3\n${colours.map((rgb) => rgb.map((each) => each / 2).join(" ")).join("\n")}\n`,
    ),
    text("ink.vemblebrush", "brush", JSON.stringify({ format: "vemble-brush", ...newBrushPreset("Ink") })),
    { name: "chalk.brushset", way: "brush", bytes: zipSync({ "a/Shape.png": png, "a/Grain.png": png }) },
    ...readdirSync(fontFolder)
      .filter((name) => name.startsWith("inter-latin-400-normal"))
      .map((name): WholeFile => ({ name, way: "font", bytes: readFileSync(join(fontFolder, name)) })),
  ];
}

const example = join(process.cwd(), "examples/Saltmoth quote card.vemble");
/**
 * Copies stay here between runs. After a change to the example or to a writer, empty this folder,
 * or the old ones are read again.
 */
const kept = join(process.cwd(), ".build/copies");

/** An example as a copy for each other program, which the studio itself writes once */
async function copies(): Promise<readonly WholeFile[]> {
  // Paths stand in the same order as copyFormats, which the loop below relies on when it looks up
  // a path by place.
  const paths = copyFormats.map(({ id }) => join(kept, `copy.${id}`));
  // A single missing copy is enough to have all of them written again.
  if (!paths.every((path) => existsSync(path))) {
    mkdirSync(kept, { recursive: true });
    const studio = await openStudio({ files: [example], complaints: /./ });
    await studio.page.locator(".vm3-page canvas").first().waitFor();
    for (const [place, { id, label }] of copyFormats.entries()) {
      const menus = studio.page.getByRole("navigation", { name: "Vemble menus" });
      await studio.press(menus.getByText("File"));
      await studio.press("Save a copy as");
      await studio.press(`${label} (.${id})…`);
      await studio.chooseFile(paths[place]!);
      // The next format's menu is opened only once this file is on the disk, and the studio isn't
      // closed before the last one is there.
      await until(() => existsSync(paths[place]!));
    }
    await studio.close();
  }
  return paths.map((path) => ({ name: basename(path), way: "home", bytes: readFileSync(path) }));
}

/** A design full of what follows other parts of it */
async function live(): Promise<WholeFile> {
  // The ids are fixed because the steps below name them. The shapes start at 5, 25, 45 and 65 and
  // are 12 wide, so they stand apart.
  const layers = ["star", "leaf", "from", "to"].map((id, place) =>
    createLayer("shape", { id, x: 5 + 20 * place, y: 10, w: 12, h: 20, background: "#2f6f73" }),
  );
  const page = { name: "Page", width: 600, height: 400, background: "#ffffff", layers };
  const plain = designFromArtboards([page]);
  const { id } = plain.artboards[0]!;
  // Each step takes the doc that the one before handed back, so the last one holds the symbol, its
  // placed copy, the repeat and the blend. The symbol has to be made before placeSymbol can look
  // up its id.
  const symbol = createSymbol(plain, id, ["star"], "Star");
  const placed = placeSymbol(symbol.doc, id, symbol.doc.symbols![0]!.id);
  const repeated = makeRepeat(placed.doc, id, ["leaf"], { type: "radial", count: 6, radius: 20 });
  const { doc: document } = makeBlend(repeated.doc, id, ["from", "to"]);
  const about = { title: "Live", templateID: "free-blank", preset: "instagram-portrait" };
  // These layers are all shapes, so there is no picture to supply and the callback returns null.
  const file = await encodeProjectFile({ ...about, document }, async () => null);
  return { name: "live.vemble", way: "home", bytes: new Uint8Array(await file.arrayBuffer()) };
}

/** A design in the form that large ones have */
async function packed(): Promise<WholeFile> {
  // Four bytes for each of 60 by 40 pixels, 9,600 in all. Every fourth is 255, so the picture is
  // opaque, and the others climb by sevens and wrap at 256: the first pixel is 0, 7, 14, 255.
  const data = Uint8Array.from({ length: 4 * 60 * 40 }, (_, at) => (at % 4 === 3 ? 255 : (at * 7) % 256));
  const picture = new Blob([new Uint8Array(encodePng({ width: 60, height: 40, data }))], {
    type: "image/png",
  });
  const photo = createLayer("image", { name: "Photo", x: 10, y: 10, w: 80, h: 80, assetID: "photo" });
  // The copy gets an id of its own but keeps the assetID, so two layers draw on one asset.
  const painted = { ...photo, id: "painted", fit: "fill", paint: true } as const;
  const page = { name: "Page", width: 600, height: 400, background: "#ffffff", layers: [photo, painted] };
  const assets = { photo: { id: "photo", src: `picture:${"0".repeat(32)}` } };
  const document = { ...designFromArtboards([page]), assets };
  const about = { title: "Package", templateID: "free-blank", preset: "instagram-portrait" };
  // The callback gives the same picture whatever it is asked for, which is enough because the
  // document has just one asset.
  const file = await encodeProjectFile({ ...about, document }, async () => picture, 0);
  return { name: "package.vemble", way: "home", bytes: new Uint8Array(await file.arrayBuffer()) };
}
