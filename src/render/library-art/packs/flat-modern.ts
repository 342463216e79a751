/*
 * Presents scenes and figures in the flat style, one call to flat for each row. The art is built
 * during import, and pack receives it together with the title and keywords.
 */
import { flat } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * Several keys appear in other packs too: christmasTree is also sketched for the cosy pack, and
 * readingMermaid is printed for a collage. Take care with similar names: "Window seat at dusk"
 * draws planeWindow, while windowSeat is the subject of a cosy drawing.
 */
export const flatModern = pack("Flat modern", "Flat modern", [
  ["Skyline at dusk", "city, new york, romcom", flat("skyline")],
  ["Snow globe", "christmas, holiday romance, village", flat("snowGlobe")],
  ["Christmas tree", "presents, black cat, december", flat("christmasTree")],
  ["Houses on the canal", "amsterdam, holland, boat", flat("canalHouses")],
  ["Harbour", "sailing, coast, holiday", flat("harbour")],
  ["The circus is in town", "night, tent, stars", flat("circusTent")],
  ["Flamingo in the palms", "palm tree, pink, holiday", flat("flamingo")],
  ["Window seat at dusk", "holiday, clouds, airplane wing", flat("planeWindow")],
  ["Two on a bench", "couple, evening, moon", flat("bench")],
  ["Desk from above", "writer, cat, work", flat("deskFromAbove")],
  ["Girl with the moon", "balloon, dream, cat", flat("moonBalloon")],
  ["Mermaid with a novel", "sea, reading, holiday", flat("readingMermaid")],
  ["Road through the desert", "road trip, cactus, west", flat("desertRoad")],
  ["Cabin on the lake", "small town romance, holiday, forest", flat("lakeCabin")],
  ["One story for two", "children, friends, reading", flat("sharedStory")],
  ["Hockey player", "hockey romance, winter, college", flat("hockeyPlayer")],
  ["Ferris wheel", "fair, summer, date", flat("ferrisWheel")],
  ["Audiobook", "listen, story, voice", flat("audiobook")],
  ["Mountains in a book", "river, adventure, reading", flat("landscapeBook")],
]);
