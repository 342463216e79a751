/*
 * Makes six pieces by giving sets of stocks to the four layouts bouquet, wreath, corner and
 * crescent; ids join category and name, as in "arrangements-spring-bouquet".
 */
import { pack } from "../pack.ts";
import { bouquet, corner, crescent, wreath } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

export const arrangements = pack("Arrangements", "Bouquets & wreaths", [
  ["Spring bouquet", "romance, pastel", bouquet(stocks.spring)],
  ["Autumn bouquet", "fall, harvest, orange", bouquet(stocks.autumn)],
  ["Midnight bouquet", "dark romance, gothic, moody", bouquet(stocks.midnight)],
  ["Meadow wreath", "summer, wildflowers", wreath(stocks.meadow)],
  ["Violet corner", "stationery, romance", corner(stocks.violet)],
  ["Moon of roses", "celestial, wedding, title", crescent(stocks.cream)],
]);
