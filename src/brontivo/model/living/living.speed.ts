import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { petPresets } from "../catalogs/animals.ts";
import { characterPresets } from "../catalogs/characters.ts";
import { petPieces } from "./animals/body.ts";
import { characterPieces } from "./people/figure.ts";

let step = 0;

export default [
  {
    // A slider of the body moves live.
    name: "Brontivo: a person with other proportions",
    limit: 20,
    measure: () =>
      medianTime(() => {
        const who = characterPresets[step++ % characterPresets.length]!;
        characterPieces({ ...who, body: { ...who.body, chest: (step % 90) / 90 } }, 0.8);
      }, 60),
  },
  {
    name: "Brontivo: an animal with another build",
    limit: 30,
    measure: () =>
      medianTime(() => {
        const who = petPresets[step++ % petPresets.length]!;
        petPieces({ ...who, build: (step % 90) / 90 }, 0.8);
      }, 40),
  },
] satisfies readonly Figure[];
