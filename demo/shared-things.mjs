/*
 * Builds the stock of the Commons from three tables: pictures, brushes and post templates. Each
 * row becomes a title, a description and tags with a file and a preview as bytes, and a last step
 * gives it an id, licence, creator and use count from its position in the joined list. Nothing is
 * random, so each call yields equal things, but as new objects, which a service can change without
 * touching another's. The pictures are read from disk during the call, and a missing one makes it
 * fail.
 */
import { readFileSync } from "node:fs";
import { templatePicture } from "./photos.mjs";
import { webpSize } from "./webp-size.mjs";

const art = new URL("../art/vemble-art/", import.meta.url);
export const artPicture = (name) => readFileSync(new URL(`${name}.webp`, art));

/**
 * Dealt out in turn by position. The service treats "showcase" apart: it gives such a file to
 * nobody but its creator.
 */
const licences = ["free", "credit", "noncommercial", "plimsa", "noderivs", "showcase"];

/** People whose things were there before anybody signed in */
const makers = [
  { handle: "tansyquill", displayName: "Tansy Quillfeather" },
  { handle: "voorwick", displayName: "Anneke Voorwick" },
  { handle: "juno.pell", displayName: "Juno Pell" },
  { handle: "nightshelf", displayName: "The Night Shelf" },
  { handle: "ottoline", displayName: "Ottoline Varrick" },
  { handle: "brennig", displayName: "Brennig Moss" },
];

/** File, title, what is said of it */
const pieces = `
celestial-foil-falling-comet|Falling comet|Gold leaf over ink; looks best on something dark.
boho-line-shape-moth-on-a-clay-sun|Moth on a clay sun|Drawn from a moth that fell asleep on my desk lamp.
flowers-white-anemone|White anemone|For covers that need one quiet thing.
fantasy-luna-moth|Luna moth|Every wing spot is a different moon.
art-deco-moth-and-rays|Moth and rays|A bookplate, originally.
flowers-blush-peony|Blush peony|Painted in June with the window open.
foliage-forest-fern|Forest fern|Goes into corners well.
y2k-chrome-chrome-heart|Chrome heart|Louder than you think.
bookish-cat-on-a-pile-of-books|Cat on a pile of books|She sat still for four minutes.
pressed-botanicals-anemone|Pressed anemone|From a dictionary, page 611.
dark-academia-quill-and-inkwell|Quill and inkwell|For newsletters and bookmarks.
dark-romance-dagger-and-rose|Dagger and rose|The whole genre in one picture.
cosy-robins-teapot|Robin's teapot|A sticker for autumn posts.
frames-peony-border|Peony border|Leaves room for a title and a name.
frames-winter-wreath|Winter wreath|Round frame for quotes.
riso-print-fox|Riso fox|Two inks, printed slightly off on purpose.
mystery-detective-cat|Detective cat|She knows.
paper-cut-stag|Paper stag|Cut with a scalpel, photographed at noon.
celestial-foil-old-sun|Old sun|From an almanac.
vintage-labels-ink-bottle|Ink bottle label|Write your own title on it.
ink-doodles-whale-with-a-boat|Whale with a boat|Margins of chapter three.
collage-wolf-under-a-red-moon|Wolf under a red moon|Scissors and glue.
editorial-typewriter-in-red|Typewriter in red|For announcements.
cottagecore-glasshouse-in-spring|Glasshouse|A place from a book I never finished.
retro-groovy-record-player|Record player|Playlists for readers.
cottagecore-hare-with-a-posy|Hare with a posy|For the Easter launch.
horror-bat-with-a-letter|Bat with a letter|Invitations only.
sci-fi-cat-in-a-rocket|Cat in a rocket|Mission: nap.
romance-nearly-a-kiss|Nearly a kiss|Slow burn.
spicy-burning-heart|Burning heart|For chapter nineteen.
comedy-haunted-by-tea|Haunted by tea|A ghost with priorities.
washes-lilac-moon|Lilac moon|Put text on it.
dividers-moth-between-leaves|Moth between leaves|Chapter ends.
patterns-moths-at-dusk|Moths at dusk|Seamless; endpapers.
backgrounds-starry-night|Starry night|Fills a whole cover.
stickers-winking-owl|Winking owl|Approved by the owl.
gradient-blobs-aura-ring|Aura ring|Soft light behind a cover.
pencil-sketch-wolf-and-moon|Wolf and moon|Graphite, two evenings.
washi-tape-red-gingham|Red gingham tape|Holds photos down.
scribbles-circled-word|Circled word|For the word that matters.
dark-academia-violin-and-bow|Violin and bow|Out of tune.
celestial-foil-sleeping-crescent|Sleeping crescent|Good night.
fantasy-winged-key|Winged key|Opens nothing I own.
cottagecore-bumblebee|Bumblebee|Small and busy.
art-deco-golden-fan|Golden fan|Corners and crowns.
textures-old-parchment|Old parchment|Scanned flat.`
  .trim()
  .split("\n")
  .map((line) => line.split("|"));

/**
 * Title, tip and stroke settings. The tip stays an object of its own in the brush file, while the
 * settings are spread beside it.
 */
const brushes = [
  ["Moth dust", { shape: "spatter", hardness: 60 }, { spacing: 26, scatter: 40, sizeJitter: 50 }],
  ["Wet nib", { shape: "round", hardness: 100 }, { spacing: 4, pressureSize: 90, taperEnd: 40 }],
  ["Dry bristle", { shape: "bristle", hardness: 70 }, { spacing: 8, followStroke: true }],
  ["Chalk on slate", { shape: "chalk", hardness: 80 }, { spacing: 10, grain: { kind: "canvas", depth: 60 } }],
  ["Fern stamp", { shape: "leaf", hardness: 100 }, { spacing: 90, angleJitter: 60 }],
  ["Stardust", { shape: "sparkle", hardness: 100 }, { spacing: 120, scatter: 70, sizeJitter: 80 }],
  ["Soft charcoal", { shape: "round", hardness: 20 }, { spacing: 8, grain: { kind: "pencil", depth: 80 } }],
];

/**
 * Title, picture, background, text colour and words, read by position in both `templateFile` and
 * `templatePreview`. The picture is a file name that `templatePicture` must find.
 */
const templates = [
  ["Book club evening", "supper-bookclub-133", "#1f4a4a", "#fff3d8", "Supper & chapter nine"],
  ["Launch day", "typewriter-bookclub-134", "#8e3b46", "#fff3d8", "It's a book now"],
  ["Quiet quote", "tea-lifestyle-130", "#e9ddcf", "#3b2a2a", "Some things only open at night"],
  ["Reading by train", "train-literary-134", "#7d2a2a", "#f6e7cf", "Next stop: page one"],
  ["Night shelf", "shelf-fantasy-134", "#1b1a3a", "#d9c7f5", "What I read in the dark"],
  ["Harbour cover reveal", "harbour-fantasy-130", "#20244a", "#ffe9b8", "The cover, at dusk"],
  ["Umbrella weather", "umbrellas-zine-133", "#3d55a5", "#fff3d8", "Rain, tea, repeat"],
];

/**
 * The size of the design and of the thing that offers it. `templatePreview` repeats the numbers in
 * its viewBox, so a change here needs one there.
 */
const page = { width: 1080, height: 1350 };
/**
 * Puts the picture into the text itself, so a design or preview needs no further request to show
 * it.
 */
const pictureURL = (name) => `data:image/webp;base64,${templatePicture(name).toString("base64")}`;

/** A design with one picture and one line, as the studio writes it */
function templateFile([title, picture, background, color, words]) {
  // Shared by both layers, which add their own place and size.
  const box = { rotation: 0, opacity: 1 };
  // Places read as hundredths of the page: a height of 61 is 1350 × 0.61 = 823.5, which
  // `templatePreview` draws as 824.
  const layers = [
    {
      ...{ id: "picture", kind: "image", name: "Picture", assetID: "upload:picture", fit: "cover", z: 1 },
      ...{ ...box, x: 0, y: 0, w: 100, h: 61 },
    },
    {
      ...{ id: "words", kind: "text", name: "Words", text: words, color, fontFamily: "Playfair Display" },
      ...{ ...box, fontSize: 104, fontWeight: 700, align: "center", lineHeight: 1.15 },
      ...{ x: 8, y: 68, w: 84, h: 24, z: 2 },
    },
  ];
  const colours = { background, backgroundAlt: background, gradient: false, gradientType: "linear" };
  // The same board is written twice, at the top level and as the single artboard, so a change to
  // it reaches both. The id "page" has to equal `activeArtboardID`, and the picture layer's
  // `assetID` has to be a key of `assets`.
  const board = { ...page, ...colours, gradientAngle: 145, layers };
  return JSON.stringify({
    ...{ version: 2, engine: 3, ...board, activeArtboardID: "page" },
    artboards: [{ id: "page", name: title, x: 0, y: 0, ...board }],
    assets: { "upload:picture": { id: "upload:picture", src: pictureURL(picture) } },
  });
}

/**
 * Draws the design by hand as SVG, with the picture cropped to fill its box as "cover" does in the
 * file. A bare ampersand would break the XML; `replace` with a string changes only the first, and
 * no line in the table has more than one.
 */
const templatePreview = ([, picture, background, color, words]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1080 1350" width="540" height="675">
  <rect width="1080" height="1350" fill="${background}"/>
  <image href="${pictureURL(picture)}" width="1080" height="824" preserveAspectRatio="xMidYMid slice"/>
  <text x="540" y="1090" fill="${color}" font-family="Georgia, serif" font-size="72" font-weight="700" text-anchor="middle">${words.replace("&", "&amp;")}</text></svg>`;

const strokePreview = (index) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 200"><rect width="600" height="200" fill="#fffaf1"/>
  <path d="M50 130C150 20 240 190 330 95S500 40 550 110" fill="none" stroke="#2a1530" stroke-width="${14 + index * 5}" stroke-linecap="round" stroke-dasharray="${index % 2 ? `1 ${30 + index * 4}` : ""}"/></svg>`;

/**
 * With six licences and six makers, a plain step of 5 would tie each maker to one licence. The
 * shift adds 1 after every four things and breaks that: index 0 and 6 are both "free", but the
 * makers are 0 and (30 + 1) % 6 = 1. The fields come last, so a row could override any of these
 * values.
 */
function thing(index, fields) {
  return {
    id: `thing-${index + 1}`,
    licence: licences[index % licences.length],
    creator: makers[(index * 5 + (index >> 2)) % makers.length],
    status: "live",
    held: false,
    uses: (index * 53) % 540,
    ...fields,
  };
}

/** 60 things under all six licences, each with its file and its preview */
export const sharedThings = () =>
  [
    ...pieces.map(([file, title, description]) => {
      const picture = { type: "image/webp", bytes: artPicture(file) };
      // Measured from the bytes, so the size stated is that of the file that will be handed out.
      const [width, height] = webpSize(picture.bytes);
      // Short words drop out: "Cat on a pile of books" leaves "pile" and "books", and the cat is
      // found by the title instead.
      const tags = title
        .toLowerCase()
        .split(" ")
        .filter((word) => word.length > 3);
      // One object serves as both file and preview, so the full picture is also what the preview
      // address returns.
      return {
        ...{ kind: "asset", title, description, tags, width, height },
        file: picture,
        preview: picture,
      };
    }),
    ...brushes.map(([title, tip, fields], index) => ({
      ...{ kind: "brush", title, tags: ["brush", "texture"], width: 600, height: 200 },
      description: "Made for margins.",
      file: json(JSON.stringify({ format: "vemble-brush", version: 1, name: title, tip, ...fields })),
      preview: { type: "image/svg+xml", bytes: Buffer.from(strokePreview(index)) },
    })),
    ...templates.map((row) => ({
      ...{ kind: "template", title: row[0], tags: ["post", "bookstagram"], ...page },
      description: "Swap the picture first, the rest follows.",
      file: json(templateFile(row)),
      preview: { type: "image/svg+xml", bytes: Buffer.from(templatePreview(row)) },
    })),
  ].map((fields, index) => thing(index, fields));

/**
 * A Buffer rather than an object, because the service sends `bytes` as they are only when they are
 * one. Declared below its users, which is fine as they run only once the module has loaded.
 */
const json = (text) => ({ type: "application/json", bytes: Buffer.from(text) });
