import { randomBytes, timingSafeEqual } from "node:crypto";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import { finished, pipeline } from "node:stream/promises";
import { pageOrigin, serviceOrigin } from "../bridge/page-address.ts";
import { type Part, wire } from "../bridge/wire.ts";
import { type Answer, notFound, type Route } from "./answer.ts";
import { inRange } from "./byte-ranges.ts";
import { cutBlob, openDiskBlob } from "./files/disk-blob.ts";
import { openPort, type Port } from "./port.ts";
import type { ServiceProxy } from "./service/proxy.ts";

const cookieName = "vemble";

/**
 * The page's own server on the loopback address. It answers only the studio's page: whoever asks must carry this
 * run's secret, which only the window's cookie jar holds, and name the page's own host and origin.
 */
export async function startServer(routes: readonly Route[], service?: ServiceProxy, given?: Port) {
  const port = given ?? (await openPort());
  const secret = randomBytes(32).toString("hex");
  const parts = createParts();
  let prepared = Promise.resolve();

  const server = createServer((request, response) => {
    answer(request, response).catch(() => {
      if (!response.headersSent) response.writeHead(500);
      response.end();
    });
  });
  port.takeBy((socket) => {
    server.emit("connection", socket);
    socket.resume();
  });

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { host, origin, cookie = "" } = request.headers;
    const address = new URL(request.url ?? "/", pageOrigin);
    if (service && host === new URL(serviceOrigin).host) {
      if (origin !== pageOrigin) return send(response, { status: 403 });
      // The browser asks first what it may send, and does so without cookies.
      if (request.method === "OPTIONS") return service.permit(request, response);
      return hasSecret(cookie) ? service.forward(request, response) : send(response, { status: 403 });
    }
    if (host !== new URL(pageOrigin).host || (origin !== undefined && origin !== pageOrigin))
      return send(response, { status: 403 });
    if (!hasSecret(cookie)) {
      if (request.method !== "GET" || address.pathname !== "/") return send(response, { status: 403 });
      await prepared;
      return send(response, { status: 307, headers: { location: "/", "cache-control": "no-store" } });
    }
    if (address.pathname.startsWith(wire.parts)) {
      const token = address.pathname.slice(wire.parts.length);
      if (request.method === "PUT") return send(response, await parts.receive(token, request));
      if (request.method === "DELETE") return send(response, parts.fail(token));
      return send(response, parts.answer(token));
    }
    for (const route of routes) {
      const found = await route(address, request);
      if (found) return send(response, inRange(found, request.headers.range), request.method === "HEAD");
    }
    return send(response, notFound);
  }

  function hasSecret(cookies: string): boolean {
    const value = new RegExp(`(?:^|; )${cookieName}=([0-9a-f]+)`).exec(cookies)?.[1] ?? "";
    return value.length === secret.length && timingSafeEqual(Buffer.from(value), Buffer.from(secret));
  }

  const cookieFor = (url: string) => ({
    ...{ name: cookieName, value: secret, url },
    ...{ httpOnly: true, sameSite: "Strict" },
  });

  return {
    port: port.number,
    cookie: cookieFor(pageOrigin),
    serviceCookie: service && cookieFor(serviceOrigin),
    parts,
    /**
     * A new window asks for its page before it has the secret. That request waits until the returned function is
     * called, and is then sent again: one way to the page is quicker than an empty page first.
     */
    holdPage(): () => void {
      let letGo = () => {};
      prepared = new Promise((resolve) => {
        letGo = resolve;
      });
      return letGo;
    },
    close: port.close,
  };
}

export type StudioServer = Awaited<ReturnType<typeof startServer>>;

async function send(
  response: ServerResponse,
  { status, headers, body }: Answer,
  headersAlone = false,
): Promise<void> {
  const disk = body instanceof Blob && !headersAlone ? await openDiskBlob(body) : null;
  const length = body instanceof Blob ? body.size : Buffer.byteLength(body ?? "");
  response.writeHead(status, {
    "cross-origin-resource-policy": "same-origin",
    "x-content-type-options": "nosniff",
    ...(body === undefined ? {} : { "content-length": length }),
    ...headers,
  });
  if (headersAlone) response.end();
  else if (disk) await pipeline(disk, response);
  else if (body instanceof Blob) await pipeline(body.stream(), response);
  else response.end(body);
}

/** Milliseconds in which the page may ask for a blob once more, as the browser doesn't always take it the first time */
const askedAgain = 60_000;

/** Byte arrays, long texts and blobs on their way between page and host */
function createParts() {
  const waiting = new Map<string, Part>();
  /** Who waits for the page to send a blob */
  const wanted = new Map<string, { resolve(request: IncomingMessage): void; reject(error: Error): void }>();
  let count = 0;
  return {
    put(part: Part): readonly string[] {
      return (part instanceof Blob ? cutBlob(part) : [part]).map((piece) => {
        const token = `host-${++count}`;
        waiting.set(token, piece);
        return token;
      });
    },
    take([token]: readonly string[]): Uint8Array<ArrayBuffer> {
      const part = waiting.get(token);
      waiting.delete(token);
      if (!(part instanceof Uint8Array)) throw new Error("A part of the request is missing.");
      return part as Uint8Array<ArrayBuffer>;
    },
    /** The blob of this token as the page sends it, which must have been asked to. */
    expect: (token: string): Promise<IncomingMessage> =>
      new Promise((resolve, reject) => wanted.set(token, { resolve, reject })),
    fail(token: string): Answer {
      wanted.get(token)?.reject(new Error("A picture or file of this design can't be read any more."));
      wanted.delete(token);
      return { status: 204 };
    },
    async receive(token: string, request: IncomingMessage): Promise<Answer> {
      const reader = wanted.get(token);
      if (reader) {
        wanted.delete(token);
        reader.resolve(request);
        await finished(request);
        return { status: 204 };
      }
      const size = Number(request.headers["content-length"] ?? 0);
      const whole = Buffer.allocUnsafe(size);
      let end = 0;
      for await (const piece of request) end += (piece as Buffer).copy(whole, end);
      waiting.set(token, whole.subarray(0, end));
      return { status: 204 };
    },
    answer(token: string): Answer {
      const part = waiting.get(token);
      if (part === undefined) return notFound;
      if (part instanceof Blob) setTimeout(() => waiting.delete(token), askedAgain).unref();
      else waiting.delete(token);
      const headers = { "content-type": "application/octet-stream", "cache-control": "no-store" };
      return { status: 200, headers, body: part };
    },
    /** A page that starts anew asks for nothing of the old one, and can't send what that one held. */
    clear(): void {
      waiting.clear();
      for (const { reject } of wanted.values()) reject(new Error("The studio's window was loaded anew."));
      wanted.clear();
    },
  };
}
