/** One line by which an answer sets or removes a cookie. The value stays as it came. */
export interface ParsedCookie {
  readonly name: string;
  readonly value: string;
  readonly path: string;
  /** Seconds since 1970, in the past for a cookie that goes; null for one that lasts until the browser ends */
  readonly expires: number | null;
  readonly httpOnly: boolean;
  readonly secure: boolean;
  readonly sameSite: "Strict" | "None" | "Lax";
}

const sameSites = { strict: "Strict", none: "None" } as const;

export function parseSetCookie(line: string, now = Date.now()): ParsedCookie | null {
  const [pair, ...rest] = line.split(";").map((part) => part.trim());
  const middle = pair.indexOf("=");
  if (middle < 1) return null;
  const attributes = new Map(
    rest.map((part): [string, string] => {
      const [key, ...value] = part.split("=");
      return [key.trim().toLowerCase(), value.join("=").trim()];
    }),
  );
  return {
    name: pair.slice(0, middle),
    value: pair.slice(middle + 1),
    path: attributes.get("path") || "/",
    expires: expiryOf(attributes, now),
    httpOnly: attributes.has("httponly"),
    secure: attributes.has("secure"),
    sameSite: sameSites[attributes.get("samesite")?.toLowerCase() as "strict" | "none"] ?? "Lax",
  };
}

/** An age counts more than a date. */
function expiryOf(attributes: ReadonlyMap<string, string>, now: number): number | null {
  const age = attributes.get("max-age");
  if (age && /^-?\d+$/.test(age)) return Number(age) <= 0 ? 0 : now / 1000 + Number(age);
  const date = Date.parse(attributes.get("expires") ?? "");
  return Number.isNaN(date) ? null : date / 1000;
}
