import { chance, moonLight, sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { foil, stamped } from "../art.ts";
import { pack } from "../pack.ts";

const white = "#ffffff";

export const celestialFoil = pack("Celestial foil", "Celestial foil", [
  ["Sun and moon in one", "day and night, tarot", foil("sunMoon")],
  ["Sleeping crescent", "night, gold", foil("crescentMoon")],
  ["Old sun", "tarot, day, gold", foil("sunFace")],
  ["Falling comet", "star, wish, gold", foil("comet")],
  ["The lovers", "tarot card, fate, gold", foil("tarotCard")],
  ["Astrolabe", "navigation, science, gold", foil("astrolabe")],
  ["Wand and stars", "magic, wizard, gold", foil("wand")],
  ["Hands holding the moon", "witch, ritual, gold", foil("moonHands")],
  ["All-seeing eye", "mystic, tarot, gold", foil("mysticEye")],
  ["Crystals", "witch, gem, gold", foil("crystals")],
  ["Ringed planet", "saturn, space, gold", foil("ringedPlanet")],
  ["Fortune-teller's hand", "palm, tarot, gold", foil("fortuneHand")],
  ["Sunburst frame", "circle, rays, gold", foil("sunburst")],
  ["Compass of stars", "north, travel, gold", foil("compassRose")],
  [
    "Ring of moons",
    "phases, circle, title",
    stamped("moon, frame, celestial", (pen) => {
      for (const place of upTo(12)) {
        const angle = (place * Math.PI) / 6 - Math.PI / 2;
        const [x, y] = [Math.cos(angle) * 154, Math.sin(angle) * 154];
        pen.disc(x, y, 25, white);
        pen.disc(x, y, 22, "#000000");
        pen.fill(moonLight(x, y, 22, (place + 0.5) / 12), white);
        pen.fill(star(Math.cos(angle + 0.262) * 154, Math.sin(angle + 0.262) * 154, 7, 2.6, 4), white);
      }
      pen.line("M0 -112A112 112 0 1 1 -.1 -112Z", white, 2);
    }),
  ],
  [
    "The hunter",
    "constellation, orion, zodiac",
    stamped("stars, constellation, celestial", (pen) => {
      const spots = [
        [-86, -150],
        [70, -136],
        [-30, -14],
        [2, -22],
        [34, -30],
        [-74, 128],
        [96, 116],
        [-6, 62],
        [146, -176],
        [-150, -86],
      ] as const;
      const way = (...places: readonly number[]): string =>
        `M${places.map((place) => spots[place]!.join(" ")).join("L")}`;
      pen.line(
        way(0, 1, 4, 3, 2, 0) + way(2, 5) + way(4, 6) + way(5, 6) + way(3, 7) + way(1, 8) + way(0, 9),
        white,
        2.4,
      );
      for (const [place, [x, y]] of spots.entries()) {
        pen.disc(x, y, 20, "#000000");
        pen.fill(sparkle(x, y, place < 2 || place > 4 ? 25 : 17), white);
      }
      const random = chance(11);
      for (const _ of upTo(34))
        pen.disc((random() - 0.5) * 370, (random() - 0.5) * 370, 1.2 + random() * 2, white);
    }),
  ],
  [
    "Corner of stars",
    "border, night, page",
    stamped("stars, corner, celestial", (pen) => {
      const random = chance(6);
      for (const place of upTo(44)) {
        const [a, b] = [random() ** 1.7, random() ** 1.7];
        const size = (1 - (a + b) / 2) * (place % 4 ? 10 : 24) + 2.5;
        const [x, y] = [-180 + a * 360, -180 + b * 360];
        pen.fill(place % 4 ? star(x, y, size, size * 0.4) : sparkle(x, y, size), white);
      }
    }),
  ],
  [
    "Line of moons",
    "divider, phases, chapter",
    stamped("moon, divider, celestial", (pen) => {
      for (const place of upTo(7)) {
        const x = [-150, -112, -64, 0, 64, 112, 150][place]!;
        const size = [12, 17, 23, 31, 23, 17, 12][place]!;
        pen.disc(x, 0, size + 2.6, white);
        pen.disc(x, 0, size, "#000000");
        pen.fill(moonLight(x, 0, size, (place + 1) / 8), white);
      }
      pen.fill(sparkle(-186, 0, 13) + sparkle(186, 0, 13), white);
    }),
  ],
  [
    "Shooting stars",
    "wish, night, trail",
    stamped("stars, falling, celestial", (sheet) => {
      const pen = sheet.at(-8, 8, 0.93);
      for (const [x, y, size] of [
        [-60, 120, 40],
        [50, 20, 54],
        [124, 150, 26],
        [-132, -10, 24],
      ] as const) {
        for (const [aside, long] of [
          [-0.42, 2.6],
          [0, 3.5],
          [0.42, 2.4],
        ] as const) {
          const [fromX, fromY] = [x + size * (0.5 + aside), y - size * (0.5 - aside)];
          pen.fill(
            `M${fromX - 2.6} ${fromY - 2.6}L${fromX + size * long * 0.72} ${fromY - size * long * 0.72}L${fromX + 2.6} ${fromY + 2.6}Z`,
            white,
          );
        }
        pen.disc(x, y, size * 0.5, "#000000");
        pen.fill(star(x, y, size, size * 0.44, 5, -76), white);
      }
    }),
  ],
]);
