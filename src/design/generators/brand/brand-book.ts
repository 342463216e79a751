import { hexToRgbBytes, rgbToCmyk } from "../../../base/colour.ts";
import { type ArtboardDraft, designFromArtboards } from "../../document.ts";
import { frameWords, numberedFrame } from "../../photo-frames.ts";
import type { Design, Layer } from "../../records/index.ts";
import { lightness, readableOn } from "../page-builder.ts";
import type { BrandBrief } from "./brand-brief.ts";
import { drawBrandLogo, logoAssetID } from "./brand-logo.ts";
import { BrandPage, brandColours, brandPageSize, inkOn } from "./brand-page.ts";
import type { BrandStyle } from "./brand-styles.ts";
import { drawOrnament } from "./ornaments.ts";

/** Ten pages that say how a brand looks and sounds, every layer ready to be changed */
export function buildBrandBook(style: BrandStyle, brief: BrandBrief): Design {
  const named = { ...brief, name: brief.name.trim() || "Your Brand" };
  const design = designFromArtboards(
    pages.map((make) => make(style, named)),
    { columns: 2, gap: 160 },
  );
  return brief.logo ? { ...design, assets: { [logoAssetID]: logoAsset(named) } } : design;
}

/** One page alone; the first is the cover. */
export const buildBrandPage = (style: BrandStyle, brief: BrandBrief, place: number): Design =>
  designFromArtboards([pages[place]!(style, brief)]);

const logoAsset = ({ name, logo }: BrandBrief): Design["assets"][string] => ({
  id: logoAssetID,
  src: logo!.src,
  metadata: {
    provider: "upload",
    assetID: logoAssetID,
    name: `${name} logo`,
    assetType: logo!.isDrawing ? "svg" : "image",
  },
});

const taglineOf = ({ tagline }: BrandBrief): string =>
  tagline.trim() || "One short line that says why you are here";

type MakePage = (style: BrandStyle, brief: BrandBrief) => ArtboardDraft;

const finished = (name: string, { paper, layers }: BrandPage): ArtboardDraft => ({
  name,
  ...brandPageSize,
  background: paper,
  backgroundAlt: paper,
  gradient: false,
  layers,
});

/** The page's number and title stand above what the function draws. */
const numbered =
  (name: string, number: number, title: string, draw: (page: BrandPage) => void): MakePage =>
  (style, brief) => {
    const page = new BrandPage(style, brief);
    page.eyebrow(`${brief.name || "Brand"} · Brand guidelines`, 120, 60);
    page.text(`${String(number).padStart(2, "0")} — ${title}`, 1300, 60, 500, 30, 18, {
      textAlign: "right",
      color: style.muted,
      fontWeight: 600,
    });
    draw(page);
    return finished(name, page);
  };

/** Where the words of a cover begin and how much room they have. Beside a corner's disc the name ends before it. */
const coverColumns = {
  stripe: { x: 760, w: 960 },
  centered: { x: 260, w: 1400 },
  frame: { x: 260, w: 1400 },
  full: { x: 160, w: 1300 },
  corner: { x: 160, w: 980 },
  split: { x: 160, w: 680 },
};

const cover: MakePage = (style, brief) => {
  const isFull = style.cover === "full";
  const isCentred = style.cover === "centered" || style.cover === "frame";
  const [main] = brandColours(style, brief);
  const page = new BrandPage(style, brief, isFull ? main : style.paper);
  if (style.cover === "stripe") page.rect(0, 0, 640, 1080, main, { name: "Stripe" });
  if (style.cover === "split") page.rect(960, 0, 960, 1080, main, { name: "Panel" });
  if (style.cover === "corner") page.ellipse(1160, -380, 1100, 1100, main, { opacity: 0.9, name: "Corner" });

  const ink = isFull ? inkOn(main, style) : style.ink;
  drawOrnament(page, isFull ? ink : page.colour(1), true);
  const { x, w } = coverColumns[style.cover];
  const textAlign = isCentred ? ("center" as const) : ("left" as const);
  page.text(`BRAND GUIDELINES · ${new Date().getFullYear()}`, x, 300, w, 30, 18, {
    fontWeight: 700,
    letterSpacing: 4,
    textAlign,
    color: isFull ? ink : style.muted,
  });
  const name = brief.name || "Your Brand";
  // A short name stands on one line, whatever its column.
  const title = page.heading(name, x, 360, w, name.length > 20 ? 260 : 160, 150, { color: ink, textAlign });
  page.centre(title, 360, 260);
  page.text(taglineOf(brief), x, 640, w, 120, 40, { color: ink, opacity: 0.85, textAlign });
  if (brief.logo) drawBrandLogo(page, isCentred ? 800 : x, 820, 320, 120);
  return finished("Cover", page);
};

const contents = [
  ...["Logo", "Clear space", "Logo don'ts", "Colour"],
  ...["Typography", "Imagery", "Voice & tone", "In use"],
];

const story = numbered("Our story", 2, "Our story", (page) => {
  const { style, brief } = page;
  // A frame would cut through the numbers of the page, and arches stand half behind the card.
  if (style.ornament !== "frame" && style.ornament !== "arches") drawOrnament(page, page.colour(1));
  page.heading("Who we are", 120, 200, 900, 140, 96);
  const mission =
    brief.mission.trim() ||
    `${brief.name} makes things worth opening. Say here in a few honest sentences what they are, who they are for, and what would be missing without them.`;
  page.text(mission, 120, 380, 860, 420, 34, { lineHeight: 1.45 });
  const main = page.colour(0);
  const color = inkOn(main, style);
  page.rect(1120, 200, 680, 680, main, { radius: style.radius, name: "Contents card" });
  page.eyebrow("Inside", 1180, 260, color);
  for (const [place, title] of contents.entries()) {
    const line = `${String(place + 3).padStart(2, "0")}   ${title}`;
    page.text(line, 1180, 320 + 64 * place, 560, 50, 30, { color, fontWeight: 600 });
  }
});

/** A card in the paper's colour shows only by its border; on white paper it is a little darker. */
const card = (page: BrandPage, name: string, onWhite: string) => ({
  fill: page.paper === "#ffffff" ? onWhite : page.paper,
  look: { borderColor: page.style.muted, borderWidth: 1, radius: page.style.radius, name },
});

const logo = numbered("Logo", 3, "Logo", (page) => {
  const { style } = page;
  const { muted, radius } = style;
  page.heading("The logo", 120, 160, 900, 120, 80);
  page.text(
    "The logo is the quickest way to recognise us. Wherever there is a choice, take the one in full colour.",
    120,
    280,
    860,
    100,
    28,
    { color: muted },
  );
  const { fill, look } = card(page, "Logo card", "#f4f4f4");
  page.rect(120, 420, 1080, 540, fill, look);
  drawBrandLogo(page, 300, 600, 720, 180);
  page.rect(1260, 420, 540, 260, style.dark, { radius, name: "Reverse card" });
  drawBrandLogo(page, 1340, 500, 380, 100, "reverse");
  const main = page.colour(0);
  page.rect(1260, 700, 540, 260, main, { radius, name: "Colour card" });
  drawBrandLogo(page, 1340, 780, 380, 100, { ground: main });
  page.text("Full colour", 120, 980, 400, 40, 22, { color: muted });
  page.text("Reversed · single colour", 1260, 980, 540, 40, 22, { color: muted });
});

const clearSpace = numbered("Clear space", 4, "Clear space & size", (page) => {
  const { style } = page;
  const main = readableOn(page.paper, page.colour(0), ...page.colours, style.ink);
  page.heading("Give it room", 120, 160, 900, 120, 80);
  page.text(
    "Around the logo, keep as much room free as its mark is high: that is x. And never set it smaller than it can be read.",
    120,
    290,
    760,
    140,
    28,
    { color: style.muted },
  );
  page.rect(980, 220, 820, 520, "transparent", {
    borderColor: main,
    borderWidth: 2,
    dash: [6, 4],
    name: "Clear space",
  });
  page.rect(1080, 320, 620, 320, "transparent", {
    borderColor: style.muted,
    borderWidth: 1,
    name: "Logo bounds",
  });
  drawBrandLogo(page, 1110, 400, 560, 160);
  for (const [x, y] of [
    [1010, 458],
    [1730, 458],
    [1370, 248],
    [1370, 668],
  ])
    page.text("x", x, y, 40, 44, 30, { color: main, fontWeight: 700, textAlign: "center" });
  page.eyebrow("Minimum size", 120, 520);
  const sizes = "On screen: 120 px wide\nIn print: 25 mm wide";
  page.text(sizes, 120, 570, 600, 120, 30, { fontWeight: 600, lineHeight: 1.5 });
  drawBrandLogo(page, 120, 760, 240, 70);
  drawBrandLogo(page, 420, 772, 160, 46);
});

/** What must not happen to the logo, and how to do it */
const mistakes: readonly (readonly [label: string, spoil: (layer: Layer) => Layer])[] = [
  [
    "Stretch it",
    (layer) => ({
      ...{ ...layer, x: layer.x - 1.2, y: layer.y + 1.5, w: layer.w * 1.25, h: layer.h * 0.6 },
      // A picture would only become smaller.
      ...(layer.kind === "image" && { fit: "fill" }),
    }),
  ],
  [
    "Recolour it",
    (layer) => {
      if (layer.kind === "text") return { ...layer, color: "#ff00aa" };
      return layer.kind === "shape" ? { ...layer, background: "#7fff00" } : layer;
    },
  ],
  ["Tilt it", (layer) => ({ ...layer, rotation: -18 })],
  ["Crowd it", (layer) => layer],
];

const dont = numbered("Logo don'ts", 5, "Logo don'ts", (page) => {
  page.heading("Please don't", 120, 160, 900, 120, 80);
  const { fill, look } = card(page, "Tile", "#f6f6f6");
  for (const [place, [label, spoil]] of mistakes.entries()) {
    const x = 120 + 430 * place;
    page.rect(x, 360, 400, 400, fill, look);
    const before = page.layers.length;
    drawBrandLogo(page, x + 50, 510, 300, 90);
    page.layers.splice(before, Infinity, ...page.layers.slice(before).map(spoil));
    if (label === "Crowd it") {
      page.text("BUY NOW!!!", x + 60, 450, 280, 60, 40, { fontWeight: 800, color: "#e3242b" });
      page.ellipse(x + 230, 560, 120, 120, "#ffd400", { opacity: 0.9 });
    }
    page.shape("cross", [x + 340, 380, 40, 40], "#e3242b", { thick: 26 }, { rotation: 45 });
    page.text(label, x, 780, 400, 40, 26, { fontWeight: 600, textAlign: "center" });
  }
});

const colour = numbered("Colour", 6, "Colour", (page) => {
  const { style, colours } = page;
  page.heading("Our colours", 120, 160, 900, 120, 80);
  const width = (1680 - 24 * (colours.length - 1)) / colours.length;
  for (const [place, hex] of colours.entries()) {
    const x = 120 + place * (width + 24);
    const rim = lightness(hex) > 0.94 ? { borderColor: "#dddddd", borderWidth: 1 } : {};
    page.rect(x, 330, width, 460, hex, { radius: style.radius, name: `Colour ${place + 1}`, ...rim });
    const role = ["Primary", "Secondary"][place] ?? `Accent ${place - 1}`;
    page.text(role, x + 30, 360, width - 60, 40, 26, { color: inkOn(hex, style), fontWeight: 700 });
    page.text(hex.toUpperCase(), x, 820, width, 40, 30, { fontWeight: 700, lineHeight: 1.3 });
    const rgb = hexToRgbBytes(hex);
    const { c, m, y, k } = rgbToCmyk(...rgb);
    const numbers = `RGB ${rgb.join(" ")}\nCMYK ${c} ${m} ${y} ${k}`;
    page.text(numbers, x, 870, width, 90, 22, { color: style.muted, lineHeight: 1.5 });
  }
});

const typography = numbered("Typography", 7, "Typography", (page) => {
  const { style, look } = page;
  const main = readableOn(page.paper, page.colour(0), ...page.colours, style.ink);
  page.heading("Aa", 120, 180, 560, 420, 380, { color: main });
  page.eyebrow("Headings", 760, 200);
  page.heading(look.heading, 760, 240, 1000, 110, 80);
  const letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ\nabcdefghijklmnopqrstuvwxyz 0123456789";
  page.text(letters, 760, 360, 1040, 120, 34, { fontFamily: look.heading, lineHeight: 1.4 });
  page.eyebrow("Body text", 760, 540);
  page.text(look.body, 760, 580, 1000, 70, 48, { fontWeight: 600 });
  page.text(
    "Set body text at 16–18 px on screen and at 10–11 pt in print, and give its lines room to breathe.",
    760,
    670,
    1000,
    120,
    30,
    { lineHeight: 1.5, color: style.muted },
  );
  page.line(120, 840, 1680, style.muted, 1);
  const scale = { Title: 72, Heading: 48, Subheading: 32, Body: 22 };
  for (const [place, [label, size]] of Object.entries(scale).entries()) {
    const isHeading = size >= 48;
    page.text(`${label} · ${size}`, 120 + 430 * place, 880, 400, 120, 0.9 * size, {
      fontFamily: isHeading ? look.heading : look.body,
      fontWeight: isHeading ? style.weight : 500,
    });
  }
});

const photoFrames = [
  [920, 160, 420, 520],
  [1360, 160, 440, 250],
  [1360, 430, 440, 250],
  [920, 700, 880, 280],
] as const;

const pattern = ["sparkle", "circle", "heart", "star"];

const imagery = numbered("Imagery", 8, "Imagery", (page) => {
  const { style } = page;
  page.heading("How we look", 120, 160, 780, 120, 80);
  page.text(
    "Daylight, real rooms, hands that are busy with something. Nothing is posed and nothing shouts. Drop your own pictures into the frames.",
    120,
    290,
    700,
    200,
    28,
    { color: style.muted },
  );
  for (const [place, [x, y, w, h]] of photoFrames.entries()) {
    const ground = page.colour(place);
    const name = numberedFrame(place + 1);
    page.rect(x, y, w, h, ground, { radius: style.radius, opacity: 0.85, name });
    const color = inkOn(ground, style);
    page.text(frameWords, x, y + h / 2 - 20, w, 40, 24, { textAlign: "center", color, opacity: 0.8 });
  }
  page.eyebrow("Pattern", 120, 560);
  for (let place = 0; place < 12; place++) {
    const kind = pattern[place % pattern.length];
    const box = [120 + (place % 6) * 110, 620 + Math.floor(place / 6) * 120, 70, 70] as const;
    page.shape(kind, box, page.colour(place), kind === "star" ? { points: 5, inner: 45, round: 30 } : {});
  }
});

const manners = [
  "We talk like a friend who has read the book too.",
  "We ask, we wonder, and we follow where it leads.",
  "We say it plainly, and we say it kindly.",
];

const voice = numbered("Voice & tone", 9, "Voice & tone", (page) => {
  const { style, brief } = page;
  page.heading("How we sound", 120, 160, 900, 120, 80);
  const given = brief.voice.filter(Boolean).slice(0, 3);
  for (const [place, word] of (given.length ? given : ["Warm", "Curious", "Clear"]).entries()) {
    const x = 120 + 580 * place;
    const ground = page.colour(place);
    const color = inkOn(ground, style);
    page.rect(x, 330, 540, 300, ground, { radius: style.radius, name: `Voice ${place + 1}` });
    page.heading(word, x + 40, 380, 460, 100, 64, { color });
    page.text(manners[place], x + 40, 500, 460, 100, 26, { color, lineHeight: 1.4 });
  }
  page.eyebrow("We say", 120, 700, readableOn(page.paper, page.colour(0), ...page.colours, style.ink));
  const said = "“Come in, the kettle is on.”\n“This one kept us up until two.”";
  page.text(said, 120, 740, 820, 140, 32, { lineHeight: 1.5 });
  page.eyebrow("We don't say", 1000, 700);
  const unsaid = "“Last chance! Grab yours today!!!”\n“Leveraging synergies in storytelling”";
  page.text(unsaid, 1000, 740, 820, 140, 32, { lineHeight: 1.5, color: style.muted });
});

const inUse = numbered("In use", 10, "In use", (page) => {
  const { style, brief } = page;
  const [main, second, third] = [0, 1, 2].map((place) => page.colour(place));
  const onMain = inkOn(main, style);
  page.heading("Out in the world", 120, 160, 900, 120, 80);
  page.rect(120, 320, 520, 650, main, { radius: style.radius, name: "Social post" });
  page.eyebrow("New post", 170, 370, onMain);
  page.heading(taglineOf(brief), 170, 420, 420, 380, 54, { color: onMain });
  drawBrandLogo(page, 170, 860, 300, 70, { ground: main });

  const radius = Math.min(16, style.radius);
  // On paper as dark as the card it would not be seen.
  const ground = style.paper === style.dark ? "#ffffff" : style.dark;
  page.rect(720, 320, 620, 360, ground, { radius, name: "Business card" });
  drawBrandLogo(page, 780, 420, 480, 110, ground === style.dark ? "reverse" : { ground });
  page.text(brief.website?.trim() || "hello@yourbrand.example", 780, 600, 500, 40, 24, {
    color: readableOn(ground, style.onDark, style.ink),
    opacity: 0.8,
  });

  page.rect(720, 720, 620, 250, second, { radius, name: "Banner" });
  const banner = page.heading(brief.name, 780, 760, 500, 170, 64, { color: inkOn(second, style) });
  page.centre(banner, 720, 250);

  const onThird = inkOn(third, style);
  page.rect(1420, 320, 380, 650, third, { radius: style.radius, name: "Bookmark" });
  page.heading(brief.name, 1450, 420, 320, 320, 56, { color: onThird, textAlign: "center" });
  const sign = { leaves: "leaf", stars: "sparkle" }[style.ornament as string] ?? "heart";
  page.shape(sign, [1560, 800, 100, 100], onThird, {}, { opacity: 0.9 });
});

const pages: readonly MakePage[] = [
  ...[cover, story, logo, clearSpace, dont],
  ...[colour, typography, imagery, voice, inUse],
];

export const brandPageCount = pages.length;
