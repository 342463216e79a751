import { createBrowserFallback } from "./browser-fallback.ts";
import type { VembleDesktop } from "./channels.ts";
import type { FileRecord } from "./records.ts";

declare global {
  /** Placed by the host before the page's own scripts run; absent in workers and in a plain browser. */
  var vembleDesktop: VembleDesktop | undefined;
}

/** Does the page run in the studio's own window? */
export function isDesktopHost(): boolean {
  return globalThis.vembleDesktop !== undefined;
}

let fallback: VembleDesktop | null = null;

/** The way to the machine: the host's bridge, or its stand-in in a plain browser. */
export function desktop(): VembleDesktop {
  return globalThis.vembleDesktop ?? (fallback ??= createBrowserFallback());
}

/** A whole file. Photos and large designs stay on the disk until somebody reads them. */
export async function readWhole(path: string): Promise<FileRecord> {
  const { lendFile, readFile } = desktop();
  return (await lendFile?.(path)) ?? readFile(path);
}
