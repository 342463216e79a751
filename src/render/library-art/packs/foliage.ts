import { frond, water } from "../art.ts";
import { pack } from "../pack.ts";

export const foliage = pack("Foliage", "Leaves & greenery", [
  ["Silver eucalyptus", "wedding, greenery, blue", frond("eucalyptus", "blue")],
  ["Forest fern", "woodland, green", frond("fern", "deep")],
  ["Olive branch", "peace, italy, mediterranean", frond("olive", "olive")],
  ["Sage sprig", "greenery, soft green", frond("sprig", "sage")],
  ["Autumn willow", "fall, orange, october", frond("willow", "autumn", 5)],
  ["Dusk laurel", "purple, moody", frond("laurel", "dusk", 4)],
  ["Winter berries", "christmas, holly, red", frond("berries", "deep", 6)],
  ["Ripe wheat", "harvest, grain, lammas", frond("wheat", "straw", 4)],
  ["Rosemary", "herb, kitchen, remembrance", frond("rosemary", "blue", 3)],
  ["Unrolling fern", "spiral, fiddlehead, ladybird", water("fernFrond")],
  ["Ivy with berries", "climbing, ruin, gothic", water("ivy")],
  ["Monstera leaf", "tropical, jungle, plant", water("monstera")],
  ["Ginkgo twig", "yellow, japan, autumn", water("ginkgo")],
  ["Maple leaf", "canada, autumn, fall", water("mapleLeaf")],
]);
