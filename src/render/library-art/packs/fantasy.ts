import { gilt } from "../art.ts";
import { pack } from "../pack.ts";

export const fantasy = pack("Fantasy", "Fantasy pack", [
  ["Dragon around a tower", "epic, princess", gilt("dragonTower")],
  ["Castle on the cliff", "kingdom, epic, sea", gilt("castleCliff")],
  ["The empty crown", "heir, throne, court", gilt("royalCrown")],
  ["Luna moth", "fae, romantasy", gilt("lunaMoth")],
  ["Star potion", "alchemy, academy", gilt("potion")],
  ["Winged key", "portal, quest, secret", gilt("wingedKey")],
  ["Deer of stars", "constellation, spirit, forest", gilt("starDeer")],
  ["Wand with a trail of light", "academy, wizard", gilt("wand")],
  ["Phoenix", "fire, rebirth, bird", gilt("phoenix")],
  ["Shield of the old tree", "knight, house, heraldry", gilt("treeShield")],
  ["The elves' door", "forest, tree, hidden", gilt("elvenDoor")],
  ["Filigree corner", "border, ornament, gold", gilt("filigreeCorner")],
  ["Moons and hanging stars", "border, divider", gilt("moonPhases")],
]);
