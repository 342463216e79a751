/*
 * Builds the mystery pack from named drawings, each handed to `print` with one shared pair of
 * inks.
 */
import { print } from "../art.ts";
import { pack } from "../pack.ts";
import type { Inks } from "../pens/print.ts";

/**
 * Passed to all eight prints, so the pack keeps a common look and changes as a whole.
 */
const noir: Inks = ["#e3a02c", "#1c2a48"];

/**
 * The revolver also replaces the `grip` and `line` colours, both with dark blues near the second
 * ink.
 */
export const mystery = pack("Mystery", "Mystery pack", [
  ["Fingerprint", "crime, evidence", print("magnifyingGlass", noir)],
  ["Detective cat", "cozy mystery, magnifying glass, trench coat", print("catDetective", noir)],
  ["The man by the lamp", "noir, street, fog", print("lamp", noir)],
  ["Where he lay", "detective, footprint, evidence", print("crimeScene", noir)],
  [
    "Revolver on velvet",
    "murder, weapon, crime",
    print("revolver", noir, { colours: { grip: "#24365c", line: "#0c1424" } }),
  ],
  ["The door was open", "cat, secret, light", print("door", noir)],
  ["One last drink", "noir, mafia, cigar", print("whiskey", noir)],
  ["The night express", "train, smoke, murder", print("nightTrain", noir)],
]);
