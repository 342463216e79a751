import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import type { Studio } from "./studio.ts";

const pss = /^Pss:\s+(\d+)/m;
const pssOwn = /^Pss_Anon:\s+(\d+)/m;
const pssShared = /^Pss_Shmem:\s+(\d+)/m;

/** Megabytes that the studio takes in all: host, window and every process of theirs, shared pages counted once. */
export const studioMemory = (studio: Studio): number => sizeOf(processesOf(studio), pss);

/** The same without files' pages, of which any other browser on the machine takes over a share. */
export function ownMemory(studio: Studio): number {
  const processes = processesOf(studio);
  return sizeOf(processes, pssOwn) + sizeOf(processes, pssShared);
}

/** Where that lies, by kind of process, such as "renderer 812 (own 700, shared 90)" */
export function memoryByProcess(studio: Studio): string {
  const processes = processesOf(studio).map((pid) => {
    const type = /--type=([\w-]+)/.exec(read(pid, "cmdline"))?.[1];
    return { pid, kind: type ?? read(pid, "comm").trim() };
  });
  return [...new Set(processes.map(({ kind }) => kind))]
    .map((kind) => {
      const pids = processes.flatMap((one) => (one.kind === kind ? one.pid : []));
      const [all, own, shared] = [pss, pssOwn, pssShared].map((field) => Math.round(sizeOf(pids, field)));
      return `${kind} ${all} (own ${own}, shared ${shared})`;
    })
    .join(", ");
}

function sizeOf(pids: readonly number[], field: RegExp): number {
  let kilobytes = 0;
  for (const pid of pids) kilobytes += Number(field.exec(read(pid, "smaps_rollup"))?.[1] ?? 0);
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
