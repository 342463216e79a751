/*
 * Builds the paper cut pack by pairing titles and words with drawings that `cut` makes from a
 * name.
 */
import { cut } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * No row passes options, so the look rests entirely on `cut` and the named drawing. Titles are
 * free text and may differ between packs for the same name: `castleCliff` is "Castle on the cliff"
 * here and "Castle on a cliff" among the ink doodles.
 */
export const paperCut = pack("Paper cut", "Paper cut", [
  ["Ship on the clouds", "flying, adventure, pirate", cut("cloudShip")],
  ["Path into the forest", "fairy tale, lantern, woods", cut("forestPath")],
  ["Stag", "deer, antlers, winter", cut("stag")],
  ["Carousel horse", "circus, carnival, ride", cut("carouselHorse")],
  ["Mermaid on a rock", "ocean, reading, moon", cut("readingMermaid")],
  ["Door in the oak", "elves, fairy tale, hidden", cut("elvenDoor")],
  ["Floating island", "fantasy, sky, waterfall", cut("floatingIsland")],
  ["Chapel window", "light, flowers, wedding", cut("chapelWindow")],
  ["Castle on the cliff", "kingdom, fairy tale, sea", cut("castleCliff")],
  ["Monarch butterfly", "wings, summer, orange", cut("monarch")],
  ["Two koi", "fish, japan, balance", cut("koi")],
  ["Howling wolf", "werewolf, moon, mountain", cut("wolf")],
  ["Lighthouse at night", "sea, beam, coast", cut("lighthouse")],
  ["Greek temple", "myth, island, holiday", cut("greekTemple")],
  ["Little red tent", "campfire, camping, woods", cut("starCamp")],
  ["Blooming corner", "border, flowers, vine", cut("bloomCorner")],
  ["Lion with a crown", "king, jungle, courage", cut("lion")],
]);
