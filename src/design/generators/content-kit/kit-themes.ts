import type { LayerPatch } from "../../records/index.ts";
import type { PageLook } from "../page-builder.ts";

/** Colours and fonts of a shop's content modules */
export interface KitTheme extends PageLook {
  readonly id: string;
  readonly name: string;
  readonly paper: string;
  readonly accent: string;
  /** Of stars, and of every second icon */
  readonly accent2: string;
  /** The ground of banners */
  readonly dark: string;
}

/** In the order in which they are offered */
export const kitThemes: readonly KitTheme[] = [
  {
    id: "midnight",
    name: "Midnight romance",
    paper: "#141019",
    ink: "#f4ecf6",
    muted: "#b6a9bd",
    accent: "#e8a0bf",
    accent2: "#d8b46a",
    dark: "#08060b",
    heading: "Playfair Display",
    body: "Lora",
    weight: 700,
    italic: true,
  },
  {
    id: "cosy",
    name: "Cosy bookshop",
    paper: "#f6efe4",
    ink: "#2b2320",
    muted: "#7a6a5e",
    accent: "#7b2d26",
    accent2: "#c89b5d",
    dark: "#2b2320",
    heading: "Cormorant Garamond",
    body: "Lora",
    weight: 700,
  },
  {
    id: "thriller",
    name: "Thriller",
    paper: "#0e1013",
    ink: "#f2f2f2",
    muted: "#9aa0a6",
    accent: "#e3242b",
    accent2: "#f2f2f2",
    dark: "#000000",
    heading: "Bebas Neue",
    body: "Montserrat",
    weight: 400,
    caps: true,
  },
  {
    id: "fantasy",
    name: "Epic fantasy",
    paper: "#efe2c4",
    ink: "#3a2a18",
    muted: "#7c6648",
    accent: "#7c2d12",
    accent2: "#3f5e3a",
    dark: "#2a1d10",
    heading: "Cinzel",
    body: "Spectral",
    weight: 700,
    caps: true,
  },
  {
    id: "fresh",
    name: "Bright & modern",
    paper: "#ffffff",
    ink: "#1d1b2f",
    muted: "#6a667f",
    accent: "#3d7eff",
    accent2: "#ff5a5f",
    dark: "#1d1b2f",
    heading: "Poppins",
    body: "Inter",
    weight: 700,
  },
  {
    id: "pastel",
    name: "Soft pastel",
    paper: "#fdf6fb",
    ink: "#3a2f45",
    muted: "#8a7d99",
    accent: "#c8b2ff",
    accent2: "#9ce8d0",
    dark: "#3a2f45",
    heading: "Josefin Sans",
    body: "Nunito",
    weight: 700,
  },
];

/** The faces in which a theme sets its words */
export const fontsOf = ({ heading, body, weight, italic }: KitTheme): LayerPatch[] => [
  { fontFamily: heading, fontWeight: weight, fontStyle: italic ? "italic" : "normal" },
  { fontFamily: body, fontWeight: 400 },
  { fontFamily: body, fontWeight: 700 },
];
