/*
 * Holds the choices for bodies, clothes, animals, plants, buildings, terrain and water as tables
 * of values with labels, along with the sizes and colours that go with some of them. Records store
 * the value, and the union types are drawn from the tables, so a new value widens its type at
 * once. Lookups that take a plain string have a fallback for unknown values, while maps keyed by
 * such a union must name every value to compile. The records in living.ts read their options and
 * usual heights from here.
 */
import { labelled, named, type OptionOf } from "./option-table.ts";

/**
 * The order of the names is the order in which they are offered, and "slight" gets the label
 * "Slight".
 */
export const buildOptions = named("slight", "average", "athletic", "broad", "heavy");
export type Build = OptionOf<typeof buildOptions>;

/**
 * Keyed by string, so the compiler doesn't notice a build that is missing here; buildFactor then
 * counts it as average. A heavy body is 1.32 times as wide as the average one, a slight one 0.85
 * times.
 */
const buildFactors: Readonly<Record<string, number>> = {
  slight: 0.85,
  average: 1,
  athletic: 1.08,
  broad: 1.2,
  heavy: 1.32,
};

/** How wide a body is beside the average one */
export const buildFactor = (build: string): number => buildFactors[build] ?? 1;

/**
 * The labels are written out because a capital letter alone wouldn't turn "none" into "Bald" or
 * "buzz" into "Buzz cut". The order of the keys is the order offered.
 */
export const hairOptions = labelled({
  none: "Bald",
  buzz: "Buzz cut",
  short: "Short",
  swept: "Swept",
  long: "Long",
  ponytail: "Ponytail",
  bun: "Bun",
  curly: "Curly",
  braid: "Braid",
  mohawk: "Mohawk",
  hood: "Hood",
});
export type Hair = OptionOf<typeof hairOptions>;

export const facialHairOptions = named("none", "stubble", "moustache", "goatee", "beard");

export const expressionOptions = named(
  "neutral",
  "smile",
  "grin",
  "sad",
  "angry",
  "surprised",
  "determined",
  "smirk",
);
export type Expression = OptionOf<typeof expressionOptions>;

export const outfitOptions = named(
  "casual",
  "shirt",
  "tunic",
  "coat",
  "robe",
  "armor",
  "dress",
  "corset",
  "rags",
);
export type Outfit = OptionOf<typeof outfitOptions>;

/**
 * A value in camel case needs its label by hand: named would show "longSkirt" as "LongSkirt".
 */
export const lowerOptions = labelled({
  trousers: "Trousers",
  shorts: "Shorts",
  skirt: "Skirt",
  longSkirt: "Long skirt",
  none: "None",
});
export type Lower = OptionOf<typeof lowerOptions>;

export const footwearOptions = named("boots", "shoes", "sandals", "bare");
export type Footwear = OptionOf<typeof footwearOptions>;

export const accessoryOptions = named(
  "cloak",
  "belt",
  "scarf",
  "glasses",
  "crown",
  "hat",
  "pauldrons",
  "satchel",
  "gloves",
);
export type Accessory = OptionOf<typeof accessoryOptions>;

export const poseOptions = labelled({
  stand: "Stand",
  sit: "Sit",
  walk: "Walk",
  run: "Run",
  lean: "Lean",
  holdObject: "Hold object",
  hug: "Hug",
  fight: "Fight",
  kneel: "Kneel",
  lieDown: "Lie down",
});
export type Pose = OptionOf<typeof poseOptions>;

export const earsOptions = named("round", "pointed", "long", "small");
export type Ears = OptionOf<typeof earsOptions>;

export const extraOptions = named("horns", "antlers", "tail", "wings", "halo", "fangs");
export type Extra = OptionOf<typeof extraOptions>;

export const speciesOptions = named(
  "dog",
  "cat",
  "horse",
  "fox",
  "wolf",
  "rabbit",
  "bear",
  "deer",
  "bird",
  "owl",
  "dragon",
);
export type Species = OptionOf<typeof speciesOptions>;

/**
 * As with the builds, a species missing here still compiles. It then gets 0.55 from speciesHeight,
 * the height of a dog, which is also the default species of petRecord.
 */
const speciesHeights: Readonly<Record<string, number>> = {
  dog: 0.55,
  cat: 0.28,
  horse: 1.6,
  fox: 0.4,
  wolf: 0.8,
  rabbit: 0.22,
  bear: 1.1,
  deer: 1,
  bird: 0.18,
  owl: 0.35,
  dragon: 2.2,
};

/** In metres, as the species usually is */
export const speciesHeight = (species: string): number => speciesHeights[species] ?? 0.55;

/**
 * Separate from the table of pet poses, which offers "fly" without regard to the species.
 */
export const speciesCanFly = (species: string): boolean => ["bird", "owl", "dragon"].includes(species);

export const petPoseOptions = named("stand", "sit", "lie", "walk", "run", "fly", "rear");
export type PetPose = OptionOf<typeof petPoseOptions>;

/**
 * petRecord uses both "belly" and "plain" as defaults, so neither can be renamed without a change
 * there.
 */
export const coatPatternOptions = labelled({
  belly: "Pale belly",
  patches: "Patches",
  spots: "Spots",
  stripes: "Stripes",
  mask: "Mask",
  socks: "Socks",
  plain: "Plain",
});

export const gearOptions = named("none", "collar", "bandana", "bow", "saddle", "harness");
export type Gear = OptionOf<typeof gearOptions>;

export const plantOptions = labelled({
  roundTree: "Leafy tree",
  pine: "Pine",
  birch: "Birch",
  willow: "Willow",
  palm: "Palm",
  blossom: "Blossom tree",
  deadTree: "Bare tree",
  bush: "Bush",
  hedge: "Hedge",
  flowers: "Flower patch",
  grassTuft: "Grass tuft",
  fern: "Fern",
  reeds: "Reeds",
  mushroom: "Mushrooms",
  cactus: "Cactus",
});
/**
 * This union keys plantHeights and the plant looks in living.ts. A new plant must get a height to
 * compile, but may go without a look of its own.
 */
export type PlantKind = OptionOf<typeof plantOptions>;

/** In metres, as the plant usually is */
export const plantHeights: Readonly<Record<PlantKind, number>> = {
  roundTree: 6,
  pine: 8,
  birch: 7,
  willow: 6.5,
  palm: 7,
  blossom: 4.5,
  deadTree: 5.5,
  bush: 1.1,
  hedge: 1.2,
  flowers: 0.4,
  grassTuft: 0.35,
  fern: 0.7,
  reeds: 1.4,
  mushroom: 0.2,
  cactus: 1.8,
};

/**
 * The last four are named again in isRoughStone as plain strings, so a new or renamed natural
 * stone has to be entered there too; the compiler won't ask for it.
 */
export const structureOptions = labelled({
  column: "Column",
  arch: "Arch",
  colonnade: "Colonnade",
  stairs: "Stairs",
  spiralStairs: "Spiral stairs",
  wall: "Wall",
  tower: "Tower",
  bridge: "Bridge",
  rock: "Rock",
  boulder: "Boulders",
  pebbles: "Pebbles",
  cliff: "Cliff",
});
export type StructureKind = OptionOf<typeof structureOptions>;

/** Natural stone: it has no trim and stands among the terrain */
export const isRoughStone = (kind: string): boolean => ["rock", "boulder", "pebbles", "cliff"].includes(kind);

export const surfaceOptions = labelled({
  oldStone: "Old stone",
  mossyStone: "Mossy stone",
  sandstone: "Sandstone",
  marble: "Marble",
  brick: "Brick",
  darkStone: "Dark stone",
  wood: "Wood",
  plaster: "Plaster",
  gold: "Gold",
  iron: "Iron",
});
export type Surface = OptionOf<typeof surfaceOptions>;

/**
 * Six hex digits without a leading "#", the same form as the colour fields of the records. A new
 * surface doesn't compile until it has a colour here.
 */
export const surfaceColours: Readonly<Record<Surface, string>> = {
  oldStone: "8E8A84",
  mossyStone: "7C8468",
  sandstone: "CDB28A",
  marble: "D8D2C6",
  brick: "9A5A45",
  darkStone: "5F5C60",
  wood: "8A6545",
  plaster: "DCD2BF",
  gold: "D2A94E",
  iron: "5A5E65",
};

export const columnStyleOptions = named("fluted", "square", "plain", "twisted");
export type ColumnStyle = OptionOf<typeof columnStyleOptions>;

export const archShapeOptions = named("round", "pointed", "flat");
export type ArchShape = OptionOf<typeof archShapeOptions>;

export const wallStyleOptions = labelled({ blocks: "Blocks", battlement: "Battlement", plain: "Plain" });

export const walkwayOptions = named("pavement", "cobbles", "flagstones", "gravel", "dirt", "planks");
export type WalkwayStyle = OptionOf<typeof walkwayOptions>;

export const terrainOptions = named(
  "hills",
  "mountains",
  "alps",
  "canyon",
  "mesa",
  "dunes",
  "island",
  "volcano",
  "craters",
  "plains",
);
export type TerrainStyle = OptionOf<typeof terrainOptions>;

export const terrainEdgeOptions = labelled({ blend: "Sinks into the ground", none: "Cut off" });

export const waterOptions = named("lake", "sea", "river", "pond", "swamp", "lava");
export type WaterStyle = OptionOf<typeof waterOptions>;

export const waterShapeOptions = named("rectangle", "round");
