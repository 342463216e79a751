import { readdirSync, readFileSync } from "node:fs";
import type { Studio } from "./studio.ts";

/** Megabytes that the studio takes in all: host, window and every process of theirs, shared pages counted once. */
export function studioMemory({ home }: Studio): number {
  const parents = new Map<number, number>();
  const own = new Set<number>();
  for (const name of readdirSync("/proc")) {
    const pid = Number(name);
    if (!pid) continue;
    parents.set(pid, Number(/^PPid:\s+(\d+)/m.exec(read(pid, "status"))?.[1] ?? 0));
    if (read(pid, "environ").split("\0").includes(`HOME=${home}`)) own.add(pid);
  }
  const belongs = (pid: number | undefined): boolean => !!pid && (own.has(pid) || belongs(parents.get(pid)));
  let kilobytes = 0;
  for (const pid of parents.keys())
    if (belongs(pid)) kilobytes += Number(/^Pss:\s+(\d+)/m.exec(read(pid, "smaps_rollup"))?.[1] ?? 0);
  return kilobytes / 1024;
}

/** A process may end while it is looked at. */
function read(pid: number, file: string): string {
  try {
    return readFileSync(`/proc/${pid}/${file}`, "latin1");
  } catch {
    return "";
  }
}
