/*
 * Lists homely scenes for one pack, passing each subject through sketch while the module loads.
 */
import { sketch } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The title need not resemble the key: "Snowed in" draws snowHut. Only the key chooses the
 * picture.
 */
export const cosy = pack("Cosy", "Cosy pack", [
  ["Kitten among the wool", "cat, basket, craft", sketch("yarnBasket")],
  ["The good armchair", "fox, home, reading nook", sketch("armchair")],
  ["Robin's teapot", "tea time, kitchen, warm", sketch("teapot")],
  ["Snowed in", "cabin, winter, christmas", sketch("snowHut")],
  ["Rain on the window seat", "dog, autumn, reading nook", sketch("windowSeat")],
  ["Presents under the tree", "black cat, december, santa", sketch("christmasTree")],
  ["Knitting a story", "grandmother, wool, fireside", sketch("storyKnitter")],
]);
