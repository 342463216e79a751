import { ink } from "../art.ts";
import { pack } from "../pack.ts";

export const inkDoodles = pack("Ink doodles", "Ink doodles", [
  ["Quill and birds", "writing, author", ink("quill")],
  ["Feather that signs", "writing, pen, light", ink("feather")],
  ["Bicycle with flowers", "summer, ride, basket", ink("bicycle")],
  ["Hot-air balloon", "travel, adventure, sky", ink("balloon")],
  ["Two acorns", "autumn, oak, small", ink("acorns")],
  ["Dandelion clock", "wish, wind, seeds", ink("dandelionClock")],
  ["Whale with a boat", "sea, ocean, big", ink("whale")],
  ["Horse", "pony, farm, ride", ink("horse")],
  ["Letter as a plane", "paper plane, message, school", ink("paperPlane")],
  ["Old camera", "photo, travel, flowers", ink("camera")],
  ["Anemone", "flower, spring, simple", ink("anemone")],
  ["Moon beetle", "insect, bug, magic", ink("beetle")],
  ["Lighthouse", "sea, coast, storm", ink("lighthouse")],
  ["Pine cone", "winter, forest, christmas", ink("pineCone")],
  ["Hourglass", "time, deadline, sand", ink("hourglass")],
  ["Witch on the moon", "halloween, broom, cat", ink("witchFlight")],
  ["Swallow", "bird, summer, freedom", ink("swallow")],
  ["Star key", "secret, magic, lock", ink("starKey")],
  ["Umbrella", "rain, autumn, weather", ink("umbrella")],
  ["Moon with stars on strings", "night, bedtime, sleep", ink("crescentMoon")],
  ["Thistle", "scotland, highland, flower", ink("thistle")],
  ["Tree house", "childhood, adventure, books", ink("treehouse")],
  ["Dragonfly", "pond, insect, wings", ink("dragonfly")],
  ["Smiling sun", "day, happy, weather", ink("sunFace")],
]);
