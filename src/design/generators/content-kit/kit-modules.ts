import { clamp } from "../../../base/maths.ts";
import { frameFor } from "../../photo-frames.ts";
import type { LayerPatch } from "../../records/index.ts";
import { PageBuilder, readableOn } from "../page-builder.ts";
import type { KitTheme } from "./kit-themes.ts";

/** The three texts that somebody gives for all modules */
export interface KitTexts {
  readonly title: string;
  readonly tagline: string;
  readonly author: string;
}

/** One picture of a shop's page, at its exact size */
export interface KitModule {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly draw: (page: KitPage) => void;
}

const rules = { lineHeight: 1.3, capsSpacing: 1.5, spacing: -0.3 };

/** A module while it is made */
export class KitPage extends PageBuilder {
  readonly theme: KitTheme;
  readonly texts: KitTexts;

  constructor(theme: KitTheme, { width, height }: KitModule, texts: KitTexts) {
    super(width, height, theme, rules);
    this.theme = theme;
    this.texts = texts;
  }

  /** A place for a picture */
  frame(x: number, y: number, w: number, h: number, label = "Picture", look: LayerPatch = {}): void {
    const { muted, ink } = this.theme;
    this.rect(x, y, w, h, muted, {
      opacity: 0.28,
      radius: 2,
      name: frameFor(label),
      ...look,
    });
    const size = clamp(w / 12, 10, 16);
    this.text(label, x, y + h / 2 - 10, w, 22, size, { textAlign: "center", color: ink, opacity: 0.6 });
  }

  icon(kind: string, x: number, y: number, size: number, fill: string, params = {}): void {
    this.shape(kind, [x, y, size, size], fill, params);
  }

  stars(x: number, y: number, size: number, colour = this.theme.accent2): void {
    for (let star = 0; star < 5; star++)
      this.icon("star", x + star * size * 1.15, y, size, colour, { points: 5, inner: 45, round: 20 });
  }

  /** The theme's colours that words may have, the wanted one first */
  wordsOn(ground: string, wanted: string): string {
    const { ink, paper, accent, accent2 } = this.theme;
    return readableOn(ground, wanted, accent, accent2, ink, paper);
  }
}

/** The sample words on banners, whatever the theme */
const onBanner = { quote: "#ffffff", small: "#d8d1e5" };

export const header = (headline: string, kicker: string): KitModule => ({
  name: "A+ header",
  width: 970,
  height: 600,
  draw(page) {
    const { paper, accent, muted } = page.theme;
    page.rect(0, 0, 970, 600, paper);
    page.rect(560, 0, 410, 600, accent, { opacity: 0.16 });
    page.frame(610, 60, 310, 480, "Book cover", { radius: 4 });
    page.text(kicker.toUpperCase(), 60, 120, 460, 24, 15, {
      fontWeight: 700,
      letterSpacing: 3,
      color: page.wordsOn(paper, accent),
    });
    page.heading(headline, 60, 160, 470, 200, 64);
    page.text(page.texts.tagline, 60, 380, 460, 70, 22, { color: muted });
    page.rect(60, 480, 200, 52, accent, { radius: 26, name: "Button" });
    const color = page.wordsOn(accent, paper);
    page.text("Read it now", 60, 494, 200, 26, 17, { textAlign: "center", fontWeight: 700, color });
  },
});

export const banner = (quote: string, attribution: string): KitModule => ({
  name: "A+ banner",
  width: 970,
  height: 300,
  draw(page) {
    const { dark, accent, accent2, heading } = page.theme;
    page.rect(0, 0, 970, 300, dark);
    const color = page.wordsOn(dark, accent);
    page.text("“", 50, 10, 120, 160, 160, { fontFamily: heading, lineHeight: 1, color });
    page.heading(quote, 170, 70, 720, 120, 36, { color: onBanner.quote, fontStyle: "italic" });
    page.stars(170, 210, 22, page.wordsOn(dark, accent2));
    page.text(attribution, 330, 212, 520, 26, 16, { color: onBanner.small });
  },
});

type Tile = readonly [icon: string, title: string, line: string];

export const tiles = (entries: readonly Tile[]): readonly KitModule[] =>
  entries.map(([icon, title, line], place) => ({
    name: `A+ tile ${place + 1}`,
    width: 220,
    height: 220,
    draw(page) {
      const { paper, accent, accent2, muted } = page.theme;
      const isTinted = place % 2 === 0;
      page.rect(0, 0, 220, 220, isTinted ? accent : paper, isTinted ? { opacity: 0.14 } : {});
      page.icon(icon, 80, 34, 60, page.wordsOn(paper, isTinted ? accent : accent2));
      page.heading(title, 14, 110, 192, 40, 22, { textAlign: "center" });
      page.text(line, 14, 156, 192, 50, 13, { textAlign: "center", color: muted });
    },
  }));

export const logo: KitModule = {
  name: "A+ logo",
  width: 600,
  height: 180,
  draw(page) {
    const { paper, accent, muted } = page.theme;
    page.rect(0, 0, 600, 180, paper);
    page.icon("seal", 40, 40, 100, accent, { bumps: 16, depth: 6 });
    const name = page.heading(page.texts.author, 170, 44, 400, 60, 40);
    page.centre(name, 44, 60);
    page.text("Stories worth staying up for", 172, 112, 400, 24, 15, { color: muted, letterSpacing: 1 });
  },
};

const seriesCaptions = ["With a twist", "Bring tissues", "The big finale", "A bonus story"];

export const compare = (count: number): readonly KitModule[] =>
  Array.from({ length: count }, (_, place) => ({
    name: `Compare ${place + 1}`,
    width: 150,
    height: 300,
    draw(page) {
      const label = `Book ${place + 1}`;
      page.rect(0, 0, 150, 300, page.theme.paper);
      page.frame(15, 14, 120, 180, label, { radius: 3 });
      page.heading(label, 10, 204, 130, 30, 18, { textAlign: "center" });
      const caption = place === 0 ? "Start here" : seriesCaptions[(place - 1) % seriesCaptions.length];
      page.text(caption, 10, 236, 130, 22, 12, { textAlign: "center", color: page.theme.muted });
      page.stars(30, 266, 14);
    },
  }));

export const quoteSquare = (name: string, quote: string): KitModule => ({
  name,
  width: 300,
  height: 300,
  draw(page) {
    const { paper, accent, accent2 } = page.theme;
    page.rect(0, 0, 300, 300, accent);
    const words = page.heading(quote, 24, 60, 252, 160, 26, {
      textAlign: "center",
      color: page.wordsOn(accent, paper),
    });
    page.centre(words, 60, 160);
    page.stars(78, 236, 26, page.wordsOn(accent, accent2));
  },
});

export const pictureSquare = (name: string, label = name): KitModule => ({
  name,
  width: 300,
  height: 300,
  draw(page) {
    page.rect(0, 0, 300, 300, page.theme.paper);
    page.frame(0, 0, 300, 300, label);
    page.rect(0, 240, 300, 60, page.theme.dark, { opacity: 0.55 });
    page.text(name, 16, 256, 268, 30, 18, { color: "#ffffff", fontWeight: 600 });
  },
});

export const sidebar: KitModule = {
  name: "A+ sidebar",
  width: 350,
  height: 175,
  draw(page) {
    page.rect(0, 0, 350, 175, page.theme.accent, { opacity: 0.14 });
    page.heading(`About ${page.texts.author}`, 20, 22, 310, 34, 24);
    const life =
      "Writes at a kitchen table by the harbour, mostly before breakfast. The cat has read every draft and liked two.";
    page.text(life, 20, 66, 310, 96, 14, { color: page.theme.muted, lineHeight: 1.45 });
  },
};

export const premium = (name: string): KitModule => ({
  name,
  width: 1464,
  height: 600,
  draw(page) {
    const { dark, accent, accent2 } = page.theme;
    const { title, tagline } = page.texts;
    page.rect(0, 0, 1464, 600, dark);
    page.rect(0, 0, 1464, 600, accent, { opacity: 0.12 });
    page.frame(880, 50, 330, 500, "Book cover", { radius: 4 });
    page.frame(1240, 110, 190, 290, "Book 2", { radius: 3, opacity: 0.2 });
    const color = page.wordsOn(dark, accent);
    page.text("NEW RELEASE", 90, 150, 600, 28, 18, { fontWeight: 700, letterSpacing: 4, color });
    page.heading(title, 90, 190, 720, 200, 80, { color: onBanner.quote });
    page.text(tagline, 90, 400, 700, 70, 26, { color: onBanner.small });
    page.stars(90, 490, 30, page.wordsOn(dark, accent2));
  },
});
