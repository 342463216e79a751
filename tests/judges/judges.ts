import { execFile } from "node:child_process";
import { resolve, sep } from "node:path";
import { promisify } from "node:util";

const shared = resolve(import.meta.dirname, "../../../shared/corpora");

/** The first page of a PDF of the corpora at 72 dpi as pdftoppm draws it, a PNG in base64; null when it can't. */
export async function drawnByPoppler(path: string): Promise<string | null> {
  const file = resolve(shared, path);
  if (!file.startsWith(shared + sep)) return null;
  const options = { encoding: "buffer", timeout: 20_000, maxBuffer: 200_000_000 } as const;
  const asked = ["-f", "1", "-l", "1", "-r", "72", "-png", file];
  const { stdout } = await promisify(execFile)("pdftoppm", asked, options).catch(() => ({ stdout: null }));
  return stdout?.length ? stdout.toString("base64") : null;
}
