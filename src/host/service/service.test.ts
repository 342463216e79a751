/*
 * Follows a call from the page through the host's server and proxy to a service and back, with the
 * account keeping cookies on the way. Each test of that way opens its own service, browser jar,
 * account and host, and then speaks as the page would. Cookie changes run through the account into
 * a jar in memory, and its notices of signing in or out are counted. Two tests at the start check
 * cookie parsing and provider addresses without any server.
 */
import { createServer, type IncomingMessage, request, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { gzipSync } from "node:zlib";
import { afterAll, expect, test } from "vitest";
import { pageOrigin, serviceOrigin } from "../../bridge/page-address.ts";
import type { Devtools } from "../devtools.ts";
import { startServer } from "../server.ts";
import { createAccount } from "./account.ts";
import { createServiceProxy } from "./proxy.ts";
import { parseSetCookie } from "./set-cookie.ts";
import { isFrom } from "./sign-in-window.ts";

/**
 * Filled as servers open and emptied of work only after the last test, so a test that fails
 * halfway still has its servers closed.
 */
const closing: (() => void)[] = [];
afterAll(() => {
  for (const close of closing) close();
});

test("cookies are read as a browser reads them", () => {
  // A fixed now makes Max-Age computable: 60 seconds later is 1767225660, which also shows that
  // Max-Age outranks the Expires beside it.
  const now = Date.parse("2026-01-01T00:00:00Z");
  const plain = { path: "/", expires: null, httpOnly: false, secure: false, sameSite: "Lax" };
  const cases: [string, object | null][] = [
    ["a=b%2Fc=d", { ...plain, name: "a", value: "b%2Fc=d" }],
    [
      "a=1; Path=/x; HttpOnly; Secure; SameSite=NONE",
      { path: "/x", httpOnly: true, secure: true, sameSite: "None" },
    ],
    ["a=1; Max-Age=60; Expires=Thu, 01 Jan 1970 00:00:00 GMT", { expires: now / 1000 + 60 }],
    ["a=1; max-age=0", { expires: 0 }],
    ["a=; Expires=Thu, 01 Jan 1970 00:00:00 GMT", { value: "", expires: 0 }],
    ["nonsense; Path=/", null],
  ];
  // `toMatchObject` compares only the fields a case names, so the first case alone checks the
  // defaults.
  for (const [line, wanted] of cases) {
    const cookie = parseSetCookie(line, now);
    if (wanted) expect(cookie).toMatchObject(wanted);
    else expect(cookie).toBeNull();
  }
});

test("only pages of the named providers may open from the sign-in page", () => {
  expect(isFrom("https://accounts.example.com", "https://accounts.example.com/o?x=1")).toBe(true);
  expect(isFrom("https://*.auth.example.com", "https://vemble.auth.example.com/")).toBe(true);
  // The provider's name in the path, the wrong scheme, and an address without a host: each must
  // fail, as the whole origin counts and not a piece of the text.
  for (const address of [
    "https://evil.com/accounts.example.com",
    "http://accounts.example.com/",
    "about:blank",
  ])
    expect(isFrom("https://accounts.example.com", address)).toBe(false);
});

/** The browser's cookie jar, as far as the host asks it */
function jar() {
  // A Map keeps the place of a name when its value is replaced; the order of cookies expected
  // below rests on that.
  const cookies = new Map<string, string>();
  const devtools: Devtools = {
    on: () => undefined,
    // Every method is answered with all cookies, whatever addresses were asked for. With -1 they
    // never expire by time, so one leaves only when the account deletes it.
    async send<Result>(method: string, values: Readonly<Record<string, unknown>> = {}) {
      if (method === "Network.setCookie") cookies.set(String(values.name), String(values.value));
      if (method === "Network.deleteCookies") cookies.delete(String(values.name));
      return { cookies: [...cookies].map(([name, value]) => ({ name, value, expires: -1 })) } as Result;
    },
  };
  return { cookies, devtools };
}

/**
 * The service must listen first, since its port is part of the origin that both account and proxy
 * are given.
 */
async function openService(answer: (request: IncomingMessage, response: ServerResponse) => unknown) {
  const service = createServer((request, response) => void answer(request, response));
  await new Promise<void>((resolve) => service.listen(0, "localhost", resolve));
  const origin = `http://localhost:${(service.address() as AddressInfo).port}`;
  const { cookies, devtools } = jar();
  let changes = 0;
  const account = createAccount({
    origin,
    providers: [],
    browser: () => ({ devtools, session: "page" }),
    // Counts notices, which the account sends 250 milliseconds after a change; tests have to wait
    // for them.
    changed: () => void (changes += 1),
    link: () => undefined,
  });
  const host = await startServer(
    [],
    createServiceProxy({ origin, account, version: "1", platform: "linux" }),
  );
  closing.push(host.close, () => service.close());
  const ask = (method: string, headers: Record<string, string> = {}, body?: string) =>
    new Promise<{ status?: number; headers: IncomingMessage["headers"]; body: string }>((resolve, reject) => {
      // The request goes to the host's port, but this Host header makes the server choose the
      // proxy over the page's routes.
      const usual = {
        host: new URL(serviceOrigin).host,
        origin: pageOrigin,
        cookie: `${host.cookie.name}=${host.cookie.value}`,
      };
      // The encoded slash shows that the query reaches the service unchanged.
      const path = "/api/plimsa/me?a=%2F";
      const call = request({ port: host.port, path, method, headers: { ...usual, ...headers } }, (got) => {
        let text = "";
        got.on("data", (part) => (text += part));
        got.on("end", () => resolve({ status: got.statusCode, headers: got.headers, body: text }));
      });
      call.on("error", reject).end(body);
    });
  return { ask, account, cookies, service, origin, changes: () => changes };
}

test("a call reaches the service with the account's cookies, and its answer brings nothing but content", async () => {
  const heard: (IncomingMessage & { text?: string })[] = [];
  const { ask, cookies, origin } = await openService(async (call, response) => {
    heard.push(call);
    const parts: Buffer[] = [];
    for await (const part of call) parts.push(part as Buffer);
    // The body can be read only once, so its text is hung on the request for the checks after the
    // answer.
    Object.assign(call, { text: Buffer.concat(parts).toString() });
    response.writeHead(302, {
      location: "/elsewhere",
      "content-type": "text/html",
      "content-encoding": "gzip",
      "clear-site-data": '"storage"',
      "set-cookie": [
        "plimsa_web_session=s%2F1; Max-Age=60",
        "plimsa_web_device=d; Expires=Wed, 01 Jan 2098 00:00:00 GMT",
      ],
    });
    response.end(gzipSync("<b>moved</b>"));
  });
  // Set before the first call, because the account reads the jar once and then remembers what it
  // found.
  cookies.set("plimsa_web_device", "old");
  const answer = await ask("POST", { "accept-encoding": "zstd", "x-plimsa-client": "web" }, '{"a":1}');
  expect([answer.status, answer.body]).toEqual([302, "<b>moved</b>"]);
  expect(answer.headers).toMatchObject({
    location: "/elsewhere",
    "content-security-policy": "sandbox; default-src 'none'",
    "access-control-allow-origin": pageOrigin,
  });
  // The body arrives unpacked, so a passed-on "content-encoding" would have the browser unpack it
  // a second time.
  for (const name of ["clear-site-data", "set-cookie", "content-encoding"])
    expect(answer.headers[name]).toBeUndefined();
  // The proxy stores cookies before it begins its own answer, so the jar is already up to date
  // here. The device cookie kept its place and the session came after it.
  expect([...cookies.values()]).toEqual(["d", "s%2F1"]);
  const [{ url, headers, text }] = heard;
  expect([url, text]).toEqual(["/api/plimsa/me?a=%2F", '{"a":1}']);
  // The call left with the old device cookie, and with the service's own origin in place of the
  // page's.
  expect(headers).toMatchObject({ cookie: "plimsa_web_device=old", origin, "x-plimsa-client": "web" });
  expect(headers["accept-encoding"]).not.toContain("zstd");
  // A call that only reads carries no origin, and already has the cookies of the answer before it.
  await ask("GET");
  expect([heard[1].headers.origin, heard[1].headers.cookie]).toEqual([
    undefined,
    "plimsa_web_device=d; plimsa_web_session=s%2F1",
  ]);
});

test("foreign pages get nothing, and a service that is gone says so in a sentence", async () => {
  const { ask, service } = await openService((_, response) => response.writeHead(304).end());
  expect((await ask("GET")).status).toBe(304);
  expect((await ask("GET", { origin: "https://example.com" })).status).toBe(403);
  expect((await ask("GET", { cookie: "" })).status).toBe(403);
  // The browser's question beforehand comes without cookies and must still be permitted, unlike
  // the call above.
  const permitted = await ask("OPTIONS", { cookie: "", "access-control-request-headers": "x-plimsa-client" });
  expect(permitted.headers["access-control-allow-headers"]).toBe("x-plimsa-client");
  service.close();
  // `close` only stops new connections; one kept alive could still carry the next call.
  service.closeAllConnections();
  const { status, body } = await ask("GET");
  expect([status, JSON.parse(body).error]).toEqual([503, "offline"]);
  expect(body).toContain("still saves on this computer.");
});

test("the page hears when somebody signs in or out, not of each renewed cookie", async () => {
  let set = "plimsa_web_session=1; Max-Age=60";
  const { ask, account, changes } = await openService((_, response) =>
    response.writeHead(200, { "set-cookie": set }).end("{}"),
  );
  // This first look records that nobody is signed in. Without it the account would have nothing to
  // compare with, and the first sign-in would go untold.
  expect(await account.handlers.signedIn()).toBe(false);
  await ask("GET");
  await expect.poll(changes).toBe(1);
  set = "plimsa_web_session=2; Max-Age=60";
  await ask("GET");
  // Longer than the 250 milliseconds a notice takes, so a wrong one would have been counted by
  // now.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(changes()).toBe(1);
  // A date in the past removes the cookie, which the account takes as signing out.
  set = "plimsa_web_session=; Expires=Thu, 01 Jan 1970 00:00:00 GMT";
  await ask("GET");
  await expect.poll(changes).toBe(2);
});

test("an answer that comes after somebody has signed out doesn't sign her in again", async () => {
  let answerLate = () => {};
  const { ask, account, cookies } = await openService(async (_, response) => {
    await new Promise<void>((resolve) => (answerLate = resolve));
    response.writeHead(200, { "set-cookie": "plimsa_web_session=renewed; Max-Age=60" }).end("{}");
  });
  cookies.set("plimsa_web_session", "first");
  const asked = ask("GET");
  const before = answerLate;
  // Once the function is replaced, the service holds the call, and the account has noted its turn
  // before signing out raises it.
  await expect.poll(() => answerLate !== before).toBe(true);
  await account.handlers.signOut();
  answerLate();
  expect((await asked).status).toBe(200);
  // Looks into the jar anew, where the renewed session would stand had the late answer been
  // stored.
  expect(await account.handlers.signedIn()).toBe(false);
});
