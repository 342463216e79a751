/*
 * Gathers the humorous drawings, each a title, keywords and a subject drawn by outlined as the
 * module loads.
 */
import { outlined } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The number of keywords is free: the cake has two, the others three. Subject keys are shared with
 * other packs, so octopus also appears among the collages in another style.
 */
export const comedy = pack("Comedy", "Comedy pack", [
  ["Extinct but well read", "kids, reading, funny", outlined("dinosaur")],
  ["Haunted by tea", "teacup, halloween, polite", outlined("teaGhost")],
  ["Not yet a prince", "frog, fairy tale, romcom", outlined("frogWithCrown")],
  ["Cow abduction", "ufo, alien, farm", outlined("saucer")],
  ["Octopus with a quill", "multitasking, author, sea", outlined("octopus")],
  ["Cake with a falling strawberry", "birthday, baking", outlined("cake")],
  ["Dog on a scooter", "romcom, italy, ride", outlined("scooter")],
  ["She said no", "runaway bride, dress, escape", outlined("runawayLady")],
  ["Mouse in a heel", "cinderella, shoes, romcom", outlined("heels")],
  ["Own goal", "football, soccer, romcom", outlined("soccerBall")],
  ["Fumble", "football, romcom, college", outlined("football")],
  ["Surprise", "baby, pregnancy, romcom", outlined("pram")],
]);
