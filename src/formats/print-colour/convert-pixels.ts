import { createWorkerPool } from "../../base/worker-pool.ts";
import { applyLut } from "../../render/photo/colour-table.ts";
import { type PrintCondition, printConditions } from "./conditions.ts";
import { inksOfPixels } from "./ink-table.ts";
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

/** The same for whoever takes them to a worker of their own */
export async function printTables(condition: PrintCondition): Promise<PrintTables> {
  await preparePrintTables(condition);
  return tablesOf(condition);
}

function tablesOf(condition: PrintCondition): PrintTables {
  const tables = ready.get(condition.id) ?? buildPrintTables(condition);
  ready.set(condition.id, tables);
  return tables;
}

/** The grid point nearest to each byte */
const nearest = Uint8Array.from({ length: 256 }, (_, byte) => Math.round((byte * 32) / 255));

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
export const rgbaToCmykBytes = (
  rgba: Uint8ClampedArray | Uint8Array,
  condition: PrintCondition = printConditions[0],
  overWhite = true,
): Uint8Array<ArrayBuffer> => inksOfPixels(rgba, tablesOf(condition).cmyk, overWhite);
