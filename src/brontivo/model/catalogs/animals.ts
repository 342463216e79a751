/*
 * Builds the ready-made animals once at load, laying a few chosen looks over the defaults for a
 * species. What a row leaves out keeps the value that defaultPet gives for that name and species.
 */
import { defaultPet, type Pet, type Species } from "../records/index.ts";

/**
 * The look is spread last so that it wins: Shadow sits whatever pose the default has. The spread
 * is shallow, so a nested object in a look would replace the default one whole.
 */
const animal = (name: string, species: Species, look: Partial<Pet>): Pet => ({
  ...defaultPet(name, species),
  ...look,
});

/** The animals that ship */
export const petPresets: readonly Pet[] = [
  animal("Biscuit", "dog", { coatHex: "C08A4E", secondHex: "F2E6D2", floppyEars: true, gear: "collar" }),
  animal("Shadow", "cat", {
    coatHex: "2A2A2E",
    secondHex: "3A3A40",
    pattern: "plain",
    eyeHex: "B8D14A",
    pose: "sit",
  }),
  animal("Marmalade", "cat", { coatHex: "D9853B", secondHex: "F4D9B0", pattern: "stripes" }),
  animal("Moonrunner", "wolf", { coatHex: "8A8F98", secondHex: "D8D2C6", fluff: 0.6 }),
  animal("Ember", "fox", { coatHex: "C8612A", secondHex: "F4EDE2", pattern: "socks" }),
  animal("Starlight", "horse", { coatHex: "EDE8DF", secondHex: "B8B2A8", gear: "saddle", gearHex: "6E4A30" }),
  animal("Chestnut", "horse", { coatHex: "7A4A2A", secondHex: "2A1D16", pattern: "socks" }),
  animal("Clover", "rabbit", { coatHex: "B8A48A", secondHex: "F4EDE2", pose: "sit" }),
  animal("Bramble", "bear", { coatHex: "5A3E2A", secondHex: "7A5A40", fluff: 0.7 }),
  animal("Fawn", "deer", { coatHex: "A8744A", secondHex: "F2E6D2", pattern: "spots" }),
  animal("Robin", "bird", { coatHex: "6E5A48", secondHex: "D9643B", eyeHex: "111111" }),
  animal("Hoot", "owl", { coatHex: "8A6E52", secondHex: "E6D8B8", eyeHex: "E8B830" }),
  animal("Cinder", "dragon", { coatHex: "3E5A48", secondHex: "C9A24C", eyeHex: "F2A33A" }),
];
