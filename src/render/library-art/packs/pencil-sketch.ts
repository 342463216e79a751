/*
 * Builds the pencil pack by pairing titles and words with drawings that `pencil` makes from a
 * name.
 */
import { pencil } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * `wolf`, `greekTemple` and `lighthouse`-style subjects are chosen by plain strings, so a new row
 * needs a name that `pencil` accepts. `wolf` and `greekTemple` are also given to `cut` in the
 * paper cut pack under the same names, with their own titles and words there, so editing a row
 * here leaves that pack's row as it is.
 */
export const pencilSketch = pack("Pencil sketch", "Pencil sketch", [
  ["Bear with a lantern", "forest, night, guide", pencil("bear")],
  ["Owl on a branch", "night, wise, bird", pencil("owl")],
  ["Wolf and moon", "howl, werewolf, mountain", pencil("wolf")],
  ["Old camera", "photo, travel, flowers", pencil("camera")],
  ["Champagne", "toast, wedding, new year", pencil("champagne")],
  ["The knight rests", "armor, sword, medieval", pencil("restingKnight")],
  ["Ballet shoes", "pointe, stage, practice", pencil("balletShoes")],
  ["Greek temple", "myth, travel, study", pencil("greekTemple")],
  ["Ball gown", "dress, lace, regency", pencil("ballGown")],
  ["Carriage", "regency, historical, princess", pencil("carriage")],
  ["Wanderer with a staff", "journey, quest, cloak", pencil("wanderer")],
  ["Dancer in a rose", "ballet, flower, stage", pencil("roseDancer")],
  ["Helmet and roses", "medieval, tournament, plume", pencil("plumedHelmet")],
  ["Grand piano", "concert, lesson, rose", pencil("grandPiano")],
  ["Unicorn", "myth, horse, dream", pencil("unicorn")],
  ["Angel wings", "halo, heaven, fallen", pencil("angelWings")],
  ["Dragon's head", "myth, fire, beast", pencil("dragon")],
  ["Hourglass", "time, skull, running out", pencil("hourglass")],
]);
