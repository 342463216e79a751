/**
 * Lists the film looks on offer, with the words and colours that present them. A look's id leads
 * to its colour steps in `filmLookTransforms`, which are kept apart from this list. The group
 * names tie a look to its heading.
 */
export type FilmLookGroup = "Film" | "Cinema" | "Mood" | "Black & white";

export interface FilmLook {
  /**
   * Must be a key of `filmLookTransforms`; for any other id `filmLookLut` returns null.
   */
  readonly id: string;
  readonly name: string;
  readonly group: FilmLookGroup;
  readonly note: string;
  /** The look's tints of shadows and lights, shown until there is a preview */
  readonly swatch: readonly [string, string];
}

export const filmLookGroups: readonly FilmLookGroup[] = ["Film", "Cinema", "Mood", "Black & white"];

/**
 * The rest parameter is typed as a pair, so a look with one swatch colour or three fails to
 * compile.
 */
const look = (
  id: string,
  name: string,
  group: FilmLookGroup,
  note: string,
  ...swatch: [string, string]
): FilmLook => ({ id, name, group, note, swatch });

/**
 * Looks of a group stand together, in the order of `filmLookGroups`. Most swatches repeat the two
 * colours of the look's `splitTone` step, so a change to one calls for the same change to the
 * other. `bleach` and `silverScreen` have no such step and carry greys of their own, and `noir`
 * shares only its light colour.
 */
export const filmLooks: readonly FilmLook[] = [
  look("portra", "Portra Glow", "Film", "Kind skin, soft contrast, cool shadows", "#4a7a86", "#ffd9b0"),
  look("gold", "Gold 200", "Film", "Warm, golden, nostalgic", "#6b5a3a", "#ffcf6e"),
  look("pastelFuji", "Pastel Fuji", "Film", "Green shadows, pastel lights", "#4f8f78", "#ffe9f2"),
  look("polaroid", "Instant", "Film", "Lifted blacks, cream highlights", "#2f6f73", "#fff1c9"),
  look("fadedFilm", "Faded Film", "Film", "Matte, quiet and grainy-feeling", "#5a6e70", "#f2e2c8"),
  look("crossProcess", "Cross Process", "Film", "Yellow lights, teal shadows, punchy", "#2a6e5a", "#fff2a0"),
  look("tealOrange", "Teal & Orange", "Cinema", "The blockbuster look", "#0f5a66", "#ffb36b"),
  look("bleach", "Bleach Bypass", "Cinema", "Silver, gritty, high contrast", "#3a3a3a", "#d9d9d9"),
  look("moonlight", "Moonlight", "Cinema", "Blue night, quiet colour", "#1d2f5c", "#bcd3ff"),
  look("cyberNeon", "Neon City", "Cinema", "Magenta and cyan, electric", "#3a0a6e", "#00e5ff"),
  look("goldenHour", "Golden Hour", "Mood", "Late sun on everything", "#7a4a2a", "#ffc070"),
  look("candlelight", "Candlelight", "Mood", "Warm, low and cosy", "#3a1f12", "#ffcf8a"),
  look("autumnReads", "Autumn Reads", "Mood", "Rust, amber and deep red", "#4a2a1a", "#ffb877"),
  look("velvetRose", "Velvet Rose", "Mood", "Romance in rose and plum", "#5a1a3a", "#ffc2d6"),
  look("seaGlass", "Sea Glass", "Mood", "Mint, aqua and soft light", "#1f6e66", "#d9fff2"),
  look("lavender", "Lavender Dream", "Mood", "Hazy lilac highlights", "#4a3a6e", "#f1e2ff"),
  look("noir", "Noir", "Black & white", "Deep blacks, bright whites", "#111111", "#f2e8d8"),
  look("silverScreen", "Silver Screen", "Black & white", "Classic, silky mono", "#2a2a2a", "#eeeeee"),
  look("sepiaLibrary", "Old Library", "Black & white", "Sepia pages and brown ink", "#4a2e1a", "#f3dcb0"),
];
