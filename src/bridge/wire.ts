import type { ByteRange } from "./records.ts";

/**
 * How values cross between page and host: as JSON, with byte arrays and very long texts beside it. Those travel
 * over HTTP under a token, since the debugging pipe is slow for them.
 */
export interface Packed {
  readonly value?: unknown;
  /** Where in the value each part belongs, and under which tokens its pieces wait; only a blob has several */
  readonly parts?: readonly {
    readonly path: readonly string[];
    readonly tokens: readonly string[];
    readonly kind: PartKind;
    /** Bytes of a blob */
    readonly size?: number;
  }[];
}

export type Part = Uint8Array | string | Blob;

/** A blob stays one on either way: the host reads that of the page only when it writes it. */
export type PartKind = "text" | "bytes" | "blob";

/** Characters beyond which a text travels beside the message */
const longText = 100_000;

/** Takes the heavy parts out of a value and puts each where the other end fetches it. */
export async function pack(
  value: unknown,
  put: (part: Part) => Promise<readonly string[]> | readonly string[],
): Promise<Packed> {
  const found: { path: readonly string[]; part: Part }[] = [];
  const light = lighten(value, [], found);
  if (!found.length) return { value: light };
  const waiting = await Promise.all(found.map(({ part }) => put(part)));
  return {
    value: light,
    parts: found.map(({ path, part }, index) => ({
      path,
      tokens: waiting[index],
      kind: typeof part === "string" ? "text" : part instanceof Blob ? "blob" : "bytes",
      ...(part instanceof Blob && { size: part.size }),
    })),
  };
}

function lighten(value: unknown, path: readonly string[], found: { path: readonly string[]; part: Part }[]) {
  const heavy = value instanceof Uint8Array || value instanceof Blob;
  if (heavy || (typeof value === "string" && value.length > longText)) {
    found.push({ path, part: value });
    return null;
  }
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) {
    return value.map((entry, index): unknown => lighten(entry, [...path, String(index)], found));
  }
  const light: Record<string, unknown> = {};
  for (const [key, entry] of Object.entries(value)) light[key] = lighten(entry, [...path, key], found);
  return light;
}

/** The value again, with its parts fetched. */
export async function unpack(
  packed: Packed,
  get: (
    tokens: readonly string[],
    kind: PartKind,
    size?: number,
  ) => Promise<Uint8Array | Blob> | Uint8Array | Blob,
): Promise<unknown> {
  const whole = { value: packed.value } as Record<string, unknown>;
  await Promise.all(
    (packed.parts ?? []).map(async ({ path, tokens, kind, size }) => {
      const part = await get(tokens, kind, size);
      const steps = ["value", ...path];
      const last = steps.pop()!;
      let holder = whole;
      for (const step of steps) holder = holder[step] as Record<string, unknown>;
      holder[last] = kind === "text" && !(part instanceof Blob) ? new TextDecoder().decode(part) : part;
    }),
  );
  return whole.value;
}

/** From the page: a request when it has an id, else a notice. */
export interface Call {
  readonly channel: string;
  readonly id?: string;
  readonly values: Packed;
}

/** To the page */
export type Delivery =
  | { readonly answer: string; readonly value: Packed }
  | { readonly answer: string; readonly error: string }
  | { readonly event: string; readonly values: readonly unknown[] }
  /** These parts of the token's blob are wanted now, one behind the other, under the name `as`. */
  | { readonly send: string; readonly as: string; readonly parts: readonly ByteRange[] };

/** What the host lays into the page before the bridge object is made. */
export interface PageStart {
  /** Channels that the host serves; members of all others are absent */
  readonly served: readonly string[];
  /** Size of the interface */
  readonly scale: number;
  readonly stored: StoredTexts;
}

/** What the page has put into its local storage */
export interface StoredTexts {
  /** When the newest one was stored, in milliseconds since 1970 */
  readonly at: number;
  readonly texts: { readonly [key: string]: string };
}

/** Names that page and host find each other by */
export const wire = {
  /** The host's function in the page that takes a `Call` as JSON */
  send: "vembleSend",
  /** The page's function that takes a `Delivery` */
  receive: "vembleReceive",
  start: "vembleStart",
  /** Path of the parts on the page's own server */
  parts: "/host/parts/",
} as const;
