import { ink } from "../art.ts";
import { pack } from "../pack.ts";

export const inkDoodles = pack("Ink doodles", "Ink doodles", [
  ["Quill and birds", "writing, author", ink("quill")],
  ["Feather that signs", "writing, pen, light", ink("feather")],
  ["Bicycle with flowers", "summer, ride, basket", ink("bicycle")],
  ["Hot-air balloon", "travel, adventure, sky", ink("balloon")],
  ["Anchor and rose", "sailor, tattoo, sea", ink("roseAnchor")],
  ["Dandelion clock", "wish, wind, seeds", ink("dandelionClock")],
  ["Whale with a boat", "sea, ocean, big", ink("whale")],
  ["Horse", "pony, farm, ride", ink("horse")],
  ["Letter as a plane", "paper plane, message, school", ink("paperPlane")],
  ["Wave and a boat", "storm, surf, courage", ink("wave")],
  ["Butterfly", "monarch, wings, summer", ink("monarch")],
  ["Moon beetle", "insect, bug, magic", ink("beetle")],
  ["Lighthouse", "sea, coast, storm", ink("lighthouse")],
  ["Cowboy hat", "western, ranch, lasso", ink("cowboyHat")],
  ["Hourglass", "time, deadline, sand", ink("hourglass")],
  ["Witch on the moon", "halloween, broom, cat", ink("witchFlight")],
  ["Bat with a letter", "vampire, halloween, wings", ink("bat")],
  ["Dagger and rose", "betrayal, tattoo, blood", ink("dagger")],
  ["Coffin and roses", "vampire, tattoo, funeral", ink("coffin")],
  ["Ghost with a candle", "haunted house, gothic", ink("candleGhost")],
  ["Magic wand", "wizard, fairy, spell", ink("wand")],
  ["Tree house", "childhood, adventure, books", ink("treehouse")],
  ["Treasure map", "pirate, island, x marks", ink("treasureMap")],
  ["Smiling sun", "day, happy, weather", ink("sunFace")],
]);
