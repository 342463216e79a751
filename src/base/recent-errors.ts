export interface RecentError {
  /** Milliseconds since 1970 */
  readonly at: number;
  readonly kind: "error" | "promise" | "console";
  readonly message: string;
}

const most = 30;
const longest = 600;
/** An inline picture, cut off or not */
const inlinePicture = /data:[a-z/+.-]+;base64,[a-z0-9+/=]{40,}/gi;

const ring: RecentError[] = [];
let installed = false;

/** The last errors of this page, oldest first */
export const recentErrors = (): readonly RecentError[] => [...ring];

export function recordRecentError(kind: RecentError["kind"], value: unknown): void {
  const message = textOf(value, true).slice(0, longest).replace(inlinePicture, "data:…");
  ring.push({ at: Date.now(), kind, message });
  if (ring.length > most) ring.shift();
}

/** Listens to every source of errors in the page, once. It runs inside the console, so it never throws. */
export function installErrorRecorder(): void {
  if (installed || typeof window === "undefined") return;
  installed = true;
  window.addEventListener("error", ({ error, message }) => recordRecentError("error", error ?? message));
  window.addEventListener("unhandledrejection", ({ reason }) => recordRecentError("promise", reason));
  const print = console.error;
  console.error = (...values: unknown[]) => {
    recordRecentError("console", values.map((value) => textOf(value, false)).join(" "));
    print.apply(console, values);
  };
}

/** Whatever is thrown or printed, hostile objects included */
function textOf(value: unknown, withStack: boolean): string {
  try {
    if (typeof value === "string") return value;
    if (value instanceof Error) {
      const lines = withStack ? (value.stack?.split("\n").slice(1, 4) ?? []) : [];
      return [`${value.name}: ${value.message}`, ...lines].join("\n");
    }
    return jsonOf(value) ?? String(value);
  } catch {
    return "(no text)";
  }
}

/** Nothing for functions, circular records and others without a JSON form */
function jsonOf(value: unknown): string | undefined {
  try {
    return JSON.stringify(value);
  } catch {
    return undefined;
  }
}
