/*
 * Lists the ready-made materials: a name and a main colour go to the defaults, and a few fields on
 * top make each one different. Ids come from the names, so they stay the same from one load to the
 * next, and two rows with the same name would share an id.
 */
import { defaultMaterial, nameToUuid, type SceneMaterial } from "../records/index.ts";

/**
 * The order of the spreads matters: the id replaces whatever defaultMaterial set, and the fields
 * come last, so they win over both. What a row leaves out keeps its default, as patternHex does
 * for "Polished gold". The "material|" prefix gives a material and an effect of the same name
 * different texts to make their ids from.
 */
const material = (name: string, colorHex: string, fields: Partial<SceneMaterial>): SceneMaterial => ({
  ...defaultMaterial(name, colorHex),
  id: nameToUuid(`material|${name}`),
  ...fields,
});

/** Copied into a scene when somebody gives one to a thing */
export const starterMaterials: readonly SceneMaterial[] = [
  material("Old stone", "8E8A84", { pattern: "stone", patternHex: "6A665F", smoothness: 0.15, wear: 0.3 }),
  material("Mossy stone", "7F7E76", { pattern: "stone", patternHex: "5F5E58", moss: 0.55, dirt: 0.2 }),
  material("Castle brick", "9C6B55", { pattern: "brick", patternHex: "D1C3B0", smoothness: 0.2 }),
  material("Oak wood", "8A5A3B", { pattern: "wood", patternHex: "5B3A26", smoothness: 0.45, shine: 0.2 }),
  material("Weathered wood", "8C7B68", { pattern: "wood", patternHex: "5E5145", wear: 0.6, dirt: 0.3 }),
  material("Marble", "EDEAE4", { pattern: "marble", patternHex: "B8B2A8", smoothness: 0.9, shine: 0.7 }),
  material("Polished gold", "D8B24A", { metallic: 1, smoothness: 0.85, shine: 0.9 }),
  material("Dark iron", "4E5258", { metallic: 0.9, smoothness: 0.45, wear: 0.35 }),
  material("Velvet", "6B2230", { pattern: "fabric", patternHex: "4E1823", smoothness: 0.1 }),
  material("Leather", "6E4A30", { pattern: "grain", patternHex: "553823", smoothness: 0.4, shine: 0.3 }),
  material("Clear glass", "D6ECF5", { transparency: 0.75, smoothness: 1, shine: 1 }),
  material("Frosted ice", "CFE9F7", {
    transparency: 0.35,
    frost: 0.7,
    smoothness: 0.8,
    glow: 0.1,
    glowHex: "BDE8FF",
  }),
  material("Glowing crystal", "9E8CFF", { transparency: 0.2, glow: 0.6, glowHex: "B7A9FF", smoothness: 0.9 }),
  material("Lava rock", "2E2522", {
    pattern: "stone",
    patternHex: "1C1614",
    magicVeins: 0.8,
    veinHex: "FF6A2A",
    scorch: 0.5,
  }),
  material("Enchanted veins", "3A3346", {
    pattern: "marble",
    patternHex: "2A2433",
    magicVeins: 0.7,
    veinHex: "8E7CFF",
  }),
  material("Dragon scales", "2F6B4F", {
    pattern: "scales",
    patternHex: "1D4735",
    smoothness: 0.6,
    shine: 0.45,
  }),
  material("Checked tiles", "E6DED0", {
    pattern: "checks",
    patternHex: "3A3440",
    smoothness: 0.7,
    shine: 0.4,
  }),
  material("Scorched plaster", "D9CFC0", { scorch: 0.6, dirt: 0.3, wear: 0.4 }),
];
