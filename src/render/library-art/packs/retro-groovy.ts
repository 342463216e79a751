/*
 * Draws seventies motifs with one set of eight colours and gathers them in a pack. Named subjects
 * pass through groovy, which outlines them in the palette, and before lays such a subject over a
 * backdrop. Motifs without a subject are drawn in place: own gives them the outlined look, while
 * the wave uses shape. The striped motifs rely on painting order, since each colour covers the
 * middle of the one before it.
 */
import { upTo } from "../../../design/templates/forms.ts";
import { type Art, drawn, laid, outlined, shape } from "../art.ts";
import { pack } from "../pack.ts";
import { paintOutlined } from "../pens/paper.ts";
import type { SubjectName } from "../subjects/index.ts";
import { rainbow, rays, rings } from "../surfaces/backdrops.ts";

/** The colours of a kitchen in 1972 */
const palette = ["#f9e8c4", "#f2b632", "#e8743c", "#a8432f", "#3b2440", "#3f8a83", "#f0a8a0", "#7fae8a"];
/**
 * before calls this twice for one picture, once for the layer and once for its words.
 */
const groovy = (name: SubjectName): Art => outlined(name, { palette });
/**
 * The backdrop fills the whole 400 square and the subject sits 4 units below its middle. Words are
 * taken from the subject alone, so a backdrop adds nothing to the search.
 */
const before = (backdrop: Art, name: SubjectName, size = 286): Art =>
  laid(
    [400, 400],
    [
      [backdrop, 200, 200, 400],
      [groovy(name), 200, 204, size],
    ],
    { words: groovy(name).words },
  );
/**
 * The type of draw is read from the third parameter of drawn, so the two cannot drift apart.
 */
const own = (words: string, draw: Parameters<typeof drawn>[2]): Art =>
  drawn((marks, scale) => paintOutlined(marks, scale), words, draw);

/**
 * Colours written out in these rows repeat entries of palette. They do not follow when the palette
 * changes and have to be edited by hand.
 */
export const retroGroovy = pack("Retro groovy", "Retro groovy", [
  ["Camper van", "seventies, road trip, surf", groovy("camper")],
  ["Record player", "seventies, vinyl, music", groovy("recordPlayer")],
  ["Lava lamp", "seventies, psychedelic, light", groovy("lavaLamp")],
  ["Disco ball", "seventies, party, dance", groovy("discoBall")],
  ["Roller skate", "seventies, disco, wings", groovy("rollerSkate")],
  ["Cassette", "eighties, mixtape, music", groovy("cassette")],
  ["Holiday sunglasses", "seventies, palm tree, summer", groovy("sunglasses")],
  ["Cocktail", "bar, summer, drink", groovy("cocktail")],
  [
    "Toadstools on a sunrise",
    "seventies, psychedelic, trip",
    before(rays("#f9e8c4", "#f2b632"), "toadstools", 270),
  ],
  [
    "Moth on rings",
    "seventies, wings, orange",
    before(rings("#f9e8c4", "#f2b632", "#e8743c", "#a8432f"), "emperorMoth", 330),
  ],
  ["Race car", "seventies, grand prix, speed", groovy("raceCar")],
  [
    "Groovy wave",
    "border, stripes, seventies",
    shape("stripes, retro, wave", (pen) => {
      // All five strokes share this path. Their widths are 92, 73.6, 55.2, 36.8 and 18.4, so each
      // outer colour shows as a band of 9.2 on either side and the last as a full 18.4.
      const way = "M-260 112C-130 112 -140 -84 -24 -84C84 -84 56 92 158 92C212 92 226 56 290 56";
      // One road of stripes: each colour lies on the broader one before it.
      for (const [place, colour] of ["#3b2440", "#a8432f", "#e8743c", "#f2b632", "#f9e8c4"].entries())
        pen.line(way, colour, 92 - place * 18.4);
    }),
  ],
  [
    "Sun with rainbow",
    "seventies, happy, weather",
    before(rainbow("#3b2440", "#a8432f", "#e8743c", "#f2b632"), "sunFace", 190),
  ],
  [
    "Flower power",
    "daisy, seventies, hippie",
    own("flower, retro, happy", (pen) => {
      // Eight petals at steps of 45 degrees close the circle; another count needs another angle.
      for (const place of upTo(8))
        pen.at(0, 0, 1, place * 45).fill("M-22 -40C-66 -110 -48 -182 0 -182S66 -110 22 -40Z", "#f9e8c4");
      // Painted after the petals, whose inner ends lie about 40 from the centre: a radius of 62
      // hides them.
      pen.disc(0, 0, 62, "#f2b632");
      pen.disc(-20, -10, 7, "#3b2440");
      pen.disc(20, -10, 7, "#3b2440");
      pen.line("M-24 14C-12 32 12 32 24 14", "#3b2440", 6);
    }),
  ],
  ["Motorcycle", "seventies, freedom, heart", groovy("motorcycle")],
  ["Baseball", "bat, college, game", groovy("baseball")],
  [
    "Heart in stripes",
    "love, seventies, romance",
    own("heart, retro, love", (pen) => {
      // The scale falls by 0.19 a step, from 1 through 0.81, 0.62 and 0.43 to 0.24. The largest
      // heart must come first, or it would cover the others; a sixth colour would shrink to 0.05.
      for (const [place, colour] of ["#3b2440", "#a8432f", "#e8743c", "#f2b632", "#f9e8c4"].entries())
        pen
          .at(0, 8, 1 - place * 0.19)
          .fill(
            "M0 168C-190 40 -190 -110 -86 -140C-34 -152 -6 -120 0 -84C6 -120 34 -152 86 -140C190 -110 190 40 0 168Z",
            colour,
          );
    }),
  ],
  ["Microphone with a rose", "seventies, concert, band", groovy("microphone")],
  ["Guitar", "seventies, music, rock star", groovy("guitar")],
  ["Robot with a flower", "android, future, kind", groovy("robot")],
]);
