import { dayAhead } from "../base/date-and-time.ts";
import { createLayer } from "./layer-factory.ts";
import { withWholeWords } from "./operations/fit-text.ts";
import { updateLayers } from "./operations/layers.ts";
import { reflowTextLayer } from "./operations/text-reflow.ts";
import type { Artboard, BoundText, Design, Layer, LayerPatch } from "./records/index.ts";

export type BookBlock = "cover" | "review" | "countdown";

const daysAhead = 14;

const shadow = (distance: number, blur: number) => ({
  dropShadow: { enabled: true, color: "#000000", opacity: 0.35, angle: 90, distance, blur, spread: 0 },
});

/** A book's cover on its own: a portrait of 2 to 3 on any page */
export const coverLayer = (board: Artboard, name: string, assetID: string): Layer =>
  createLayer("image", {
    ...{ name, assetID, x: 30, y: 15, w: 40, h: 40 * (board.width / board.height) * 1.5 },
    ...{ fit: "cover", position: "center", radius: 4, effects: shadow(16, 36) },
  });

/** Dark letters on light pages */
const inkOn = ({ background }: Artboard): string =>
  (background || "#fff").toLowerCase().startsWith("#f") ? "#2a222d" : "#fffaf1";

/**
 * Layers that show a book of the design, the lowest first: each takes its words or its picture from there. Percent of
 * the page; each text begins where the one above it ends, however long that is.
 */
export function bookBlockLayers(board: Artboard, bookID: string, block: BookBlock, design: Design): Layer[] {
  const book = design.books?.[bookID];
  const width = board.width;
  const color = inkOn(board);
  const high = block === "countdown" ? 34 : 46;
  const wide = (high * board.height) / width / 1.5;
  const x = 10 + wide + 5;
  const bind = (field: string, date?: string): BoundText => ({ bookID, field, ...(date && { date }) });
  const cover = createLayer("image", {
    ...{ name: "Cover", x: 10, y: 14, w: wide, h: high },
    ...{ fit: "cover", position: "center", radius: 3, effects: shadow(14, 30), bind: bind("cover") },
  });

  /** Where the column's next line may begin */
  let free = 0;
  const line = (name: string, y: number, h: number, share: number, fields: LayerPatch): Layer => {
    const layer = createLayer("text", {
      ...{ name, x, y: free || y, w: 90 - x, h, color, fontSize: Math.round(width / share) },
      ...fields,
    });
    const fitted = reflowTextLayer(withWholeWords(layer, board), board, design);
    free = fitted.y + fitted.h + 1;
    return fitted;
  };
  const title = (y: number) =>
    line("Title", y, 10, 16, {
      ...{ text: book?.title, fontFamily: "Playfair Display", fontWeight: 700, bind: bind("title") },
    });
  const author = (y: number) =>
    line("Author", y, 5, 34, { text: book?.author, fontFamily: "Inter", opacity: 0.8, bind: bind("author") });

  if (block === "countdown") {
    const date = dayAhead(daysAhead);
    const text = `${daysAhead} days to go`;
    const countdown = { text, fontFamily: "Bebas Neue", bind: bind("countdown", date) };
    return [cover, line("Countdown", 16, 12, 9, countdown), title(32), author(44)];
  }
  if (block === "cover") return [cover, title(16), author(30)];
  const top = [title(16), author(30)];
  const rating = line("Rating", 38, 6, 22, { text: "★★★★★", color: "#f3c66d", bind: bind("rating") });
  free = Math.max(free, 66);
  const review = line("Review", 66, 16, 30, {
    ...{ x: 10, w: 80, text: "A few honest lines about this book.", lineHeight: 1.35 },
    ...{ fontFamily: "Lora", fontStyle: "italic" },
  });
  return [cover, ...top, rating, review];
}

/**
 * The layers that change with the book of the selected ones: what is linked among them and inside them, and what shows
 * the same book in the same block.
 */
export function linkedLayers(layers: readonly Layer[], selected: readonly string[]): string[] {
  const byID = new Map(layers.map((layer) => [layer.id, layer]));
  const topOf = (layer: Layer): Layer => {
    const parent = layer.parent ? byID.get(layer.parent) : undefined;
    return parent ? topOf(parent) : layer;
  };
  const chosen = selected.flatMap((id) => byID.get(id) ?? []);
  const isInside = (layer: Layer, whole: Layer): boolean =>
    layer === whole || (!!layer.parent && isInside(byID.get(layer.parent) ?? whole, whole));
  return layers
    .filter(
      (layer) =>
        layer.bind &&
        chosen.some(
          (one) =>
            isInside(layer, one) ||
            (one.bind?.bookID && one.bind.bookID === layer.bind?.bookID && topOf(layer) === topOf(one)),
        ),
    )
    .map(({ id }) => id);
}

/**
 * Shows another book in these layers of the page. Texts that stood under each other keep their distance, however many
 * lines they have now, and a block that was named after its book is named after the new one.
 */
export function swapBook(design: Design, boardID: string, ids: readonly string[], bookID: string): Design {
  const layersOf = (doc: Design) => doc.artboards.find(({ id }) => id === boardID)?.layers ?? [];
  const before = new Map(layersOf(design).map((layer) => [layer.id, layer]));
  const linked = updateLayers(design, boardID, ids, ({ bind }) =>
    bind ? { bind: { ...bind, bookID } } : {},
  );
  const after = new Map(layersOf(linked).map((layer) => [layer.id, layer]));

  const texts = ids
    .flatMap((id) => before.get(id) ?? [])
    .filter(({ kind, rotation }) => kind === "text" && !rotation)
    .sort((a, b) => a.y - b.y);
  const places = new Map<string, number>();
  for (const text of texts) {
    const above = texts
      .filter((other) => other.parent === text.parent && Math.abs(other.x - text.x) < 1 && other.y < text.y)
      .at(-1);
    if (!above) continue;
    const distance = text.y - above.y - above.h;
    const now = after.get(above.id)!;
    places.set(text.id, (places.get(above.id) ?? now.y) + now.h + distance);
  }
  const moved = updateLayers(linked, boardID, [...places.keys()], ({ id }) => ({ y: places.get(id) }));

  const title = design.books?.[bookID]?.title;
  const names = new Set(
    ids.map((id) => blockName(design.books?.[before.get(id)?.bind?.bookID ?? ""]?.title)),
  );
  const blocks = ids.flatMap((id) => before.get(before.get(id)?.parent ?? "") ?? []);
  const renamed = blocks.filter(({ name }) => names.has(name ?? "")).map(({ id }) => id);
  return updateLayers(moved, boardID, renamed, { name: blockName(title) });
}

export const blockName = (title = "Book"): string => `${title} block`;
