import { pencil } from "../art.ts";
import { pack } from "../pack.ts";

export const pencilSketch = pack("Pencil sketch", "Pencil sketch", [
  ["Bear with a lantern", "forest, night, guide", pencil("bear")],
  ["Owl on a branch", "night, wise, bird", pencil("owl")],
  ["Wolf and moon", "howl, werewolf, mountain", pencil("wolf")],
  ["Hedgehog", "garden, autumn, small", pencil("hedgehog")],
  ["Violin", "music, concert, orchestra", pencil("violin")],
  ["The knight rests", "armour, sword, medieval", pencil("restingKnight")],
  ["Ballet shoes", "pointe, stage, practice", pencil("balletShoes")],
  ["Heron in the reeds", "lake, quiet, study", pencil("heron")],
  ["Ball gown", "dress, regency, fashion", pencil("ballGown")],
  ["Magnolia", "flower, branch, study", pencil("magnolia")],
  ["Wanderer with a staff", "journey, quest, cloak", pencil("wanderer")],
  ["Dancer in a rose", "ballet, flower, stage", pencil("roseDancer")],
  ["Tiger", "jungle, roar, portrait", pencil("tiger")],
  ["Grand piano", "concert, lesson, rose", pencil("grandPiano")],
  ["Unicorn", "myth, horse, dream", pencil("unicorn")],
  ["Angel wings", "halo, heaven, fallen", pencil("angelWings")],
  ["Dragon's head", "myth, fire, beast", pencil("dragon")],
  ["Scallop shell", "beach, study, pearl", pencil("seashell")],
]);
