import { cut } from "../art.ts";
import { pack } from "../pack.ts";

export const paperCut = pack("Paper cut", "Paper cut", [
  ["Ship on the clouds", "flying, adventure, pirate", cut("cloudShip")],
  ["Path into the forest", "fairy tale, lantern, woods", cut("forestPath")],
  ["Stag", "antlers, winter, robin", cut("stag")],
  ["Heron in the reeds", "river, bird, calm", cut("heron")],
  ["Seahorse", "ocean, coral, summer", cut("seahorse")],
  ["Door in the oak", "elves, fairy tale, hidden", cut("elvenDoor")],
  ["Floating island", "fantasy, sky, waterfall", cut("floatingIsland")],
  ["Pop-up ship", "book, sea, adventure", cut("popUpBook")],
  ["Blue whale", "ocean, children, big", cut("whale")],
  ["Dragonfly", "wings, pond, summer", cut("dragonfly")],
  ["Two koi", "fish, japan, balance", cut("koi")],
  ["Howling wolf", "night, moon, mountain", cut("wolf")],
  ["Lighthouse at night", "sea, beam, coast", cut("lighthouse")],
  ["Sea plants", "abstract, matisse, algae", cut("cutAlgae")],
  ["Little red tent", "camping, stars, woods", cut("starCamp")],
  ["Blooming corner", "border, flowers, vine", cut("bloomCorner")],
  ["Edge of toadstools", "border, mushrooms, bottom", cut("mushroomBorder")],
]);
