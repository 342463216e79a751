/*
 * Turns a description, system details and recent errors into the plain text of a report, and that
 * text into a mail link. The details are read from the browser, and what it doesn't tell is
 * written as unknown or left out, so a report can be made anywhere.
 */
import type { RecentError } from "../../base/recent-errors.ts";

/** Longest report that a mail link carries whole, and what stays of a longer one */
const mailLimit = 1800;
/**
 * Leaves room for the note about the cut, so that a shortened body still stays below the limit.
 */
const mailStart = 1700;

export const reportText = (
  description: string,
  details: readonly string[],
  errors: readonly RecentError[],
): string =>
  [
    "What happened:",
    description.trim() || "(not described)",
    "",
    ...details,
    "",
    `Recent errors (${errors.length}):`,
    ...(errors.length ? errors.map(errorLine) : ["none"]),
    "",
  ].join("\n");

const errorLine = ({ at, kind, message }: RecentError): string =>
  `· ${new Date(at).toLocaleTimeString()} [${kind}] ${message}`;

export function mailLink(address: string, app: string, report: string): string {
  // Lengths are counted before encoding. A report of 1800 characters goes whole, one of 1801 is
  // cut to its first 1700 plus the note.
  const body =
    report.length <= mailLimit
      ? report
      : `${report.slice(0, mailStart)}\n…(cut short — the full report is on my clipboard / attached)`;
  const subject = `Vemble problem report (${app})`;
  return `mailto:${address}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`;
}

/** Chromium's own additions */
interface Measured {
  readonly deviceMemory?: number;
  readonly memory?: { readonly usedJSHeapSize: number; readonly jsHeapSizeLimit: number };
}

/** What the page knows of the computer it runs on, a line each */
export function systemDetails(app: string, design?: string): string[] {
  const { platform, userAgent, hardwareConcurrency, deviceMemory } = navigator as Navigator & Measured;
  const { memory } = performance as Performance & Measured;
  const megabytes = (bytes: number) => Math.round(bytes / 2 ** 20);
  // Undefined in browsers without performance.memory, and the line then ends after the device's
  // memory.
  const heap =
    memory && ` · page ${megabytes(memory.usedJSHeapSize)} of ${megabytes(memory.jsHeapSizeLimit)} MB`;
  return [
    `App: ${app}`,
    `System: ${platform} · ${userAgent}`,
    `Screen: ${screen.width}×${screen.height} @${devicePixelRatio}x · window ${innerWidth}×${innerHeight}`,
    `Graphics: ${graphicsDescription()}`,
    `Memory: ${deviceMemory ? `${deviceMemory} GB device` : "unknown"}${heap ?? ""}`,
    `CPU threads: ${hardwareConcurrency || "unknown"}`,
    ...(design ? [`Design: ${design}`] : []),
  ];
}

function graphicsDescription(): string {
  try {
    // Null where WebGL isn't available; the optional calls below then lead to "unknown".
    const context = document.createElement("canvas").getContext("webgl");
    const names = context?.getExtension("WEBGL_debug_renderer_info");
    const name = names && context?.getParameter(names.UNMASKED_RENDERER_WEBGL);
    // Browsers allow only so many live WebGL contexts, so this one is given up at once. It has to
    // come after the name is read, as a lost context no longer answers.
    context?.getExtension("WEBGL_lose_context")?.loseContext();
    return typeof name === "string" ? name : "unknown";
  } catch {
    return "unknown";
  }
}
