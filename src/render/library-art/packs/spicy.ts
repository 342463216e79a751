/*
 * Paints named subjects in flat colours from one small palette and lists them as a pack. Most rows
 * hand over that palette; the suit brings a complete set of named colours instead, and the heels
 * add a few to the palette.
 */
import { flat } from "../art.ts";
import { pack } from "../pack.ts";

/** Everything hot is painted from one small box. */
const palette = ["#3a0d1e", "#8c1230", "#d81e3f", "#ff5a4e", "#ff9a76", "#ffd9c2", "#fff4ea", "#e0447c"];

/** His suit is darker than the tie, whose red the small box would give both. */
const midnight = {
  cloth: "#3a0d1e",
  fold: "#5f1730",
  dark: "#22060f",
  shirt: "#fff4ea",
  shade: "#ffd9c2",
  tie: "#d81e3f",
  knot: "#8c1230",
  gold: "#ff9a76",
  red: "#ff5a4e",
  pale: "#ffd9c2",
  leaf: "#8c1230",
};

/**
 * The suit is given no palette, because two of its shades, fold and dark, do not occur there. The
 * colours named for the heels do all come from it.
 */
export const spicy = pack("Spicy", "Spicy pack", [
  ["Red lips", "kiss, mouth, lipstick", flat("lips", { palette })],
  ["Burning heart", "fire, passion, desire", flat("flamingHeart", { palette })],
  ["Unlaced", "desire, lingerie, undressed", flat("corset", { palette })],
  ["Cut fig", "fruit, desire, ripe", flat("fig", { palette })],
  [
    "High heels",
    "heel, shoes, night out",
    flat("stiletto", {
      palette,
      colours: { shoe: "#d81e3f", light: "#ffd9c2", sole: "#3a0d1e", red: "#e0447c" },
    }),
  ],
  ["Devil's heart", "demon, villain, wicked", flat("devilHeart", { palette })],
  ["Mister Wrong", "ceo, office romance, rose", flat("suitWithRose", { colours: midnight })],
  ["Save a horse", "cowboy, ranch, western", flat("cowboyHat", { palette })],
  ["Number seventeen", "hockey romance, player, college", flat("hockeyPlayer", { palette })],
]);
