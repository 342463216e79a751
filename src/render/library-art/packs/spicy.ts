import { flat } from "../art.ts";
import { pack } from "../pack.ts";

/** Everything hot is painted from one small box. */
const palette = ["#3a0d1e", "#8c1230", "#d81e3f", "#ff5a4e", "#ff9a76", "#ffd9c2", "#fff4ea", "#e0447c"];

export const spicy = pack("Spicy", "Spicy pack", [
  ["Red lips", "kiss, mouth, lipstick", flat("lips", { palette })],
  ["Burning heart", "fire, passion, desire", flat("flamingHeart", { palette })],
  ["Cocktail for one", "bar, night out, drink", flat("cocktail", { palette })],
  ["Cut fig", "fruit, desire, ripe", flat("fig", { palette })],
  ["First bite", "apple, temptation, eden", flat("apple", { palette })],
  ["Devil's heart", "demon, villain, wicked", flat("devilHeart", { palette })],
  ["Box of chocolates", "valentine, sweet, temptation", flat("chocolates", { palette })],
  ["Save a horse", "cowboy, ranch, western", flat("cowboyHat", { palette })],
  ["Off the ice", "hockey, sports, team", flat("hockeySticks", { palette })],
]);
