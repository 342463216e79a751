/*
 * Builds the horror pack from named drawings, each handed to `print` with the same pair of inks.
 */
import { print } from "../art.ts";
import { pack } from "../pack.ts";
import type { Inks } from "../pens/print.ts";

/**
 * Shared by all six prints, so a change here reaches the whole pack.
 */
const blood: Inks = ["#d6241c", "#16121a"];

/**
 * The bite and the hand also override `red`, for their own print alone.
 */
export const horror = pack("Horror", "Horror pack", [
  ["The crooked house", "haunted, halloween", print("crookedHouse", blood)],
  ["Grave with ivy", "cemetery, churchyard, ghost story", print("gravestone", blood)],
  ["The bite", "vampire, fangs, blood", print("vampireBite", blood, { colours: { red: "#d8503f" } })],
  [
    "Hand from the grave",
    "zombie, undead, monster",
    print("skeletonHand", blood, { colours: { red: "#d8503f" } }),
  ],
  ["Grinning pumpkin", "halloween, slasher, october", print("carvedPumpkin", blood)],
  ["Bat with a letter", "envelope, vampire, halloween", print("bat", blood)],
]);
