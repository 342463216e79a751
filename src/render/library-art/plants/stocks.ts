import type { Stock } from "./arrangements.ts";

/** Flowers and greens that look well together, for anything that is laid from plants */
export const stocks = {
  spring: {
    flowers: [
      ["peony", "blush"],
      ["anemone", "cream"],
      ["cosmos", "violet"],
      ["ranunculus", "blush"],
    ],
    greens: [
      ["sprig", "sage"],
      ["eucalyptus", "blue"],
      ["fern", "deep"],
      ["willow", "sage"],
    ],
  },
  autumn: {
    flowers: [
      ["dahlia", "coral"],
      ["rose", "gold"],
      ["daisy", "wine"],
      ["zinnia", "coral"],
    ],
    greens: [
      ["willow", "autumn"],
      ["olive", "olive"],
      ["berries", "autumn"],
      ["wheat", "straw"],
    ],
  },
  midnight: {
    flowers: [
      ["rose", "wine"],
      ["dahlia", "midnight"],
      ["anemone", "plum"],
      ["ranunculus", "wine"],
    ],
    greens: [
      ["laurel", "dusk"],
      ["eucalyptus", "deep"],
      ["fern", "deep"],
      ["berries", "dusk"],
    ],
  },
  meadow: {
    flowers: [
      ["cosmos", "blue"],
      ["daisy", "white"],
      ["poppy", "coral"],
      ["cosmos", "violet"],
    ],
    greens: [
      ["sprig", "sage"],
      ["olive", "olive"],
      ["willow", "deep"],
    ],
  },
  violet: {
    flowers: [
      ["peony", "violet"],
      ["anemone", "white"],
      ["hellebore", "plum"],
      ["ranunculus", "cream"],
    ],
    greens: [
      ["eucalyptus", "blue"],
      ["fern", "deep"],
      ["sprig", "sage"],
    ],
  },
  cream: {
    flowers: [
      ["rose", "cream"],
      ["rose", "blush"],
      ["hellebore", "white"],
      ["ranunculus", "cream"],
    ],
    greens: [
      ["eucalyptus", "blue"],
      ["sprig", "sage"],
      ["olive", "olive"],
    ],
  },
  red: {
    flowers: [
      ["rose", "red"],
      ["camellia", "red"],
      ["anemone", "white"],
      ["ranunculus", "blush"],
    ],
    greens: [
      ["laurel", "deep"],
      ["fern", "deep"],
      ["berries", "deep"],
    ],
  },
  winter: {
    flowers: [
      ["hellebore", "white"],
      ["camellia", "red"],
      ["anemone", "white"],
    ],
    greens: [
      ["berries", "deep"],
      ["rosemary", "deep"],
      ["fern", "blue"],
    ],
  },
  lemon: {
    flowers: [
      ["daisy", "white"],
      ["ranunculus", "lemon"],
      ["blossom", "white"],
    ],
    greens: [
      ["laurel", "sage"],
      ["olive", "olive"],
      ["sprig", "deep"],
    ],
  },
} satisfies Record<string, Stock>;
