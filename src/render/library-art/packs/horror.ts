import { print } from "../art.ts";
import { pack } from "../pack.ts";
import type { Inks } from "../pens/print.ts";

const blood: Inks = ["#d6241c", "#16121a"];

export const horror = pack("Horror", "Horror pack", [
  ["The crooked house", "haunted, halloween", print("crookedHouse", blood)],
  ["Grave with ivy", "cemetery, haunted, ghost story", print("gravestone", blood)],
  ["Caught in the web", "spider, trap, thorns", print("web", blood)],
  ["It watches from the leaves", "wolf, woods, monster", print("wolfAmongLeaves", blood)],
  ["Grinning pumpkin", "halloween, slasher, october", print("carvedPumpkin", blood)],
  ["Bat with a letter", "envelope, vampire, halloween", print("bat", blood)],
]);
