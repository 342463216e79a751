import { gilt } from "../art.ts";
import { pack } from "../pack.ts";
import { bed, crescent } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

export const darkRomance = pack("Dark romance", "Dark romance pack", [
  ["Sword among roses", "knight, thorns", gilt("roseSword")],
  ["Masquerade", "ball, secret, carnival", gilt("mask")],
  [
    "Golden serpent",
    "snake, temptation",
    gilt("serpent", { colours: { skin: "#d3a04a", belly: "#7a2438", gold: "#33203a" } }),
  ],
  ["Locket with two faces", "memory, vow, chain", gilt("locket")],
  ["His cup", "vampire, blood, forbidden", gilt("bloodChalice")],
  ["Dagger and rose", "betrayal, blood", gilt("dagger")],
  ["Coffin with roses", "vampire, night, death", gilt("coffin")],
  ["Skull in a rose crown", "death, gothic, flowers", gilt("skull")],
  ["Pomegranate", "persephone, hades, underworld", gilt("pomegranate")],
  ["Corner of thorns", "roses, border, vine", gilt("roseThorns")],
  ["Dark moon of roses", "crescent, wine, title", crescent(stocks.midnight)],
  ["Midnight flower bed", "border, bottom, gothic", bed(stocks.midnight, 33)],
]);
