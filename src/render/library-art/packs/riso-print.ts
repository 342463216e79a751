/*
 * Prints named subjects in two inks each and lists them as a pack. A row picks one of five shared
 * ink pairs and hands it to print with the subject's name; three rows also replace some of the
 * subject's own colours.
 */
import { print } from "../art.ts";
import { pack } from "../pack.ts";
import type { Inks } from "../pens/print.ts";

/**
 * In each of these pairs the bright ink stands first and the dark one second. Keep that order in a
 * new pair, since the position is all that tells them apart.
 */
const coral: Inks = ["#ff6f61", "#24315e"];
const sunny: Inks = ["#f2b632", "#2b5a8c"];
const mint: Inks = ["#ff8fb0", "#1f6f6a"];
const violet: Inks = ["#ff7a4c", "#5b3a9c"];
const forest: Inks = ["#f29a3c", "#1f4f3c"];

/**
 * A pair is shared by several rows, so changing coral recolours the fox, the poppy and others at
 * once. To alter one picture, pass colours in its row, as the two aces do for red alone.
 */
export const risoPrint = pack("Riso print", "Riso print", [
  ["Fox", "forest, clever, orange", print("foxFace", coral)],
  ["Hare with a flower", "bunny, rabbit, easter", print("hare", mint)],
  ["Poppy", "summer, field, red", print("poppy", coral)],
  [
    "Broken heart",
    "breakup, romcom, valentine",
    print("mendedHeart", coral, { colours: { red: "#e0604c", light: "#f8d2bc" } }),
  ],
  ["Rooftops", "paris, cat, skyline", print("cityRoofs", violet)],
  ["Cabin in the woods", "thriller, lake, retreat", print("lakeCabin", sunny)],
  ["Basketball", "hoop, college, game", print("basketball", coral)],
  ["Abduction", "ufo, alien, cow", print("saucer", violet)],
  [
    "Boxing gloves",
    "fighter, gym, mma",
    print("boxingGloves", coral, { colours: { red: "#e0604c", light: "#f6c9b0" } }),
  ],
  ["Big top", "circus, carnival, night", print("circusTent", violet)],
  ["Game day", "football, college, quarterback", print("football", forest)],
  ["High wave", "surf, danger, boat", print("wave", coral)],
  ["Ship out of a book", "adventure, pop-up, sea", print("popUpBook", coral)],
  ["Two aces", "las vegas, luck, mafia", print("aces", coral, { colours: { red: "#d8503f" } })],
  ["Unicorn", "dream, fairy tale, horse", print("unicorn", coral)],
  ["Bicycle", "summer, ride, basket", print("bicycle", mint)],
  ["Tiger in the leaves", "jungle, wild, roar", print("tiger", forest)],
  ["Three pumpkins", "autumn, thanksgiving, market", print("pumpkins", forest)],
  ["Dagger and rose", "knife, tattoo, betrayal", print("dagger", coral)],
]);
