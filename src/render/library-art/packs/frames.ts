import { gilt, water } from "../art.ts";
import { pack } from "../pack.ts";
import { borderOfPlants, wreath } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

export const frames = pack("Frames", "Frames", [
  ["Peony border", "stationery, wedding, page", borderOfPlants(stocks.spring)],
  ["Midnight border", "gothic, dark romance, page", borderOfPlants(stocks.midnight)],
  ["Winter wreath", "christmas, circle, holly", wreath(stocks.winter)],
  ["Daisy wreath", "circle, summer, white", wreath(stocks.lemon, 130)],
  ["Garden gate", "arch, door, secret garden", gilt("bloomingGate")],
  ["Strip of film", "cinema, hollywood, photo", water("filmFrame")],
  ["Antlers and a robin", "deer, winter, woodland", water("antlerFrame")],
  ["Cameo with a bow", "oval, portrait, regency", water("cameoFrame")],
  ["Bookcase", "library, shelves, cat", water("bookFrame")],
]);
