/*
 * Fills a pack with gilt drawings of magical subjects, all built as the module loads and passed on
 * with titles and keywords.
 */
import { gilt } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The key decides the picture and the title is free: "Gate to another world" draws portal, while
 * "The elves' door" has portal among its keywords but draws elvenDoor.
 */
export const fantasy = pack("Fantasy", "Fantasy pack", [
  ["Dragon around a tower", "epic, princess", gilt("dragonTower")],
  ["Gate to another world", "fae, quest, arch", gilt("portal")],
  ["The empty crown", "heir, throne, court", gilt("royalCrown")],
  ["Luna moth", "fae, romantasy", gilt("lunaMoth")],
  ["Star potion", "spell, alchemy, academy", gilt("potion")],
  ["Winged key", "portal, quest, secret", gilt("wingedKey")],
  ["Deer of stars", "constellation, spirit, forest", gilt("starDeer")],
  ["Wand with a trail of light", "academy, wizard", gilt("wand")],
  ["Phoenix", "fire, rebirth, bird", gilt("phoenix")],
  ["Shield of the old tree", "knight, armor, heraldry", gilt("treeShield")],
  ["The elves' door", "portal, tree, hidden", gilt("elvenDoor")],
  ["Filigree corner", "border, ornament, gold", gilt("filigreeCorner")],
  ["Bow and arrow", "forest, elf, quest", gilt("bowAndArrow")],
]);
