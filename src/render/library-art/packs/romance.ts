/*
 * Gathers the romance pictures from two sources: named subjects painted by water, and three flower
 * arrangements.
 */
import { water } from "../art.ts";
import { pack } from "../pack.ts";
import { bed, bouquet, corner } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

/**
 * The arrangements take a stock of flowers instead of a subject's name, so a change to a stock
 * shows wherever that stock is used.
 */
export const romance = pack("Romance", "Romance pack", [
  ["One red rose", "valentine, thorns", water("longRose")],
  ["The big day", "bride, marriage, couple", water("weddingCake")],
  ["Nearly a kiss", "couple, lovers, faces", water("almostKiss")],
  ["Two cups, one heart", "teacups, coffee shop, date", water("cups")],
  ["Under one umbrella", "rain, dog, meeting", water("sharedUmbrella")],
  ["The ring", "proposal, bride, diamond", water("ringBox")],
  ["The duke's carriage", "historical, bridal, lady", water("carriage")],
  ["Bouquet of red roses", "valentine, gift", bouquet(stocks.red)],
  ["Rose corner", "wedding, stationery, border", corner(stocks.cream)],
  ["Garden at her feet", "border, bottom, spring", bed(stocks.spring)],
]);
