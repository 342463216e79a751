import { newID } from "../../base/id.ts";
import { within } from "../../base/patience.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import {
  type BookBlock,
  blockName,
  bookBlockLayers,
  coverLayer,
  linkedLayers,
  swapBook,
} from "../../design/book-blocks.ts";
import { groupLayers } from "../../design/operations/grouping.ts";
import { insertLayers, updateLayers } from "../../design/operations/layers.ts";
import type { BookData, Design, PictureRef } from "../../design/records/index.ts";
import { markOwnChange } from "../../design/same-work.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { notifyWhile } from "../../kit/index.ts";
import { waitForFonts } from "../../render/text/fonts/faces.ts";
import { fontUsesOf } from "../../render/text/fonts/font-uses.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { ShelfBook } from "../../service/api/records.ts";
import { fetchPicture, serviceURL } from "../../service/api/request.ts";
import { choosingBook } from "./shelves.ts";

/** Pixels */
const longestCover = 1600;

/** Milliseconds after which a book comes without its cover, which follows */
const patience = 5000;

/** Links layers to the book, lays its cover onto the page, or a block that follows it: one step each. */
export type BookAction = "bind" | "cover" | `block-${BookBlock}`;

export async function bookAction(editor: Editor, book: ShelfBook, action: BookAction): Promise<void> {
  // What was selected when the book was chosen: its cover takes a while.
  const state = editor.state.get();
  const fetching = fetchBookCover(book.id, book.coverURL);
  const needed = action === "cover" ? fetching : within(patience, fetching, null);
  const cover = await notifyWhile(`Fetching the cover of ${book.title}…`, needed);
  if (action !== "bind" && action !== "cover") await blockFonts(editor, book, action);
  if ((await editor.requests.arrived?.(book.title)) === false) return;
  if (!cover) void addLateCover(editor, book.id, fetching);
  const doc = withBook(editor.history.doc, book, cover);
  const board = doc.artboards.find(({ id }) => id === activeBoard(state).id) ?? doc.artboards[0];
  const select = (id: string) => editor.setSel({ boardID: board.id, ids: [id], board: false });

  if (action === "bind") {
    const ids = linkedLayers(board.layers, state.sel.ids);
    editor.commit(swapBook(doc, board.id, ids, book.id));
    choosingBook.set(false);
    editor.patch({ sidePanel: null });
    editor.notify(`Linked to ${book.title}`);
  } else if (action === "cover") {
    if (!cover) return editor.notify(`The cover of ${book.title} couldn't be loaded.`);
    const usual = `book:${book.id}`;
    // An older cover that is on the page stays as it was: a reveal shows both.
    const isKnown = [undefined, cover].includes(doc.assets[usual]?.src);
    const id = isKnown ? usual : `${usual}:${newID()}`;
    const asset = { id, src: cover, metadata: { provider: "library", assetID: book.id, name: book.title } };
    const layer = coverLayer(board, book.title, id);
    const assets = { ...doc.assets, [id]: asset } as Design["assets"];
    editor.commit(insertLayers({ ...doc, assets }, board.id, [layer]));
    select(layer.id);
  } else {
    const layers = bookBlockLayers(board, book.id, blockOf(action), doc);
    const stacked = layers.map((layer, index) => ({ ...layer, z: index }));
    const grouped = groupLayers(
      insertLayers(doc, board.id, stacked),
      board.id,
      layers.map(({ id }) => id),
    );
    editor.commit(updateLayers(grouped.doc, board.id, [grouped.id!], { name: blockName(book.title) }));
    select(grouped.id!);
    editor.notify("Book block added — swap the book any time from the Design panel.");
  }
}

/** Measured in the letters of a stand-in, a line would come out too long. */
async function blockFonts(editor: Editor, book: ShelfBook, action: BookAction): Promise<void> {
  const { doc } = editor.history;
  const layers = bookBlockLayers(doc.artboards[0], book.id, blockOf(action), doc);
  await waitForFonts(layers.flatMap((layer) => fontUsesOf(layer, { design: doc })));
}

const blockOf = (action: BookAction): BookBlock => action.slice("block-".length) as BookBlock;

function withBook(design: Design, book: ShelfBook, cover: PictureRef | null): Design {
  const { id, title, author, rating, pages, genre, series, favoriteQuote: quote } = book;
  const before = design.books?.[id];
  // What shows the book keeps its cover when that can't be had just now.
  const shown = cover ?? before?.cover;
  const entry: BookData = {
    ...{ id, title, author },
    ...(shown && { cover: shown }),
    ...(typeof rating === "number" && { rating }),
    ...(typeof pages === "number" && { pages }),
    ...(genre && { genre }),
    ...(typeof series === "string" && { series }),
    ...(typeof quote === "string" && { quote }),
  };
  // Its day is set in the design alone.
  const release = before?.release;
  return { ...design, books: { ...design.books, [id]: { ...entry, ...(release && { release }) } } };
}

async function fetchBookCover(id: string, address?: string): Promise<PictureRef | null> {
  try {
    const url = serviceURL(address) || plimsaApi.libraryCoverURL(id);
    const { source } = await takeInPicture("cover.jpg", await fetchPicture(url), longestCover);
    return source;
  } catch {
    return null;
  }
}

/** Covers that couldn't be had when their book came into the design are asked for again, without a step. */
export async function fetchMissingCovers(editor: Editor): Promise<void> {
  const books = editor.history.doc.books ?? {};
  for (const [id, { cover }] of Object.entries(books)) {
    if (!cover) await addLateCover(editor, id, fetchBookCover(id));
  }
}

/** Without a step: the book came into the design before. */
async function addLateCover(editor: Editor, id: string, fetching: Promise<PictureRef | null>): Promise<void> {
  const cover = await fetching;
  if (!cover || (await editor.requests.arrived?.()) === false) return;
  const { doc } = editor.history;
  const book = doc.books?.[id];
  if (!book || book.cover) return;
  editor.live(markOwnChange(doc, { ...doc, books: { ...doc.books, [id]: { ...book, cover } } }));
}
