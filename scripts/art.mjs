// Draws the library's art into art/, what has changed since the last time: npm run art [-- CATEGORY…]
// Draws the pictures of the templates into public/vemble-art: npm run art -- templates [WORD]
// Draws the pictures in the tiles of Quick start into public/vemble-art/starts: npm run art -- starts
// Draws the cards of the sets that 3D scenes start from into public/brontivo-art: npm run art -- sets
// Draws the pictures of what can be added to them, and of poses, beside those: npm run art -- items [WORD]
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { setPriority } from "node:os";
import { withSheet } from "./sheet-page.mjs";

/** Pieces that are painted side by side */
const workers = 3;

const wanted = process.argv.slice(2);
// Function declarations are hoisted and can be called from here, but constants they read, such as
// workers, must stand above this line. Any other first word, or none at all, leads to drawLibrary,
// which takes the words as categories.
if (wanted[0] === "templates") await drawFigures("template-pictures", "templates", wanted[1]);
else if (wanted[0] === "starts") await drawFigures("start-pictures", "starts", wanted[1]);
else if (wanted[0] === "sets") await drawSets();
else if (wanted[0] === "items") await drawItems(wanted[1] ?? "");
else await drawLibrary(wanted);

/**
 * The page draws and hands back base64 text, and this process writes the files and the table of
 * rows. An empty list of categories means all of them.
 */
async function drawLibrary(categories) {
  // Whoever works on this machine comes first.
  setPriority(5);
  const table = "src/render/library-art/catalog/catalog-rows.json";
  const folder = "art/vemble-art";
  const stickerFolder = "art/plimsa-stickers";
  mkdirSync(folder, { recursive: true });
  mkdirSync(stickerFolder, { recursive: true });
  const rows = new Map(
    existsSync(table) ? JSON.parse(readFileSync(table, "utf8")).map((row) => [row[0], row]) : [],
  );

  await withSheet({ name: "none" }, async (page) => {
    await page.evaluate(async () => {
      window.library = await import("/src/render/library-art/draw-library.ts");
    });
    const names = await page.evaluate(() => window.library.pieceNames());
    const order = new Map(names.map(([id], place) => [id, place]));
    // Rows go out in the order of pieceNames, whichever piece was finished first, so the table
    // changes only where its rows do. Rows of pieces that are no longer named drop out.
    const save = () => {
      const known = [...rows.values()].filter(([id]) => order.has(id));
      const lines = known.sort((a, b) => order.get(a[0]) - order.get(b[0])).map((row) => JSON.stringify(row));
      writeFileSync(table, `[\n${lines.join(",\n")}\n]\n`);
    };

    const waiting = names.filter(([, category]) => !categories.length || categories.includes(category));
    let painted = 0;
    const drawOn = async () => {
      // All workers take from this one list. Nothing is awaited between shift() and the next use
      // of the piece, so none is drawn twice, and a worker ends when the list is empty.
      for (let next = waiting.shift(); next; next = waiting.shift()) {
        const [id] = next;
        const file = `${folder}/${id}`;
        // The old row goes along only while the picture is on disk, so a piece whose .webp was
        // deleted reaches drawPiece as if it had never been drawn.
        const known = existsSync(`${file}.webp`) ? rows.get(id) : undefined;
        try {
          const { row, picture, thumbnail } = await page.evaluate(
            ([id, known, workers]) => window.library.drawPiece(id, known, workers),
            [id, known, workers],
          );
          // Without a picture in the answer the files stay as they are, while the row is still
          // renewed below.
          if (picture) {
            writeFileSync(`${file}.webp`, Buffer.from(picture, "base64"));
            writeFileSync(`${file}-t.webp`, Buffer.from(thumbnail, "base64"));
            painted += 1;
          }
          rows.set(id, row);
          // Saving after each piece keeps the finished work when a run is broken off.
          save();
        } catch (error) {
          // A piece that cannot be drawn keeps the row it had, and the others go on; the exit code
          // still tells of the failure.
          console.error(`${id}: ${error.message}`);
          process.exitCode = 1;
        }
      }
    };
    await Promise.all(Array.from({ length: workers }, drawOn));
    // Even when nothing was waiting, this drops the rows of pieces that are gone.
    save();

    if (!categories.length || categories.includes("Plimsa stickers")) {
      const stickers = await page.evaluate(() => window.library.drawStickers());
      for (const [name, text] of stickers) writeFileSync(`${stickerFolder}/${name}.svg`, text);
      clear(stickerFolder, (file) => stickers.some(([name]) => file === `${name}.svg`));
    }
    // The order map holds the pieces of all categories, so a run for one category deletes nothing
    // of the others. Both a.webp and a-t.webp lead back to the piece "a".
    clear(folder, (file) => order.has(file.replace(/(-t)?\.webp$/, "")));
    console.log(`${painted} pieces drawn, ${rows.size} in ${folder}`);
  });
}

/** Each figure of a sheet becomes a picture of its name. */
async function drawFigures(sheet, part, only) {
  const folder = `public/vemble-art/${part}`;
  mkdirSync(folder, { recursive: true });
  await withSheet({ name: sheet, only }, async (page) => {
    const figures = page.locator("figure");
    const written = new Set();
    for (let place = 0; place < (await figures.count()); place++) {
      const [name, data] = await figures.nth(place).evaluate((figure) => {
        const canvas = figure.querySelector("canvas");
        return [figure.querySelector("figcaption").textContent, canvas.toDataURL("image/webp", 0.86)];
      });
      const file = `${name}.webp`;
      // A data URL has its type before the comma and the base64 text after it; only the latter is
      // the picture.
      writeFileSync(`${folder}/${file}`, Buffer.from(data.slice(data.indexOf(",") + 1), "base64"));
      written.add(file);
    }
    // With a word, written may hold just some of the figures, and clearing by it would delete the
    // others.
    if (!only) clear(folder, (file) => written.has(file));
    console.log(`${written.size} pictures in ${folder}`);
  });
}

/**
 * The folder of the cards also holds the items folder of drawItems. Calling clear on it would fail
 * there, as rmSync does not remove a directory unless told to.
 */
async function drawSets() {
  const folder = "public/brontivo-art";
  mkdirSync(folder, { recursive: true });
  await withSheet({ name: "none" }, async (page) => {
    const cards = await page.evaluate(async () => {
      const { drawSetCards } = await import("/src/brontivo/interface/library/draw-set-cards.ts");
      return drawSetCards();
    });
    for (const [name, data] of cards)
      writeFileSync(`${folder}/set-${name}.webp`, Buffer.from(data, "base64"));
    console.log(`${cards.length} pictures in ${folder}`);
  });
}

async function drawItems(word) {
  const folder = "public/brontivo-art/items";
  const table = "src/brontivo/interface/editor/adding/drawn-pictures.json";
  mkdirSync(folder, { recursive: true });
  await withSheet({ name: "none" }, async (page) => {
    const keys = await page.evaluate(async () => {
      window.items = await import("/src/brontivo/interface/editor/adding/draw-item-pictures.ts");
      return window.items.picturedKeys();
    });
    const drawn = new Set(JSON.parse(readFileSync(table, "utf8")));
    const files = new Set();
    for (const key of keys) {
      // Without a word, includes("") is true for every key, so all pictures are drawn anew. With
      // one, its matches are drawn anew, and so are keys that the table does not list yet.
      if (drawn.has(key) && !key.toLowerCase().includes(word.toLowerCase())) continue;
      const [file, data] = await page.evaluate((key) => window.items.drawItemPicture(key), key);
      writeFileSync(`${folder}/${file}`, Buffer.from(data, "base64"));
      files.add(file);
      drawn.add(key);
      // Written after each picture, in the order of keys and without those that are gone, so the
      // table fits the files even if a later picture fails.
      const rows = keys.filter((each) => drawn.has(each)).map((each) => `  ${JSON.stringify(each)}`);
      writeFileSync(table, `[\n${rows.join(",\n")}\n]\n`);
    }
    if (!word) clear(folder, (file) => files.has(file));
    console.log(`${files.size} pictures in ${folder}`);
  });
}

/** What nothing shows any more goes. */
function clear(folder, isUsed) {
  for (const file of readdirSync(folder)) if (!isUsed(file)) rmSync(`${folder}/${file}`);
}
