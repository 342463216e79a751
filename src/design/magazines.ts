export type MagazineCover = "classic" | "split" | "frame" | "poster" | "zine" | "minimal";

/** The look of a whole issue. */
export interface MagazineTheme {
  readonly masthead: string;
  readonly tagline: string;
  readonly paper: string;
  readonly ink: string;
  readonly accent: string;
  /** A tint for bands, paper scraps and minor rules */
  readonly soft: string;
  /** Font families of headings, running text and small labels */
  readonly display: string;
  readonly body: string;
  readonly label: string;
  readonly displayWeight: number;
  /** Headings in capitals */
  readonly caps: boolean;
  readonly cover: MagazineCover;
  /** Thickness of rules in 1/33 percent of the page height */
  readonly rule: number;
}

const themes = {
  "mag-literary": {
    masthead: "The Quiet Shelf",
    tagline: "A quarterly of books, ideas and slow reading",
    paper: "#f4eee2",
    ink: "#1f1a17",
    accent: "#9b2d2d",
    soft: "#e4d9c4",
    display: "Playfair Display",
    body: "Lora",
    label: "Inter",
    displayWeight: 700,
    caps: false,
    cover: "classic",
    rule: 3,
  },
  "mag-bookclub": {
    masthead: "BOOK CLUB",
    tagline: "Monthly picks · questions · gatherings",
    paper: "#fff7ee",
    ink: "#2b1d2e",
    accent: "#e0735f",
    soft: "#f8d9cc",
    display: "DM Serif Display",
    body: "Nunito",
    label: "Montserrat",
    displayWeight: 400,
    caps: true,
    cover: "split",
    rule: 6,
  },
  "mag-fantasy": {
    masthead: "The Lantern Gazette",
    tagline: "Maps, myths and the books that hold them",
    paper: "#1c1826",
    ink: "#f2e7cf",
    accent: "#d9b25a",
    soft: "#2c2638",
    display: "Cinzel",
    body: "EB Garamond",
    label: "Cinzel",
    displayWeight: 700,
    caps: true,
    cover: "frame",
    rule: 2,
  },
  "mag-spotlight": {
    masthead: "SPOTLIGHT",
    tagline: "Authors, in their own words",
    paper: "#ffffff",
    ink: "#111111",
    accent: "#ff4f6d",
    soft: "#f2f2f2",
    display: "Bebas Neue",
    body: "Inter",
    label: "Inter",
    displayWeight: 400,
    caps: true,
    cover: "poster",
    rule: 8,
  },
  "mag-zine": {
    masthead: "paper cuts",
    tagline: "a riso-ish zine for readers who scribble",
    paper: "#fdf3d7",
    ink: "#24315e",
    accent: "#ff6f61",
    soft: "#ffd7a8",
    display: "Shadows Into Light",
    body: "Courier Prime",
    label: "Courier Prime",
    displayWeight: 400,
    caps: false,
    cover: "zine",
    rule: 4,
  },
  "mag-lifestyle": {
    masthead: "Bookish",
    tagline: "Reading rooms, rituals and pretty stacks",
    paper: "#f6f1ec",
    ink: "#3a2e2a",
    accent: "#7c8a6e",
    soft: "#e7ddd2",
    display: "Cormorant Garamond",
    body: "Raleway",
    label: "Raleway",
    displayWeight: 600,
    caps: false,
    cover: "minimal",
    rule: 1,
  },
} satisfies Record<string, MagazineTheme>;

/** By template id; a template without one takes that of "mag-literary". */
export const magazineThemes: Readonly<Record<string, MagazineTheme>> = themes;

export interface MagazineTemplate {
  readonly id: string;
  readonly name: string;
  readonly category: "Magazine";
  /** The page size, unless another magazine size was picked */
  readonly preset: "magazine-letter";
  readonly accent: string;
  readonly paper: string;
  readonly description: string;
}

const template = (id: keyof typeof themes, name: string, description: string): MagazineTemplate => ({
  id,
  name,
  category: "Magazine",
  preset: "magazine-letter",
  accent: themes[id].accent,
  paper: themes[id].paper,
  description,
});

export const magazineTemplates: readonly MagazineTemplate[] = [
  template("mag-literary", "Literary Quarterly", "9-page issue · serif, calm, classic"),
  template("mag-bookclub", "Book Club Monthly", "9 pages · picks, questions, meet-ups"),
  template("mag-fantasy", "Fantasy Gazette", "9 pages · gilded, dark, mythic"),
  template("mag-spotlight", "Author Spotlight", "9 pages · bold editorial interview issue"),
  template("mag-zine", "Reader Zine", "9 pages · handmade riso zine"),
  template("mag-lifestyle", "Bookish Lifestyle", "9 pages · airy lookbook for reading rooms"),
];

export const isMagazineTemplate = (template: { readonly category: string }): boolean =>
  template.category === "Magazine";
