import type { IconName } from "../../../../kit/index.ts";
import { petPresets } from "../../../model/catalogs/animals.ts";
import { characterPresets } from "../../../model/catalogs/characters.ts";
import { starterEffects } from "../../../model/catalogs/effects.ts";
import { starterModels } from "../../../model/catalogs/models.ts";
import {
  type Category,
  type Character,
  defaultCharacter,
  defaultGrass,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  defaultWater,
  defaultWaterfall,
  identityTransform,
  isRoughStone,
  newSceneId,
  newSceneObject,
  type Option,
  optionLabel,
  type Pet,
  type PlacedEffect,
  placedEffectRecord,
  plantOptions,
  type SceneEffect,
  type SceneModel,
  type SceneObject,
  type StarterSet,
  speciesOptions,
  starterSetOptions,
  structureOptions,
  terrainOptions,
  vec3,
  type WalkwayStyle,
  walkwayOptions,
  waterOptions,
} from "../../../model/records/index.ts";

export const libraryGroups = [
  { name: "Characters", icon: "users" },
  { name: "Animals", icon: "paw" },
  { name: "Plants", icon: "leaf" },
  { name: "Build kit", icon: "castle" },
  { name: "Landscapes & water", icon: "mountain" },
  { name: "Walls & doors", icon: "door" },
  { name: "Furniture", icon: "chair" },
  { name: "Props", icon: "cup" },
  { name: "Decorations", icon: "frame" },
  { name: "Nature bits", icon: "rock" },
  { name: "Magic", icon: "sparkle" },
  { name: "Lights & cameras", icon: "bulb" },
  { name: "Pictures", icon: "image" },
  { name: "Blocking", icon: "route" },
  { name: "Rooms", icon: "home" },
] as const satisfies readonly { readonly name: string; readonly icon: IconName }[];

export type LibraryGroup = (typeof libraryGroups)[number]["name"];

export type LibraryAction = "sun" | "lamp" | "spotlight" | "camera" | "picture" | "walkway" | "path";

/** What an item does is the one of these that it has. */
interface ItemDeed {
  /** A fresh object each time; plants and landscapes grow from another seed. */
  readonly make?: () => SceneObject;
  readonly effect?: () => PlacedEffect;
  readonly action?: LibraryAction;
  readonly room?: StarterSet;
}

/** Something that can be put into a scene */
export interface LibraryItem extends ItemDeed {
  /** Also what a drag carries */
  readonly key: string;
  readonly name: string;
  readonly group: LibraryGroup;
  readonly hint?: string;
  /** Words that are searched */
  readonly tags?: string;
  /** The picture shows people from head to foot, not their faces. */
  readonly whole?: boolean;
  /** With the action "walkway" */
  readonly walkway?: WalkwayStyle;
}

const seed = (): number => Math.floor(Math.random() * 9999);

const human = "person people figure man woman human";

const person = (look: Character): LibraryItem => ({
  key: `char:${look.name}`,
  name: look.name,
  group: "Characters",
  tags: `${look.outfit} ${look.hair} ${human}`,
  make: () => newSceneObject(look.name, "bv.character", "character", { character: look }),
});

const animal = (pet: Pet): LibraryItem => ({
  key: `pet:${pet.name}`,
  name: pet.name,
  group: "Animals",
  hint: optionLabel(speciesOptions, pet.species),
  tags: `${pet.species} animal pet`,
  make: () => newSceneObject(pet.name, `bv.pet.${pet.species}`, "pet", { pet }),
});

const groupsOfModels: Partial<Record<Category, LibraryGroup>> = {
  structure: "Walls & doors",
  furniture: "Furniture",
  terrain: "Nature bits",
  decoration: "Decorations",
};

/** What else people look for when they want these models */
const alsoCalled: Readonly<Record<string, string>> = {
  chair: "seat stool",
  sofa: "couch",
  bookshelf: "books",
  chest: "box",
  candle: "light",
  lantern: "lamp light",
  mug: "cup glass drink beer",
  potion: "bottle drink",
  scroll: "letter paper map",
  "coin-pile": "money gold treasure",
  painting: "picture",
  rug: "carpet",
};

const model = ({ assetID, name, category, tags }: SceneModel): LibraryItem => ({
  key: `model:${assetID}`,
  name,
  group: groupsOfModels[category] ?? "Props",
  tags: [...tags, alsoCalled[assetID.split(".").at(-1)!] ?? ""].join(" "),
  make: () => newSceneObject(name, assetID, category),
});

const magic = (effect: SceneEffect): LibraryItem => ({
  key: `fx:${effect.name}`,
  name: effect.name,
  group: "Magic",
  tags: `${effect.kind} spell`,
  effect: () =>
    placedEffectRecord.make({
      name: effect.name,
      effect: { ...effect, id: newSceneId() },
      transform: {
        ...identityTransform(),
        position: vec3(0, effect.kind === "ring" || effect.kind === "rune" ? 0 : 1.2),
      },
    }),
});

/** One item for each option of a table */
const each = <Value extends string>(
  options: readonly Option<Value>[],
  item: (value: Value, label: string) => LibraryItem,
): LibraryItem[] => options.map(({ value, label }) => item(value, label));

/** In the order in which they show */
export const libraryCatalogue: readonly LibraryItem[] = [
  ...characterPresets.map(person),
  {
    key: "char:blank",
    name: "Blank figure",
    group: "Characters",
    tags: human,
    make: () => newSceneObject("Character", "bv.character", "character", { character: defaultCharacter() }),
  },
  ...petPresets.map(animal),
  ...each(plantOptions, (kind, name) => ({
    key: `plant:${kind}`,
    name,
    group: "Plants",
    tags: "tree nature greenery",
    make: () =>
      newSceneObject("Plant", `bv.plant.${kind}`, "greenery", {
        greenery: { ...defaultPlant(kind), seed: seed() },
      }),
  })),
  {
    key: "grass:patch",
    name: "Grass patch",
    group: "Plants",
    tags: "lawn meadow",
    make: () =>
      newSceneObject("Grass", "bv.grass", "greenery", {
        grassPatch: { ...defaultGrass(), enabled: true, radius: 4, density: 0.55, flowers: 0.15 },
      }),
  },
  ...each(structureOptions, (kind, name) => ({
    key: `struct:${kind}`,
    name,
    group: "Build kit",
    tags: "castle ruin stone architecture",
    make: () =>
      newSceneObject(name, `bv.structure.${kind}`, isRoughStone(kind) ? "terrain" : "structure", {
        structure: defaultStructure(kind),
      }),
  })),
  {
    key: "struct:waterfall",
    name: "Waterfall",
    group: "Build kit",
    tags: "water cascade",
    make: () => newSceneObject("Waterfall", "bv.waterfall", "terrain", { waterfall: defaultWaterfall() }),
  },
  ...each(walkwayOptions, (walkway, name) => ({
    key: `walk:${walkway}`,
    name,
    group: "Build kit",
    hint: "Draw it on the ground",
    tags: "path road street",
    action: "walkway",
    walkway,
  })),
  ...each(terrainOptions, (style, name) => ({
    key: `terrain:${style}`,
    name,
    group: "Landscapes & water",
    tags: "land mountain hill",
    make: () =>
      newSceneObject(name, "bv.terrain", "terrain", {
        terrain: { ...defaultTerrain(style), seed: 1 + seed() },
      }),
  })),
  ...each(waterOptions, (style, name) => ({
    key: `water:${style}`,
    name,
    group: "Landscapes & water",
    tags: "lake sea river",
    make: () => newSceneObject(name, "bv.water", "terrain", { water: defaultWater(style) }),
  })),
  ...starterModels.map(model),
  ...starterEffects.map(magic),
  { key: "light:sun", name: "Sunlight", group: "Lights & cameras", action: "sun" },
  { key: "light:lamp", name: "Lamp", group: "Lights & cameras", action: "lamp" },
  { key: "light:spot", name: "Spotlight", group: "Lights & cameras", action: "spotlight" },
  { key: "cam:view", name: "Camera from this view", group: "Lights & cameras", action: "camera" },
  {
    key: "pic:import",
    name: "Picture cut-out…",
    group: "Pictures",
    hint: "A flat picture standing in the scene",
    action: "picture",
  },
  {
    key: "path:move",
    name: "Movement path",
    group: "Blocking",
    hint: "Pick a character, then click points",
    action: "path",
  },
  ...each(starterSetOptions.slice(1), (room, name) => ({
    key: `room:${room}`,
    name,
    group: "Rooms",
    hint: "Adds the set, lights and look",
    room,
  })),
];

/** With a search the items of all groups that have its words, be it one mug or many; else those of the group */
export function findItems(search: string, group: LibraryGroup): readonly LibraryItem[] {
  const words = search.toLowerCase().match(/\S+/g);
  if (!words) return libraryCatalogue.filter((item) => item.group === group);
  return libraryCatalogue.filter(({ name, group: of, tags = "", hint = "" }) => {
    const text = [name, of, tags, hint].join(" ").toLowerCase();
    return words.every((word) => text.includes(word) || text.includes(singular(word)));
  });
}

const singular = (word: string): string =>
  word.length < 4 ? word : word.replace(/ves$/, "f").replace(/(?<=ch|sh|x|s)es$|(?<!s)s$/, "");
