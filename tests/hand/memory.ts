import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import type { Studio } from "./studio.ts";

/** Megabytes that the studio takes in all: host, window and every process of theirs, shared pages counted once. */
export const studioMemory = (studio: Studio): number => sumOf(studio, /^Pss:\s+(\d+)/m);

/** The same without files' pages, of which any other browser on the machine takes over a share. */
export const ownMemory = (studio: Studio): number => sumOf(studio, /^Pss_Anon:\s+(\d+)/m);

function sumOf(studio: Studio, field: RegExp): number {
  let kilobytes = 0;
  for (const pid of processesOf(studio)) kilobytes += Number(field.exec(read(pid, "smaps_rollup"))?.[1] ?? 0);
  return kilobytes / 1024;
}

/** Begins to watch the process that runs the page; the call that comes back gives its largest size since, in megabytes. */
export function pagePeak(studio: Studio): () => number {
  const pages = processesOf(studio).filter((pid) => read(pid, "cmdline").includes("--type=renderer"));
  for (const pid of pages) writeFileSync(`/proc/${pid}/clear_refs`, "5");
  const peak = (pid: number) => Number(/^VmHWM:\s+(\d+)/m.exec(read(pid, "status"))?.[1] ?? 0) / 1024;
  return () => Math.max(...pages.map(peak));
}

function processesOf({ home }: Studio): readonly number[] {
  const parents = new Map<number, number>();
  const own = new Set<number>();
  for (const name of readdirSync("/proc")) {
    const pid = Number(name);
    if (!pid) continue;
    parents.set(pid, Number(/^PPid:\s+(\d+)/m.exec(read(pid, "status"))?.[1] ?? 0));
    if (read(pid, "environ").split("\0").includes(`HOME=${home}`)) own.add(pid);
  }
  const belongs = (pid: number | undefined): boolean => !!pid && (own.has(pid) || belongs(parents.get(pid)));
  return [...parents.keys()].filter(belongs);
}

/** A process may end while it is looked at. */
function read(pid: number, file: string): string {
  try {
    return readFileSync(`/proc/${pid}/${file}`, "latin1");
  } catch {
    return "";
  }
}
