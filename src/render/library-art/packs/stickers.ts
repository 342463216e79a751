import { sticker } from "../art.ts";
import { pack } from "../pack.ts";

export const paperStickers = pack("Stickers", "Paper stickers", [
  ["Dog with a book", "sticker, puppy, reader", sticker("dogWithBook")],
  ["Cat at the window", "sticker, moon, pet", sticker("catAtWindow")],
  ["Winking owl", "sticker, night owl, wise", sticker("owl")],
  ["Mouse with a key", "sticker, secret, tiny", sticker("mouseWithKey")],
  ["Bear with a lantern", "sticker, forest, guide", sticker("bear")],
  ["Grinning pumpkin", "sticker, halloween, october", sticker("carvedPumpkin")],
  ["Suitcase with stickers", "sticker, travel, holiday", sticker("suitcase")],
  ["Birthday cake", "sticker, party, candles", sticker("birthdayCake")],
  ["Cup of something hot", "sticker, coffee, teacup", sticker("cup")],
  ["Game day", "sticker, football, college", sticker("football")],
  ["Bubbling cauldron", "sticker, witch, frog", sticker("cauldron")],
  ["Thundercloud", "sticker, lightning, bad day", sticker("stormCloud")],
]);
