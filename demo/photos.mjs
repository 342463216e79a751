/*
 * Offers a small stock of photos, described by hand and measured from the picture files
 * themselves. The list is built once, on import, by reading each named file for its size, so a
 * name without a file stops the import. The bytes aren't kept: whoever needs a picture reads it
 * again by name, as the service does for photos and book covers and the shared things do for
 * templates.
 */
import { readFileSync } from "node:fs";
import { webpSize } from "./webp-size.mjs";

/**
 * The slash at the end matters: without it, resolving a file name would replace "templates"
 * instead of going into it.
 */
const folder = new URL("../public/vemble-art/templates/", import.meta.url);
export const templatePicture = (name) => readFileSync(new URL(`${name}.webp`, folder));

/**
 * The key is the file name without its ending, the value both the alt text and what a photo search
 * looks through.
 */
const told = {
  "branch-bookclub-82": "Branches in a vase on yellow",
  "branch-lifestyle-82": "Dry branches in a white vase",
  "castle-fantasy-114": "Castle at night under a moon",
  "cat-bookclub-130": "Black cat asleep on books",
  "cat-literary-130": "Cat on a stack of old books",
  "cat-zine-130": "Cat on colourful books",
  "chair-lifestyle-98": "Green armchair in a quiet room",
  "chair-literary-100": "Red armchair with a book",
  "chart-fantasy-133": "Old map of an island",
  "desk-lifestyle-130": "Desk with notebook, glasses and coffee",
  "desk-spotlight-100": "Pink desk with a manuscript",
  "garden-lifestyle-134": "Flowers growing from an open book",
  "hall-literary-133": "Library hall with a reader at the window",
  "harbour-fantasy-130": "Harbour and lighthouse at dusk",
  "lamp-dusk-80": "Reading lamp with moths",
  "lamp-literary-82": "Warm lamp light at night",
  "lantern-fantasy-100": "Lantern with moths around it",
  "shelf-bookclub-266": "Bookshelf with colourful spines",
  "shelf-fantasy-134": "Dark bookshelf at night",
  "shelf-literary-266": "Shelf of old books",
  "shop-bookclub-130": "Bookshop with an awning",
  "stage-spotlight-133": "Empty stage with chair and microphone",
  "stairs-lifestyle-133": "Books on the stairs",
  "supper-bookclub-133": "Supper table from above",
  "tea-bookclub-100": "Cup of tea on a pile of books",
  "tea-lifestyle-130": "Coffee and books in the morning",
  "tea-literary-130": "Tea with three books",
  "train-literary-134": "Open book by a train window",
  "train-zine-134": "Mountains from a train window",
  "typewriter-bookclub-134": "Typewriter with a sheet of paper",
  "typewriter-spotlight-130": "Pink typewriter",
  "umbrellas-zine-133": "Umbrellas from above in the rain",
  "window-dusk-103": "Window seat in the evening",
  "window-fantasy-130": "Window to a starry night",
  "window-lifestyle-100": "Books and flowers on a windowsill",
  "window-literary-94": "Reading by the window at sunset",
};
const photographers = ["Marit Solberg", "Jonas Ekwall", "Amara Diallo", "Petra Novak", "Leo Castellane"];

/**
 * Ids and photographers follow from the position, so a new entry in the middle shifts those after
 * it. Index 7 gets id 7007 and, as 7 % 5 = 2, the third photographer.
 */
export const photos = Object.entries(told).map(([name, alt], index) => {
  const [width, height] = webpSize(templatePicture(name));
  // The name, not the id, is in the address, because the service hands that part straight to
  // `templatePicture`.
  const address = `/api/plimsa/vemble/pexels/${name}/picture`;
  const photographer = photographers[index % photographers.length];
  return {
    id: 7_000 + index,
    type: "photo",
    alt,
    photographer,
    photographerURL: `https://photos.example/@${photographer.split(" ")[0].toLowerCase()}`,
    sourceURL: `https://photos.example/${7_000 + index}`,
    previewURL: address,
    workingURL: address,
    width,
    height,
  };
});
