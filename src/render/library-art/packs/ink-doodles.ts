/*
 * Builds the ink doodle pack by pairing titles and words with drawings that `ink` makes from a
 * name.
 */
import { ink } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The title and the drawing name are independent: "Snake and apple" draws `temptation`, and
 * "Broken heart" draws `mendedHeart`. To trace a picture, follow the string given to `ink`, not
 * the title. Some names also occur in other packs with another medium, such as `bat` and
 * `skeletonHand` under `print` or `lighthouse` and `castleCliff` under `cut`, so look for those
 * uses before renaming one.
 */
export const inkDoodles = pack("Ink doodles", "Ink doodles", [
  ["Quill and birds", "writing, author", ink("quill")],
  ["Revolver on a cushion", "mafia, weapon, western", ink("revolver")],
  ["Bicycle with flowers", "summer, ride, basket", ink("bicycle")],
  ["Castle on a cliff", "fairy tale, kingdom, sea", ink("castleCliff")],
  ["Anchor and rose", "sailor, pirate, tattoo", ink("roseAnchor")],
  ["Dandelion clock", "wish, wind, seeds", ink("dandelionClock")],
  ["Whale with a boat", "sea, ocean, big", ink("whale")],
  ["Horse", "pony, farm, ride", ink("horse")],
  ["Ice skates", "hockey, skating, winter", ink("iceSkates")],
  ["Crystal ball", "fortune teller, castle, future", ink("crystalBall")],
  ["Snake and apple", "tattoo, eden, forbidden", ink("temptation")],
  ["Broken heart", "breakup, tattoo, scar", ink("mendedHeart")],
  ["Lighthouse", "sea, coast, storm", ink("lighthouse")],
  ["Cowboy hat", "western, ranch, lasso", ink("cowboyHat")],
  ["Robot with a flower", "android, future, kind", ink("robot")],
  ["Witch on the moon", "halloween, broom, cat", ink("witchFlight")],
  ["Bat with a letter", "vampire, halloween, wings", ink("bat")],
  ["Dagger and rose", "betrayal, tattoo, blood", ink("dagger")],
  ["Coffin and roses", "vampire, cross, funeral", ink("coffin")],
  ["Ghost with a candle", "haunted house, gothic", ink("candleGhost")],
  ["Spider on a thread", "web, poison, moon", ink("spider")],
  ["Rose in a skeleton hand", "tattoo, halloween, grave", ink("skeletonHand")],
  ["Treasure map", "pirate, island, x marks", ink("treasureMap")],
  ["Medusa", "greek, tattoo, retelling", ink("medusa")],
]);
