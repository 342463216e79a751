import type { desktopChannels, HostMembers } from "../../bridge/channels.ts";
import type { Devtools } from "../devtools.ts";
import { parseSetCookie } from "./set-cookie.ts";
import { createSignInWindow, type OpenedPage, type SignInWindow } from "./sign-in-window.ts";

/** Either of them says that somebody is signed in. */
const signInCookies = ["plimsa_web_session", "plimsa_web_firebase"];
const deviceCookie = "plimsa_web_device";

/** Milliseconds */
const tellAfter = 250;
const lookEvery = 400;
const closeAfter = 900;
const patience = 15_000;

export interface AccountHooks {
  /** Of the service, without a slash at its end */
  readonly origin: string;
  /** The window's browser and its page; null while no window is open */
  browser(): { readonly devtools: Devtools; readonly session: string } | null;
  /** Somebody has signed in or out. */
  changed(): void;
  /** An address that belongs into the system's own browser */
  link(address: string): void;
  /** Origins of the pages by which other providers sign somebody in; "*." stands for any name before a domain */
  readonly providers: readonly string[];
}

interface Kept {
  readonly name: string;
  readonly value: string;
  /** Seconds since 1970; below zero for one that lasts until the browser ends */
  readonly expires: number;
}
type Jar = Map<string, Kept>;

/** Keeps the service's cookies where the sign-in window has them, in the browser's own jar. The page never sees one. */
export function createAccount(hooks: AccountHooks) {
  const { origin } = hooks;
  const url = `${origin}/api/plimsa/`;
  const loginAddress = `${origin}/plimsa?from=vemble-desktop`;
  let jar: Promise<Jar> | null = null;
  let signedInBefore: boolean | null = null;
  let telling: NodeJS.Timeout | undefined;
  let login: SignInWindow | null = null;
  /** While the sign-in window is open: cookies tell nobody that they have changed. */
  let looking: NodeJS.Timeout | undefined;
  let opening: Promise<void> | null = null;
  /** Grows whenever somebody signs out or begins to sign in. */
  let turn = 0;

  const send = <Result>(method: string, values: Record<string, unknown>): Promise<Result> => {
    const browser = hooks.browser();
    if (!browser) return Promise.reject(new Error("No window is open."));
    return browser.devtools.send<Result>(method, values, browser.session);
  };

  /** Asks the browser, where the sign-in window sets cookies too. */
  function read(): Promise<Jar> {
    const reading = send<{ cookies: readonly Kept[] }>("Network.getCookies", { urls: [url] }).then(
      (answer): Jar => new Map(answer.cookies.map((cookie) => [cookie.name, cookie])),
    );
    reading.catch(() => {
      if (jar === reading) jar = null;
    });
    jar = reading;
    return reading;
  }

  /** What goes along with a call: remembered, since the browser takes longer to answer than the whole way there. */
  async function cookies(): Promise<readonly Kept[]> {
    const kept = await (jar ?? read()).catch((): Jar => new Map());
    const now = Date.now() / 1000;
    return [...kept.values()].filter(({ expires }) => expires < 0 || expires > now);
  }

  const remove = (name: string) => send("Network.deleteCookies", { name, url }).catch(() => undefined);

  function tell(): void {
    clearTimeout(telling);
    telling = setTimeout(hooks.changed, tellAfter);
  }

  /** A renewed cookie is no news: only who signs in or out is. */
  async function follow(): Promise<boolean> {
    const now = (await cookies()).some(({ name }) => signInCookies.includes(name));
    if (signedInBefore !== null && now !== signedInBefore) tell();
    signedInBefore = now;
    return now;
  }

  const lookAgain = async (): Promise<boolean> => {
    await read().catch(() => undefined);
    return follow();
  };

  /**
   * Takes the cookies of one call's answer. When somebody has signed out since the call was sent, they are void: a
   * renewed session would sign her in again.
   */
  function listen(): (lines: readonly string[]) => Promise<void> {
    const sent = turn;
    return async (lines) => {
      if (sent === turn) await store(lines);
    };
  }

  /** The next call has them at once; the browser keeps them over restarts. */
  async function store(lines: readonly string[]): Promise<void> {
    const kept = await (jar ?? read()).catch((): Jar => new Map());
    for (const { expires, path, ...cookie } of lines.flatMap((line) => parseSetCookie(line) ?? [])) {
      const place = { path, url: origin + path };
      const gone = expires !== null && expires <= Date.now() / 1000;
      if (gone) kept.delete(cookie.name);
      else if (url.startsWith(place.url)) kept.set(cookie.name, { ...cookie, expires: expires ?? -1 });
      const values = { ...cookie, ...place, ...(expires !== null && { expires }) };
      void (
        gone
          ? send("Network.deleteCookies", { name: cookie.name, ...place })
          : send("Network.setCookie", values)
      ).catch(() => undefined);
    }
    void follow();
  }

  /** Pressed twice, there is still one window. */
  async function signIn(): Promise<void> {
    if (login) return login.focus();
    opening ??= openLogin().finally(() => {
      opening = null;
    });
    await opening;
  }

  async function openLogin(): Promise<void> {
    const browser = hooks.browser();
    if (!browser) return;
    // In place of the browser's own page about it
    await fetch(loginAddress, { redirect: "manual", signal: AbortSignal.timeout(patience) }).catch(() => {
      throw new Error("Vemble couldn't reach Plimsa. Check your connection, then sign in.");
    });
    // A session that has ended would look like one that begins.
    turn += 1;
    await Promise.all(signInCookies.map(remove));
    jar = null;
    signedInBefore = false;
    const opened = createSignInWindow(browser.devtools, browser.session, {
      address: loginAddress,
      providers: hooks.providers,
      link: hooks.link,
      closed() {
        clearInterval(looking);
        login = null;
        void lookAgain().then(tell);
      },
    });
    login = opened;
    looking = setInterval(async () => {
      if (!(await lookAgain())) return;
      clearInterval(looking);
      setTimeout(() => login === opened && opened.close(), closeAfter);
    }, lookEvery);
  }

  const handlers: HostMembers<typeof desktopChannels>["account"] = {
    signIn,
    async signOut() {
      turn += 1;
      await Promise.all([...signInCookies, deviceCookie].map(remove));
      // Of the service alone: the studio's own store lies under another name.
      const storageTypes = "local_storage,indexeddb,cache_storage,service_workers,file_systems";
      await send("Storage.clearDataForOrigin", { origin, storageTypes }).catch(() => undefined);
      jar = null;
      signedInBefore = false;
      tell();
    },
    signedIn: lookAgain,
    closeLogin: () => login?.close(),
  };

  return {
    cookies,
    listen,
    handlers,
    /** Is it the sign-in window that opens this address, rather than the system's browser? */
    opens: (address: string): boolean => login !== null && address === loginAddress,
    takes: (page: OpenedPage): boolean => login?.takes(page) ?? false,
    /** The browser has gone, and with it the sign-in window. */
    windowClosed(): void {
      clearInterval(looking);
      jar = null;
      login = null;
    },
  };
}

export type Account = ReturnType<typeof createAccount>;
