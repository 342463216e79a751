/*
 * Lists subjects cut as stickers, each made by passing its name to sticker.
 */
import { sticker } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The word sticker is typed into each row's search words, so a new row needs it too. The rocket
 * also serves the sci-fi pack through silvered; a change to that subject shows in both.
 */
export const paperStickers = pack("Stickers", "Paper stickers", [
  ["Dog with a book", "sticker, puppy, reader", sticker("dogWithBook")],
  ["Cat at the window", "sticker, moon, pet", sticker("catAtWindow")],
  ["Winking owl", "sticker, night owl, wise", sticker("owl")],
  ["Wizard's hat", "sticker, wizard, school", sticker("wizardHat")],
  ["Bear with a lantern", "sticker, forest, guide", sticker("bear")],
  ["Whale with a paper boat", "sticker, sea, adventure", sticker("whale")],
  ["Suitcase with stickers", "sticker, travel, holiday", sticker("suitcase")],
  ["Cat in a rocket", "sticker, spaceship, launch", sticker("rocket")],
  ["Ice cream for three", "sticker, beach, treat", sticker("iceCream")],
  ["Campfire", "sticker, marshmallow, friends", sticker("campfire")],
  ["Bubbling cauldron", "sticker, witch, frog", sticker("cauldron")],
  ["Snowman with a book", "sticker, reader, december", sticker("snowman")],
]);
