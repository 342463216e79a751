/** Colours from the sky down */
interface Light {
  readonly sky: readonly [string, string];
  readonly sun: string;
  readonly hills: readonly [string, string];
  readonly water: string;
}

const lights = {
  evening: { sky: ["#3b3a5e", "#c98a78"], sun: "#f6dcae", hills: ["#6a5573", "#3c3650"], water: "#2b2a40" },
  morning: { sky: ["#8fb3b5", "#ecdcc0"], sun: "#fffaf0", hills: ["#7f9c8b", "#4f7369"], water: "#3d5f63" },
} satisfies Record<string, Light>;

export type SceneName = keyof typeof lights;

/** A small view over water, with edges, lights and darks enough to see what a look does to it */
export function paintScene(name: SceneName, width: number, height: number): OffscreenCanvas {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
  const { sky, sun, hills, water } = lights[name];
  // Everything below is drawn in a grid of 130 by 50 units. At 390 by 150 pixels one unit is 3
  // pixels each way; a size of other proportions stretches the picture.
  context.scale(width / 130, height / 50);
  const air = context.createLinearGradient(0, 0, 0, 36);
  air.addColorStop(0, sky[0]);
  air.addColorStop(1, sky[1]);
  context.fillStyle = air;
  context.fillRect(0, 0, 130, 50);
  const shape = (colour: string, draw: () => void) => {
    context.fillStyle = colour;
    context.beginPath();
    draw();
    context.fill();
  };
  const side = name === "evening" ? 88 : 40;
  // An end angle of 7 is more than 2π, so the arc closes to a full disc.
  shape(sun, () => context.arc(side, 20, 9, 0, 7));
  // The first range waves between heights 25 and 35, the second between 30 and 40 and partly over
  // it. Water comes next and starts at 40, so it hides the foot of both.
  for (const [index, colour] of hills.entries())
    shape(colour, () => {
      context.moveTo(0, 50);
      for (let x = 0; x <= 130; x += 2)
        context.lineTo(x, 30 + 5 * index - 5 * Math.sin(x / (17 - 4 * index) + index * 2 + side));
      context.lineTo(130, 50);
    });
  shape(water, () => context.rect(0, 40, 130, 10));
  // The sun's glitter: bars 14, 11, 8 and 5 wide. Each starts 1.5 further right and is 3 narrower,
  // which keeps all of them centred under the sun.
  shape(sun, () => {
    for (let line = 0; line < 4; line++)
      context.rect(side - 7 + line * 1.5, 41.5 + line * 2.2, 14 - 3 * line, 0.7);
  });
  // A sail
  shape("#f5f2ee", () => {
    context.moveTo(130 - side, 25);
    context.lineTo(130 - side, 41);
    context.lineTo(141 - side, 41);
  });
  return canvas;
}
