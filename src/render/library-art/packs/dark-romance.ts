/*
 * Combines gilt subjects with two plant arrangements that share the midnight stock, and hands the
 * finished art to pack as the module loads.
 */
import { gilt } from "../art.ts";
import { pack } from "../pack.ts";
import { bed, crescent } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

/**
 * A change to stocks.midnight reaches both closing rows, the crescent and the flower bed. The
 * throne and skull keys also serve the collages, where printed draws them instead of gilt.
 */
export const darkRomance = pack("Dark romance", "Dark romance pack", [
  ["Sword among roses", "knight, thorns", gilt("roseSword")],
  ["Masquerade", "ball, theatre, carnival", gilt("mask")],
  ["The king's seat", "villain, crown, ruler", gilt("throne")],
  ["Snake around an apple", "fairy tale, villain, poisoned", gilt("temptation")],
  ["Mended with gold", "grief, healing, scar", gilt("mendedHeart")],
  ["Dagger and rose", "betrayal, blood", gilt("dagger")],
  ["Coffin with roses", "vampire, cross, death", gilt("coffin")],
  ["Skull in a rose crown", "death, gothic, flowers", gilt("skull")],
  ["Pomegranate", "persephone, hades, underworld", gilt("pomegranate")],
  ["Corner of thorns", "roses, border, vine", gilt("roseThorns")],
  ["Dark moon of roses", "crescent, wine, title", crescent(stocks.midnight)],
  ["Midnight flower bed", "border, bottom, gothic", bed(stocks.midnight, 33)],
]);
