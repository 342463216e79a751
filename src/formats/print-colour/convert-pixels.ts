import { createWorkerPool } from "../../base/worker-pool.ts";
import { applyLut } from "../../render/photo/colour-table.ts";
import { type PrintCondition, printConditions } from "./conditions.ts";
import { buildPrintTables, gridSteps, type PrintTables } from "./tables.ts";

const ready = new Map<string, PrintTables>();
const underWay = new Map<string, Promise<void>>();
const makers = createWorkerPool<string, PrintTables>(
  () => new Worker(new URL("./tables.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 0 },
);

/** Makes the tables of a condition beside the page: wait for it before the first proof, which else stops the page. */
export function preparePrintTables({ id }: PrintCondition): Promise<void> {
  const known = underWay.get(id);
  if (known || ready.has(id)) return known ?? Promise.resolve();
  const making = makers
    .run(id)
    .then((tables) => void ready.set(id, tables))
    .finally(() => underWay.delete(id));
  underWay.set(id, making);
  return making;
}

function tablesOf(condition: PrintCondition): PrintTables {
  const tables = ready.get(condition.id) ?? buildPrintTables(condition);
  ready.set(condition.id, tables);
  return tables;
}

/** Where each byte falls on an axis of the grid: the point below it, and how far it is on the way to the next */
const places = Uint8Array.from({ length: 256 }, (_, byte) =>
  Math.min(gridSteps - 2, Math.floor((byte * 32) / 255)),
);
const fractions = Float32Array.from({ length: 256 }, (_, byte) => (byte * 32) / 255 - places[byte]);
const nearest = Uint8Array.from({ length: 256 }, (_, byte) => Math.round((byte * 32) / 255));

/** Straight lines between the eight grid points around a colour, four values a point. */
function interpolate(
  table: Float32Array,
  red: number,
  green: number,
  blue: number,
  result: Float32Array,
): void {
  const corner = 4 * ((places[blue] * gridSteps + places[green]) * gridSteps + places[red]);
  const [r, g, b] = [fractions[red], fractions[green], fractions[blue]];
  const up = 4 * gridSteps;
  const back = up * gridSteps;
  const w000 = (1 - r) * (1 - g) * (1 - b);
  const w100 = r * (1 - g) * (1 - b);
  const w010 = (1 - r) * g * (1 - b);
  const w110 = r * g * (1 - b);
  const w001 = (1 - r) * (1 - g) * b;
  const w101 = r * (1 - g) * b;
  const w011 = (1 - r) * g * b;
  const w111 = r * g * b;
  for (let value = 0; value < 4; value++) {
    const at = corner + value;
    result[value] =
      w000 * table[at] +
      w100 * table[at + 4] +
      w010 * table[at + up] +
      w110 * table[at + up + 4] +
      w001 * table[at + back] +
      w101 * table[at + back + 4] +
      w011 * table[at + back + up] +
      w111 * table[at + back + up + 4];
  }
}

/** Pixels that go through the table at a time */
const rowLength = 2048;

/** Shows in place how RGBA pixels will print; with the warning, what the press can't reach turns to one mauve. */
export function softProofPixels(
  rgba: Uint8ClampedArray,
  condition: PrintCondition,
  gamutWarning = false,
): void {
  const { proof, missed } = tablesOf(condition);
  const beyond = gamutWarning ? pixelsIn(rgba, missed) : null;
  const table = { size: gridSteps, data: proof };
  const rows = Math.floor(rgba.length / 4 / rowLength);
  const whole = rgba.subarray(0, 4 * rows * rowLength);
  const rest = rgba.subarray(whole.length);
  if (rows) applyLut({ data: whole, width: rowLength, height: rows }, table, 100);
  if (rest.length) applyLut({ data: rest, width: rest.length / 4, height: 1 }, table, 100);
  beyond?.forEach((at) => {
    rgba[at] = 128;
    rgba[at + 1] = 118;
    rgba[at + 2] = 142;
  });
}

/** Where the visible pixels begin whose nearest grid point is marked */
function pixelsIn(rgba: Uint8ClampedArray, marked: Uint8Array): Uint32Array {
  const found = new Uint32Array(rgba.length / 4);
  let count = 0;
  for (let at = 0; at < rgba.length; at += 4) {
    const row = nearest[rgba[at + 2]] * gridSteps + nearest[rgba[at + 1]];
    if (marked[row * gridSteps + nearest[rgba[at]]] && rgba[at + 3]) found[count++] = at;
  }
  return found.subarray(0, count);
}

/** Four ink bytes for each RGBA pixel. */
export function rgbaToCmykBytes(
  rgba: Uint8ClampedArray | Uint8Array,
  condition: PrintCondition = printConditions[0],
  overWhite = true,
): Uint8Array<ArrayBuffer> {
  const { cmyk } = tablesOf(condition);
  const inks = new Float32Array(4);
  const bytes = new Uint8Array(rgba.length);
  let last = -1;
  for (let at = 0; at < rgba.length; at += 4) {
    const alpha = overWhite ? rgba[at + 3] / 255 : 1;
    const onWhite = (channel: number) => Math.round(rgba[at + channel] * alpha + 255 * (1 - alpha));
    const [red, green, blue] = [onWhite(0), onWhite(1), onWhite(2)];
    const colour = (red << 16) | (green << 8) | blue;
    if (colour !== last) interpolate(cmyk, red, green, blue, inks);
    last = colour;
    for (let ink = 0; ink < 4; ink++) bytes[at + ink] = Math.round(inks[ink] * 255);
  }
  return bytes;
}
