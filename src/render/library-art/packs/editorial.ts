import { upTo } from "../../../design/templates/forms.ts";
import { shape, spot } from "../art.ts";
import { pack } from "../pack.ts";

const red = "#ff5a3c";
const blue = "#2f6df0";
const yellow = "#f7c52b";
const green = "#1fa97a";
const pink = "#ff8fb8";

export const editorial = pack("Editorial", "Editorial", [
  ["Typewriter in red", "writer, magazine, essay", spot("typewriter", red)],
  ["Swan in blue", "bird, magazine, calm", spot("swan", blue)],
  ["Telephone in pink", "call, magazine, retro", spot("telephone", pink)],
  ["Camera in yellow", "photo, magazine, press", spot("camera", yellow)],
  ["Mask in red", "theatre, magazine, carnival", spot("mask", red)],
  ["Sunglasses in red", "summer, magazine, cool", spot("sunglasses", red)],
  ["Glasses in blue", "reading, magazine, review", spot("glassesOnPage", blue)],
  ["Cupcake in pink", "baking, magazine, food", spot("cupcake", pink)],
  ["Fountain pen in red", "writing, magazine, signature", spot("fountainPen", red)],
  ["Letter box in red", "post, magazine, london", spot("letterbox", red)],
  ["Umbrella in pink", "rain, magazine, weather", spot("umbrella", pink)],
  ["Tulip in green", "flower, magazine, spring", spot("tulip", green)],
  ["Guitar in yellow", "music, magazine, tour", spot("guitar", yellow)],
  ["Ball gown in blue", "dress, magazine, fashion", spot("ballGown", blue)],
  ["Café in green", "coffee, magazine, paris", spot("streetCafe", green)],
  ["Hourglass in yellow", "time, magazine, deadline", spot("hourglass", yellow)],
  ["Champagne in yellow", "launch, magazine, party", spot("champagne", yellow)],
  ["Mirror in pink", "beauty, magazine, self", spot("handMirror", pink)],
  ["Birthday cake in pink", "party, magazine, baking", spot("birthdayCake", pink)],
  ["Seashell in blue", "beach, magazine, summer", spot("seashell", blue)],
  [
    "Large quotation mark",
    "quote, pull quote, speech",
    shape(
      "quotation mark, editorial, magazine",
      (pen) => {
        for (const x of [-92, 92])
          pen
            .at(x, 0)
            .fill(
              "M62 -132C-30 -112 -78 -50 -78 34C-78 96 -40 132 6 132S78 98 78 56S44 -16 2 -16C-6 -16 -14 -14 -20 -12C-14 -54 16 -84 70 -104Z",
              red,
            );
      },
      0,
    ),
  ],
  [
    "Issue star",
    "badge, price, new",
    shape(
      "burst, editorial, magazine",
      (pen) => {
        const spots = upTo(40).map((place) => {
          const angle = (place * Math.PI) / 20;
          const far = place % 2 ? 160 : 188;
          return `${(Math.cos(angle) * far).toFixed(1)} ${(Math.sin(angle) * far).toFixed(1)}`;
        });
        pen.fill(`M${spots.join("L")}Z`, yellow);
      },
      0,
    ),
  ],
  [
    "Three plain shapes",
    "circle, bauhaus, abstract",
    shape(
      "shapes, editorial, magazine",
      (pen) => {
        pen.fill("M-186 186V-20A103 103 0 0 1 20 -20V186Z", blue);
        pen.disc(88, -88, 98, red);
        pen.fill("M36 186L186 186L186 36Z", yellow);
      },
      0,
    ),
  ],
  [
    "Half circles",
    "bauhaus, abstract, pattern",
    shape(
      "shapes, editorial, magazine",
      (pen) => {
        const colours = [red, blue, yellow, green, pink, red, yellow, blue, green];
        for (const [place, colour] of colours.entries())
          pen
            .at(
              -122 + (place % 3) * 122,
              -122 + Math.floor(place / 3) * 122,
              1,
              [0, 90, 180, 270, 90, 0, 180, 270, 0][place],
            )
            .fill("M-58 29A58 58 0 0 1 58 29Z", colour);
      },
      0,
    ),
  ],
  [
    "Title bar",
    "banner, headline, block",
    shape(
      "banner, editorial, magazine",
      (pen) => {
        pen.fill("M-190 -40H190V46H-190Z", red);
        pen.fill("M-190 56H60V66H-190Z", blue);
      },
      0,
    ),
  ],
]);
