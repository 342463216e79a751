import { sticker } from "../art.ts";
import { pack } from "../pack.ts";

export const paperStickers = pack("Stickers", "Paper stickers", [
  ["Dog with a book", "sticker, puppy, reader", sticker("dogWithBook")],
  ["Cat at the window", "sticker, moon, pet", sticker("catAtWindow")],
  ["Winking owl", "sticker, night owl, wise", sticker("owl")],
  ["Mouse with a key", "sticker, secret, tiny", sticker("mouseWithKey")],
  ["Bear with a lantern", "sticker, forest, guide", sticker("bear")],
  ["Crab on the beach", "sticker, summer, sand", sticker("crab")],
  ["Suitcase with stickers", "sticker, travel, holiday", sticker("suitcase")],
  ["Cat in a rocket", "sticker, space, launch", sticker("rocket")],
  ["Dinosaur with a book", "sticker, reader, kids", sticker("dinosaur")],
  ["Campfire", "sticker, marshmallow, friends", sticker("campfire")],
  ["Bubbling cauldron", "sticker, witch, frog", sticker("cauldron")],
  ["Thundercloud", "sticker, lightning, bad day", sticker("stormCloud")],
]);
