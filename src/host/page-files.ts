import { readFile } from "node:fs/promises";
import { extname, join, normalize, sep } from "node:path";
import { serviceOrigin } from "../bridge/page-address.ts";
import { type Answer, notFound, type Route } from "./answer.ts";
import { diskBlob } from "./files/disk-blob.ts";

const script = "text/javascript; charset=utf-8";
const types: Readonly<Record<string, string>> = {
  ".html": "text/html; charset=utf-8",
  ".js": script,
  ".mjs": script,
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".map": "application/json",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".jpeg": "image/jpeg",
  ".webp": "image/webp",
  ".gif": "image/gif",
  ".avif": "image/avif",
  ".woff": "font/woff",
  ".woff2": "font/woff2",
  ".ttf": "font/ttf",
  ".otf": "font/otf",
  ".ico": "image/x-icon",
  ".txt": "text/plain; charset=utf-8",
  ".wasm": "application/wasm",
};

const policy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self' data: blob:",
  `img-src 'self' data: blob: ${serviceOrigin}`,
  "media-src 'self' data: blob:",
  `connect-src 'self' data: blob: ${serviceOrigin}`,
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'none'",
  "frame-src 'none'",
].join("; ");

/** The build puts every file in here whose name tells its content. */
const hashedNames = "assets";

/** The page's own files. Those named by their content stay in the browser's cache for a year. */
export function pageFiles(folder: string): Route {
  return async ({ pathname }, { method, headers: asked }): Promise<Answer> => {
    const path = decodePath(pathname);
    if (path === null) return notFound;
    const file = normalize(join(folder, path === "" || path.endsWith("/") ? `${path}index.html` : path));
    if (!file.startsWith(folder + sep)) return notFound;
    // Reading a small file whole is quicker; who asks for a part of one, or its size alone, may mean a large one.
    const read = method === "HEAD" || asked.range ? diskBlob : readFile;
    const body = await read(file).catch(() => null);
    if (!body) return notFound;
    const ending = extname(file).toLowerCase();
    const lasting = file.startsWith(join(folder, hashedNames) + sep);
    const headers: Record<string, string> = {
      "content-type": types[ending] ?? "application/octet-stream",
      "cache-control": lasting ? "max-age=31536000, immutable" : "no-cache",
    };
    if (ending === ".html") headers["content-security-policy"] = policy;
    return { status: 200, headers, body };
  };
}

function decodePath(pathname: string): string | null {
  try {
    const path = decodeURIComponent(pathname).replace(/^\/+/, "");
    return path.includes("\0") ? null : path;
  } catch {
    return null;
  }
}
