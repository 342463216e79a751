import { sticker } from "../art.ts";
import { pack } from "../pack.ts";

export const paperStickers = pack("Stickers", "Paper stickers", [
  ["Dog with a book", "sticker, puppy, reader", sticker("dogWithBook")],
  ["Cat at the window", "sticker, moon, pet", sticker("catAtWindow")],
  ["Winking owl", "sticker, night owl, wise", sticker("owl")],
  ["Mouse with a key", "sticker, secret, tiny", sticker("mouseWithKey")],
  ["Bear with a lantern", "sticker, forest, guide", sticker("bear")],
  ["Mixtape", "sticker, music, eighties", sticker("cassette")],
  ["Suitcase with stickers", "sticker, travel, holiday", sticker("suitcase")],
  ["Cowboy hat", "sticker, ranch, western", sticker("cowboyHat")],
  ["Cup of something hot", "sticker, coffee, teacup", sticker("cup")],
  ["Game day", "sticker, football, college", sticker("football")],
  ["Butterfly", "sticker, monarch, garden", sticker("monarch")],
  ["Cat in a rocket", "sticker, space, launch", sticker("rocket")],
]);
