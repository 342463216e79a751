import { sticker } from "../art.ts";
import { pack } from "../pack.ts";

export const paperStickers = pack("Stickers", "Paper stickers", [
  ["Dog with a book", "sticker, puppy, reader", sticker("dogWithBook")],
  ["Cat at the window", "sticker, moon, pet", sticker("catAtWindow")],
  ["Winking owl", "sticker, night owl, wise", sticker("owl")],
  ["Mouse with a key", "sticker, secret, tiny", sticker("mouseWithKey")],
  ["Snail at home", "sticker, slow, garden", sticker("snail")],
  ["Mixtape", "sticker, music, eighties", sticker("cassette")],
  ["Cherry jam", "sticker, kitchen, sweet", sticker("jam")],
  ["Winged roller skate", "sticker, retro, speed", sticker("rollerSkate")],
  ["Cup of something hot", "sticker, coffee, break", sticker("cup")],
  ["Two tickets", "sticker, cinema, date", sticker("ticket")],
  ["Stamp from the sea", "sticker, post, travel", sticker("postageStamp")],
  ["Bee with a heart", "sticker, honey, garden", sticker("bee")],
]);
