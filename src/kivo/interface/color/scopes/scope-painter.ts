export type ScopeMode = "waveform" | "parade" | "vector" | "histogram";

/** The mean light of a trace, whatever the sizes of picture and scope */
const brightness = 0.08;
const levels = 256;
/** Of the vectorscope's circle, in parts of the shorter side */
export const radius = 0.46;

type Light = readonly [red: number, green: number, blue: number];

/** Light that adds up where many pixels of the picture fall together */
interface Trace {
  readonly wide: number;
  readonly light: Float32Array;
}

/** Blue and red difference of a colour, by Rec. 709 */
export const chroma = (red: number, green: number, blue: number): readonly [cb: number, cr: number] => [
  -0.1146 * red - 0.3854 * green + 0.5 * blue,
  0.5 * red - 0.4542 * green - 0.0458 * blue,
];

/** Draws pixels, lowest row first, as a scope that fills the canvas. */
export function createScopePainter(canvas: HTMLCanvasElement) {
  const context = canvas.getContext("2d")!;
  // Traces are as fine as the picture's pixels and their levels, and stretched to the scope: each pixel covers all that
  // belongs to it, and no column stays black.
  const trace = document.createElement("canvas");
  const traceContext = trace.getContext("2d")!;
  let kept = new Float32Array(0);

  function newTrace(wide: number): Trace {
    const cells = wide * levels * 3;
    if (kept.length !== cells) kept = new Float32Array(cells);
    else kept.fill(0);
    return { wide, light: kept };
  }

  function show({ wide, light }: Trace, left: number, top: number, width: number, height: number): void {
    const image = new ImageData(wide, levels);
    const { data } = image;
    for (let cell = 0, at = 0; at < data.length; cell += 3, at += 4) {
      data[at] = light[cell]! * 255;
      data[at + 1] = light[cell + 1]! * 255;
      data[at + 2] = light[cell + 2]! * 255;
      data[at + 3] = 255;
    }
    Object.assign(trace, { width: wide, height: levels });
    traceContext.putImageData(image, 0, 0);
    context.drawImage(trace, left, top, width, height);
  }

  return (pixels: Uint8Array, w: number, h: number, mode: ScopeMode): void => {
    const density = Math.min(2, devicePixelRatio) * canvas.currentCSSZoom;
    const width = Math.max(50, Math.round(canvas.clientWidth * density));
    const height = Math.max(50, Math.round(canvas.clientHeight * density));
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
    context.globalCompositeOperation = "source-over";
    context.clearRect(0, 0, width, height);
    if (mode === "histogram") drawHistogram(context, pixels);
    else if (mode === "vector") {
      const side = 2 * radius * Math.min(width, height);
      // Most colours lie close together here: a third of the light keeps their tints apart.
      const gain = (brightness * width * height * levels ** 2) / (3 * w * h * side ** 2);
      show(vectors(newTrace(levels), pixels, gain), (width - side) / 2, (height - side) / 2, side, side);
    } else {
      const parts = mode === "parade" ? 3 : 1;
      const gain = (brightness * parts * levels) / h;
      const draw = mode === "parade" ? parade : waveform;
      show(draw(newTrace(parts * w), pixels, w, gain), 0, 0, width, height);
    }
  };
}

/** Adds light at a height from 0 to 1, shared by the two cells that it lies between. */
function plot({ wide, light }: Trace, x: number, value: number, [red, green, blue]: Light): void {
  const y = (1 - value) * (levels - 1);
  const row = Math.min(levels - 2, Math.floor(y));
  const lower = y - row;
  const at = (row * wide + x) * 3;
  const next = at + wide * 3;
  light[at]! += red * (1 - lower);
  light[at + 1]! += green * (1 - lower);
  light[at + 2]! += blue * (1 - lower);
  light[next]! += red * lower;
  light[next + 1]! += green * lower;
  light[next + 2]! += blue * lower;
}

function waveform(trace: Trace, pixels: Uint8Array, w: number, gain: number): Trace {
  const colour: Light = [gain, 1.05 * gain, 0.9 * gain];
  for (let pixel = 0, at = 0; at < pixels.length; pixel += 1, at += 4) {
    const luma = (0.2126 * pixels[at]! + 0.7152 * pixels[at + 1]! + 0.0722 * pixels[at + 2]!) / 255;
    plot(trace, pixel % w, luma, colour);
  }
  return trace;
}

function parade(trace: Trace, pixels: Uint8Array, w: number, gain: number): Trace {
  const colours: readonly Light[] = [
    [1.6 * gain, 0.2 * gain, 0.2 * gain],
    [0.2 * gain, 1.6 * gain, 0.3 * gain],
    [0.25 * gain, 0.4 * gain, 1.7 * gain],
  ];
  for (let pixel = 0, at = 0; at < pixels.length; pixel += 1, at += 4)
    for (let channel = 0; channel < 3; channel += 1)
      plot(trace, channel * w + (pixel % w), pixels[at + channel]! / 255, colours[channel]!);
  return trace;
}

/** Each pixel at the place of its hue and saturation, in a tint of its own */
function vectors(trace: Trace, pixels: Uint8Array, gain: number): Trace {
  for (let at = 0; at < pixels.length; at += 4) {
    const [red, green, blue] = [pixels[at]! / 255, pixels[at + 1]! / 255, pixels[at + 2]! / 255];
    const [cb, cr] = chroma(red, green, blue);
    const x = (cb + 0.5) * (levels - 1);
    const column = Math.min(levels - 2, Math.floor(x));
    const right = x - column;
    const light: Light = [gain * (0.9 + red), gain * (0.9 + green), gain * (0.9 + blue)];
    plot(trace, column, cr + 0.5, light.map((part) => part * (1 - right)) as unknown as Light);
    plot(trace, column + 1, cr + 0.5, light.map((part) => part * right) as unknown as Light);
  }
  return trace;
}

function drawHistogram(context: CanvasRenderingContext2D, pixels: Uint8Array): void {
  const { canvas } = context;
  const { width, height } = canvas;
  const bins = [0, 1, 2].map(() => new Uint32Array(levels));
  for (let at = 0; at < pixels.length; at += 4)
    for (let channel = 0; channel < 3; channel += 1) bins[channel]![pixels[at + channel]!]! += 1;
  // Clipped shadows and lights would press all the rest flat.
  const peak = Math.max(1, ...bins.flatMap((counts) => [...counts.subarray(2, levels - 2)]));
  const styles = getComputedStyle(canvas);
  context.globalCompositeOperation = "lighter";
  context.globalAlpha = 0.45;
  for (const [channel, counts] of bins.entries()) {
    context.fillStyle = styles.getPropertyValue(`--trace-${"rgb"[channel]}`);
    context.beginPath();
    context.moveTo(0, height);
    for (const [level, count] of counts.entries())
      context.lineTo((level / (levels - 1)) * width, height - Math.min(1, count / peak) * (height - 6));
    context.lineTo(width, height);
    context.fill();
  }
  context.globalAlpha = 1;
}
