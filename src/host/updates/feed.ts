import { verify } from "node:crypto";

/** One release for one kind of computer */
export interface UpdateFile {
  /** Its plain name, or a whole address */
  readonly name: string;
  readonly blockmap?: string;
  readonly size: number;
  /** In hex */
  readonly sha256: string;
}

export interface UpdateManifest {
  readonly version: string;
  readonly notes: readonly string[];
  readonly date: string | null;
  readonly page: string | null;
  /** Null when there is none for this computer */
  readonly file: UpdateFile | null;
}

export interface FeedSource {
  /** Without a slash at its end */
  readonly base: string;
  /** The public key of those who make releases, as PEM */
  readonly key: string;
  readonly platform: string;
  readonly arch: string;
}

/** Milliseconds without a byte after which a connection counts as dead */
const patience = 60_000;

const mostNotes = 12;

/** Names become names of files, so they lead nowhere else. */
const plainName = /^\w[\w.+ -]*$/;

const isOwnComputer = (host: string): boolean => ["127.0.0.1", "localhost", "[::1]"].includes(host);

/** The address of something in the feed; only this computer itself may serve it unencrypted. */
export function feedAddress(base: string, name: string): URL {
  const address = new URL(/^https?:/.test(name) ? name : `${base}/${name}`);
  if (address.protocol !== "https:" && !(address.protocol === "http:" && isOwnComputer(address.hostname)))
    throw new Error("the update server isn't reached by a safe connection");
  return address;
}

/** The name under which a release is kept */
export function fileNameOf({ name }: UpdateFile): string {
  const last = /^https?:/.test(name)
    ? decodeURIComponent(new URL(name).pathname.split("/").at(-1) ?? "")
    : name;
  if (!plainName.test(last)) throw new Error("the update has a name that can't be used");
  return last;
}

/** Hands the bytes over as they come; a connection that says nothing for a minute is given up. */
export async function fetchBytes(
  address: URL,
  take: (bytes: Uint8Array) => unknown,
  range?: readonly [start: number, end: number],
): Promise<void> {
  const end = new AbortController();
  const giveUp = () => end.abort(new Error("the connection went silent"));
  let timer = setTimeout(giveUp, patience);
  try {
    const headers: Record<string, string> = range ? { range: `bytes=${range[0]}-${range[1] - 1}` } : {};
    const response = await fetch(address, { headers, cache: "no-store", signal: end.signal });
    if (range && response.status !== 206) throw new Error(`range request answered ${response.status}`);
    if (!response.ok || !response.body) throw new Error(`HTTP ${response.status}`);
    for await (const bytes of response.body) {
      clearTimeout(timer);
      timer = setTimeout(giveUp, patience);
      await take(bytes);
    }
  } finally {
    clearTimeout(timer);
    end.abort();
  }
}

export async function fetchWhole(address: URL, most = 64e6): Promise<Buffer> {
  const pieces: Uint8Array[] = [];
  let size = 0;
  await fetchBytes(address, (bytes) => {
    size += bytes.length;
    if (size > most) throw new Error("the answer is too large");
    pieces.push(bytes);
  });
  return Buffer.concat(pieces);
}

/** The manifest of that name, once its signature has been found good. */
export async function fetchManifest(source: FeedSource, name: string): Promise<UpdateManifest> {
  const addressOf = (file: string) => {
    const address = feedAddress(source.base, file);
    address.searchParams.set("t", String(Date.now()));
    return address;
  };
  const [text, signature] = await Promise.all([
    fetchWhole(addressOf(name)),
    fetchWhole(addressOf(`${name}.sig`)),
  ]);
  if (!verify(null, text, source.key, Buffer.from(signature.toString(), "base64")))
    throw new Error("the list of updates isn't signed by the makers of Vemble");
  return readManifest(JSON.parse(text.toString()), source);
}

type Raw = Readonly<Record<string, unknown>>;

function readManifest(raw: Raw, { platform, arch }: FeedSource): UpdateManifest {
  const text = (value: unknown) => (typeof value === "string" ? value : null);
  const isMac = platform === "darwin";
  const entry = ((raw[isMac ? "mac" : "win"] as Raw | undefined)?.[arch === "arm64" ? "arm64" : "x64"] ??
    null) as Raw | null;
  const name = text(entry?.[isMac ? "zip" : "exe"]);
  const blockmap = text(entry?.blockmap);
  const sha256 = text(entry?.sha256)?.toLowerCase();
  return {
    version: text(raw.version) ?? "0",
    notes: Array.isArray(raw.notes)
      ? raw.notes.filter((note) => typeof note === "string").slice(0, mostNotes)
      : [],
    date: text(raw.date),
    page: text(raw.page),
    file:
      name && sha256
        ? { name, sha256, size: Number(entry!.size) || 0, ...(blockmap !== null && { blockmap }) }
        : null,
  };
}
