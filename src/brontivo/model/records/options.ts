/*
 * Gives the records of scene.ts and things.ts the tables from which their choice fields are read,
 * together with the colours, angles and ratios that belong to some choices. The type beside a
 * table is derived from it by OptionOf, so the two can't disagree. Maps keyed by such a type fail
 * to compile when a value is missing, while lookups by plain string answer with a default instead.
 * Files contain the values, so a renamed one no longer matches older files; a label can change
 * freely.
 */
import { labelled, named, type OptionOf } from "./option-table.ts";

/* The choices of a scene and its things; those of people, plants and other kinds stand in kind-options.ts. */

export const categoryOptions = labelled({
  character: "Characters",
  structure: "Walls & doors",
  furniture: "Furniture",
  prop: "Props",
  terrain: "Terrain",
  decoration: "Decorations",
  pet: "Animals",
  greenery: "Plants",
  imported: "My imports",
});
export type Category = OptionOf<typeof categoryOptions>;

export const partShapeOptions = named(
  "box",
  "sphere",
  "cylinder",
  "cone",
  "capsule",
  "torus",
  "tube",
  "wedge",
  "pyramid",
  "arch",
  "plane",
  "disc",
);
export type PartShape = OptionOf<typeof partShapeOptions>;

export const surfacePatternOptions = named(
  "plain",
  "wood",
  "stone",
  "brick",
  "tiles",
  "fabric",
  "stripes",
  "checks",
  "scales",
  "marble",
  "grain",
);
export type SurfacePattern = OptionOf<typeof surfacePatternOptions>;

/**
 * The order here is only that of the offer. A part applies its modifiers in the order of its own
 * list.
 */
export const modifierOptions = named("mirror", "array", "subdivide", "solidify", "bend", "twist", "taper");

export const axisOptions = named("x", "y", "z");
export type Axis = OptionOf<typeof axisOptions>;

export const effectKindOptions = named(
  "orb",
  "beam",
  "trail",
  "ring",
  "rune",
  "sparks",
  "lightning",
  "flame",
  "mist",
  "smoke",
  "portal",
);
export type EffectKind = OptionOf<typeof effectKindOptions>;

export const particleOptions = named("embers", "snow", "ice", "ash", "stars", "dust", "sparks");
export type ParticleKind = OptionOf<typeof particleOptions>;

/**
 * "world" has to stay: attachmentRecord falls back to it for an effect that follows nobody.
 */
export const attachmentOptions = labelled({
  world: "A spot in the scene",
  hands: "Both hands",
  leftHand: "Left hand",
  rightHand: "Right hand",
  eyes: "Eyes",
  body: "Body",
  weapon: "Weapon",
  feet: "Feet",
});
export type AttachmentPoint = OptionOf<typeof attachmentOptions>;

export const starterSetOptions = labelled({
  blank: "Blank stage",
  room: "Simple room",
  tavern: "Tavern",
  forest: "Forest clearing",
  courtyard: "Courtyard",
  throneRoom: "Throne room",
  cave: "Cave",
  shore: "Shoreline",
});
export type StarterSet = OptionOf<typeof starterSetOptions>;

export const lightingOptions = named("natural", "candlelit", "moonlit", "dramatic", "overcast", "neon");
export type Lighting = OptionOf<typeof lightingOptions>;

export const weatherOptions = named("clear", "rain", "snow", "ash", "petals");
export type Weather = OptionOf<typeof weatherOptions>;

export const atmosphereOptions = named("clear", "warm", "gloomy", "dreamy", "eerie", "magical");
export type Atmosphere = OptionOf<typeof atmosphereOptions>;

/**
 * Written out because named would label "goldenHour" as "GoldenHour".
 */
export const skyOptions = labelled({
  auto: "Follow time",
  clearDay: "Clear day",
  goldenHour: "Golden hour",
  sunset: "Sunset",
  overcast: "Overcast",
  stormy: "Stormy",
  night: "Night",
  starry: "Starry",
  aurora: "Aurora",
  fantasy: "Fantasy",
  custom: "Custom",
});
export type Sky = OptionOf<typeof skyOptions>;

export const backdropOptions = labelled({
  none: "None",
  hills: "Rolling hills",
  mountains: "Mountains",
  forest: "Forest line",
  city: "City skyline",
  castle: "Castle",
  dunes: "Desert dunes",
  ocean: "Ocean horizon",
  cliffs: "Cliffs",
  photo: "My photo",
});
export type Backdrop = OptionOf<typeof backdropOptions>;

export const groundOptions = named(
  "plain",
  "grass",
  "meadow",
  "dirt",
  "sand",
  "snow",
  "stone",
  "cobbles",
  "wood",
  "water",
  "marble",
);
export type Ground = OptionOf<typeof groundOptions>;

/**
 * Six hex digits without "#". The colour of "plain" is the same as the default groundHex of the
 * environment in scene.ts, so the two should change together.
 */
export const groundColours: Readonly<Record<Ground, string>> = {
  plain: "8C8374",
  grass: "5E7F3E",
  meadow: "6E8F45",
  dirt: "7A5B3E",
  sand: "D8C49A",
  snow: "E8EEF2",
  stone: "8E8A84",
  cobbles: "7C7770",
  wood: "7A5A40",
  water: "3C7FA8",
  marble: "E6E1D8",
};

export const gradeOptions = labelled({
  none: "Natural",
  warm: "Warm",
  cool: "Cool",
  filmic: "Filmic",
  noir: "Noir",
  vintage: "Vintage",
  dreamy: "Dreamy",
  moody: "Moody",
});
export type Grade = OptionOf<typeof gradeOptions>;

export const lightKindOptions = labelled({ sun: "Sunlight", lamp: "Lamp", spotlight: "Spotlight" });
export type LightKind = OptionOf<typeof lightKindOptions>;

/**
 * "portrait" is a frame format as well, and cameraRecord goes from the one to the other for files
 * without a format. The longer label keeps the two apart on screen.
 */
export const lensOptions = labelled({
  wide: "Wide",
  standard: "Standard",
  portrait: "Portrait lens",
  closeUp: "Close-up",
});
export type Lens = OptionOf<typeof lensOptions>;

/**
 * Keyed by string, so a lens missing here compiles and gets the 50 of the standard one. A smaller
 * angle shows less: at 5 metres the standard lens takes in about 4.66 metres of height, the
 * close-up about 1.94.
 */
const fieldsOfView: Readonly<Record<string, number>> = { wide: 70, standard: 50, portrait: 35, closeUp: 22 };

/** Vertical, in degrees */
export const lensFieldOfView = (lens: string): number => fieldsOfView[lens] ?? 50;

export const frameFormatOptions = labelled({
  landscape: "Landscape",
  portrait: "Portrait",
  square: "Square",
});
export type FrameFormat = OptionOf<typeof frameFormatOptions>;

/**
 * The same ratios as the numbers in aspects, as text; a change has to be made in both.
 */
export const frameRatioTexts: Readonly<Record<FrameFormat, string>> = {
  landscape: "16:9",
  portrait: "9:16",
  square: "1:1",
};

/**
 * The compiler asks for a new format in the texts above but not here, where it would be given 16 /
 * 9. A frame 1080 high is 1920 wide in landscape, 607.5 in portrait and 1080 in square.
 */
const aspects: Readonly<Record<string, number>> = { landscape: 16 / 9, portrait: 9 / 16, square: 1 };

/** Width by height */
export const frameAspect = (format: string): number => aspects[format] ?? 16 / 9;

export const pathStyleOptions = named("walk", "run", "sneak", "chase", "fly");
export type PathStyle = OptionOf<typeof pathStyleOptions>;

export const easingOptions = named("smooth", "linear", "hold", "bounce");
export type SceneEasing = OptionOf<typeof easingOptions>;

export const trackKindOptions = named("object", "effect", "light", "camera", "environment");
export type TrackKind = OptionOf<typeof trackKindOptions>;

/**
 * A table of one value lets importedAssetRecord read its kind like other choices.
 */
export const importedKindOptions = named("image");
