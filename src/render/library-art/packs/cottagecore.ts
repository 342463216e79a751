/*
 * Collects country subjects in one sketched style and closes with a wreath composed from a stock
 * of plants. Each row pairs a title and keywords with art that is already built when pack receives
 * it, so importing the module does all the drawing calls.
 */
import { sketch } from "../art.ts";
import { pack } from "../pack.ts";
import { wreath } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

/**
 * The last row differs from the rest: wreath takes a set of plants, not a subject key, so
 * stocks.autumn decides what grows in it. Titles and keys may differ too, as "Glasshouse in
 * spring" draws greenhouse, and renaming a title leaves the picture alone.
 */
export const cottagecore = pack("Cottagecore", "Cottagecore", [
  ["Thatched cottage", "village, home, countryside", sketch("cottage")],
  ["Hare with a posy", "rabbit, bunny, easter", sketch("hare")],
  ["Honey jar", "bee, kitchen, sweet", sketch("honey")],
  ["Strawberry jam", "kitchen, preserve, summer", sketch("jam")],
  ["Picnic basket", "summer, bread, wine", sketch("basket")],
  ["Watering can full of flowers", "garden, spring, blue", sketch("wateringCan")],
  ["Bumblebee", "garden, pollen, summer", sketch("bee")],
  ["Wild strawberries", "berries, garden, june", sketch("strawberries")],
  ["Toadstools in the grass", "mushroom, woodland, fairy", sketch("toadstools")],
  ["Hedgehog with a leaf", "autumn, woodland, small", sketch("hedgehog")],
  ["Glasshouse in spring", "greenhouse, plants, victorian", sketch("greenhouse")],
  ["House in a tree", "childhood, ladder, books", sketch("treehouse")],
  ["Apple", "orchard, harvest, red", sketch("apple")],
  ["Lavender with a bow", "scent, dried, purple", sketch("lavender")],
  ["Sunflower", "garden, august, yellow", sketch("sunflower")],
  ["Red barn", "hay, western, moon", sketch("barn")],
  ["Boot full of roses", "cowboy boots, ranch, bouquet", sketch("cowboyBoot")],
  ["Wheat and a field mouse", "harvest, farm, bread", sketch("wheat")],
  ["Cupcake with a cherry", "tea party, kitchen, small town", sketch("cupcake")],
  ["Edge of the meadow", "border, wildflowers, rabbit", sketch("meadowEdge")],
  ["Swallow with a twig", "bird, nest, spring", sketch("swallow")],
  ["Pumpkin", "harvest, october, halloween", sketch("pumpkin")],
  ["Snail with a chimney", "home, garden, tiny house", sketch("snail")],
  ["Row of toadstools", "border, mushrooms, bottom", sketch("mushroomBorder")],
  ["Hedgerow wreath", "circle, wild, title", wreath(stocks.autumn)],
]);
