import { pencil } from "../art.ts";
import { pack } from "../pack.ts";

export const pencilSketch = pack("Pencil sketch", "Pencil sketch", [
  ["Bear with a lantern", "forest, night, guide", pencil("bear")],
  ["Owl on a branch", "night, wise, bird", pencil("owl")],
  ["Horse's head", "riding, farm, stable", pencil("horse")],
  ["Hedgehog", "garden, autumn, small", pencil("hedgehog")],
  ["Violin", "music, concert, orchestra", pencil("violin")],
  ["The knight rests", "armour, sword, medieval", pencil("restingKnight")],
  ["School satchel", "bag, academy, study", pencil("satchel")],
  ["Globe", "travel, study, world", pencil("globe")],
  ["Iris", "flower, botanical, study", pencil("iris")],
  ["Magnolia", "flower, branch, study", pencil("magnolia")],
  ["Wanderer with a staff", "journey, quest, cloak", pencil("wanderer")],
  ["Dancer in a rose", "ballet, flower, stage", pencil("roseDancer")],
  ["Castle by the sea", "ruin, gothic, kingdom", pencil("castleCliff")],
  ["Cottage", "village, home, roses", pencil("cottage")],
  ["Unicorn", "myth, horse, dream", pencil("unicorn")],
  ["Wing", "angel, feather, flight", pencil("griffinWing")],
  ["Dragon's head", "myth, fire, beast", pencil("dragon")],
  ["Bridge with lamps", "fog, lamps, city", pencil("foggyBridge")],
]);
