import http, { type IncomingMessage, type ServerResponse } from "node:http";
import https from "node:https";
import type { Transform } from "node:stream";
import { pipeline } from "node:stream/promises";
import { createBrotliDecompress, createGunzip } from "node:zlib";
import { pageOrigin } from "../../bridge/page-address.ts";
import type { Account } from "./account.ts";

interface ProxyOptions {
  /** Of the service, without a slash at its end */
  readonly origin: string;
  readonly account: Pick<Account, "cookies" | "listen">;
  readonly version: string;
  readonly platform: string;
}

/** The host's own business, and what holds for one connection alone */
const keptBack =
  /^(cookie|host|origin|referer|content-length|connection|keep-alive|transfer-encoding|upgrade|expect|te|accept-encoding|user-agent)$/;

/**
 * Of an answer the page gets what describes its content. Others would hold for the page's own name too, such as the
 * one by which a service has the browser forget everything.
 */
const passedOn = ["location", "content-type", "content-language", "cache-control", "etag", "last-modified"];

const bodiless = new Set([204, 205, 304]);

/** How the service may pack what it answers; the page gets it unpacked. */
const unpackers: Readonly<Record<string, () => Transform>> = {
  gzip: createGunzip,
  br: createBrotliDecompress,
};

/**
 * Milliseconds without a single byte after which nobody answers any more: somebody may sit before a dialog that waits.
 * What is sent lies in the system's buffers first, so a slow line (10 bytes a millisecond) takes longer unseen.
 */
const patienceFor = (bytes = 0): number => Math.min(300_000, 45_000 + bytes / 10);

/** The browser's answer to whether the page may read this */
const readable = {
  "access-control-allow-origin": pageOrigin,
  "access-control-allow-credentials": "true",
};

/** Passes the page's calls on to the service, with the cookies that the page never sees. */
export function createServiceProxy({ origin, account, version, platform }: ProxyOptions) {
  const userAgent = `Vemble/${version} (${platform}) Node.js/${process.versions.node}`;

  // Node's own client takes a millisecond less for a call than `fetch`.
  const { request: call } = origin.startsWith("https:") ? https : http;

  async function ask(request: IncomingMessage, signal: AbortSignal): Promise<IncomingMessage> {
    const { method = "GET" } = request;
    const reads = method === "GET" || method === "HEAD";
    const headers: http.OutgoingHttpHeaders = {
      "user-agent": userAgent,
      "accept-encoding": Object.keys(unpackers).join(", "),
    };
    for (const [name, value] of Object.entries(request.headers))
      if (!keptBack.test(name)) headers[name] = value;
    const [cookies, body] = await Promise.all([account.cookies(), reads ? undefined : wholeBody(request)]);
    if (cookies.length) headers.cookie = cookies.map(({ name, value }) => `${name}=${value}`).join("; ");
    if (!reads) headers.origin = origin;
    return new Promise((resolve, reject) => {
      const asked = call(origin + request.url, { method, headers, signal }, resolve);
      asked.on("error", reject);
      asked.setTimeout(patienceFor(body?.length), () =>
        asked.destroy(new Error("The service doesn't answer.")),
      );
      asked.end(body);
    });
  }

  function tellOffline(response: ServerResponse): void {
    const computer = platform === "darwin" ? "this Mac" : "this computer";
    const message = `Vemble couldn't reach Plimsa. Check your connection — everything you make still saves on ${computer}.`;
    response.writeHead(503, { ...readable, "content-type": "application/json", "cache-control": "no-store" });
    response.end(JSON.stringify({ error: "offline", message }));
  }

  return {
    permit({ headers }: IncomingMessage, response: ServerResponse): void {
      response.writeHead(204, {
        ...readable,
        "access-control-allow-methods": "GET, HEAD, POST, PUT, PATCH, DELETE",
        "access-control-allow-headers": headers["access-control-request-headers"] ?? "",
        "access-control-max-age": "7200",
      });
      response.end();
    },

    async forward(request: IncomingMessage, response: ServerResponse): Promise<void> {
      const address = new URL(request.url ?? "/", origin);
      if (!address.pathname.startsWith("/api/plimsa/")) return void response.writeHead(404, readable).end();
      const leaving = new AbortController();
      response.once("close", () => leaving.abort());
      const store = account.listen();
      const answer = await ask(request, leaving.signal).catch(() => null);
      if (!answer) return tellOffline(response);
      const { statusCode = 502, statusMessage, headers } = answer;
      const set = headers["set-cookie"];
      if (set) await store(set);
      response.writeHead(statusCode, statusMessage, {
        ...Object.fromEntries(passedOn.flatMap((name) => (headers[name] ? [[name, headers[name]]] : []))),
        ...readable,
        "content-security-policy": "sandbox; default-src 'none'",
        "x-content-type-options": "nosniff",
      });
      if (request.method === "HEAD" || bodiless.has(statusCode)) {
        answer.resume();
        return void response.end();
      }
      const unpack = unpackers[headers["content-encoding"] ?? ""];
      const body = unpack ? pipeline(answer, unpack(), response) : pipeline(answer, response);
      // A service that breaks off in the middle breaks off here too.
      await body.catch(() => response.destroy());
    },
  };
}

export type ServiceProxy = ReturnType<typeof createServiceProxy>;

async function wholeBody(request: IncomingMessage): Promise<Buffer<ArrayBuffer>> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  return Buffer.concat(parts);
}
