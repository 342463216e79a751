/*
 * Lists five space pictures, each made by passing a subject's name to silvered; the rows add a
 * title and search words.
 */
import { silvered } from "../art.ts";
import { pack } from "../pack.ts";

export const sciFi = pack("Sci-fi", "Sci-fi pack", [
  ["Cat in a rocket", "spaceship, launch, future", silvered("rocket")],
  ["Astronaut's helmet", "space, nasa, moon", silvered("astronautHelmet")],
  ["Cat on Saturn", "planet, galaxy, space", silvered("ringedPlanet")],
  ["Robot with a sunflower", "android, ai, future", silvered("robot")],
  ["First steps", "alien world, space, sci-fi", silvered("farPlanet")],
]);
