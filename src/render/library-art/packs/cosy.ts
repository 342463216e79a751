import { sketch } from "../art.ts";
import { pack } from "../pack.ts";

export const cosy = pack("Cosy", "Cosy pack", [
  ["Cat asleep, mouse awake", "nap, warm, friends", sketch("sleepingCat")],
  ["The good armchair", "fox, home, reading nook", sketch("armchair")],
  ["Robin's teapot", "tea time, kitchen, warm", sketch("teapot")],
  ["Snowed in", "cabin, winter, christmas", sketch("snowHut")],
  ["Rain on the window seat", "dog, autumn, reading nook", sketch("windowSeat")],
  ["Bread with a heart", "bakery, bread, baking", sketch("loaf")],
  ["Knitting a story", "grandmother, wool, fireside", sketch("storyKnitter")],
]);
