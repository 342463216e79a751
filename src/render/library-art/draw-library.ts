import { bytesToBase64 } from "../../base/data-url.ts";
import { packs } from "./packs/index.ts";
import type { Frame } from "./paint-piece.ts";
import { createArtPainter } from "./painter.ts";
import { marksOf } from "./pens/marks.ts";
import { writeSticker } from "./pens/svg.ts";
import { stickers } from "./subjects/characters.ts";

/** What `npm run art` keeps of each piece: the seven fields of the catalogue, then what the pens need again */
export type DrawnRow = readonly [
  id: string,
  name: string,
  category: string,
  collection: string,
  keywords: readonly string[],
  width: number,
  height: number,
  frame: Frame,
  /** Changes when the picture does */
  mark: string,
];

export const pieceNames = (): readonly (readonly [id: string, category: string])[] =>
  packs.flatMap(({ category, pieces }) => pieces.map(({ id }) => [id, category] as const));

let painter: ReturnType<typeof createArtPainter> | undefined;

/** Paints a piece anew unless it still looks as the row says; the words are always those of the packs. */
export async function drawPiece(id: string, known: DrawnRow | undefined, workers: number) {
  painter ??= createArtPainter(workers);
  const { pack, piece } = find(id);
  const { look } = await painter.run({ id });
  const { frame, mark } = look!;
  const isKnown = known?.[8] === mark;
  const packing = piece.art.fills ? { quality: 0.58, most: 90_000 } : { quality: 0.7, most: 48_000 };
  const painted = isKnown ? null : await painter.run({ id, frame, ...packing, withThumbnail: true });
  const [width, height] = painted ? [painted.width, painted.height] : [known![5], known![6]];
  const row: DrawnRow = [
    id,
    piece.name,
    pack.category,
    piece.collection,
    piece.keywords,
    width,
    height,
    frame,
    mark,
  ];
  return {
    row,
    picture: painted && (await inText(painted.picture!)),
    thumbnail: painted && (await inText(painted.thumbnail!)),
  };
}

function find(id: string) {
  for (const pack of packs) for (const piece of pack.pieces) if (piece.id === id) return { pack, piece };
  throw new Error(`No pack has "${id}".`);
}

const inText = async (blob: Blob): Promise<string> => bytesToBase64(new Uint8Array(await blob.arrayBuffer()));

/** Every character in every mood, as small SVG files */
export const drawStickers = (): readonly (readonly [name: string, text: string])[] =>
  Object.entries(stickers).flatMap(([character, moods]) =>
    Object.entries(moods).map(
      ([mood, subject]) =>
        [`${character}-${mood.replace(/\W+/g, "-")}`, writeSticker(marksOf(subject))] as const,
    ),
  );
