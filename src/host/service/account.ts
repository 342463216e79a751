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

/** Keeps the service's cookies where the sign-in window has them, in the browser's own jar. The page never sees one. */
export function createAccount(hooks: AccountHooks) {
  const { origin } = hooks;
  const url = `${origin}/api/plimsa/`;
  const loginAddress = `${origin}/plimsa?from=vemble-desktop`;
  let signedInBefore: boolean | null = null;
  let telling: NodeJS.Timeout | undefined;
  let login: SignInWindow | null = null;

  const send = <Result>(method: string, values: Record<string, unknown>): Promise<Result> => {
    const browser = hooks.browser();
    if (!browser) return Promise.reject(new Error("No window is open."));
    return browser.devtools.send<Result>(method, values, browser.session);
  };

  const cookies = (): Promise<readonly { readonly name: string; readonly value: string }[]> =>
    send<{ cookies: { name: string; value: string }[] }>("Network.getCookies", { urls: [url] }).then(
      (answer) => answer.cookies,
      () => [],
    );

  const remove = (name: string) => send("Network.deleteCookies", { name, url }).catch(() => undefined);

  const signedIn = async (): Promise<boolean> =>
    (await cookies()).some(({ name }) => signInCookies.includes(name));

  function tell(): void {
    clearTimeout(telling);
    telling = setTimeout(hooks.changed, tellAfter);
  }

  /** A renewed cookie is no news: only who signs in or out is. */
  async function follow(): Promise<boolean> {
    const now = await signedIn();
    if (signedInBefore !== null && now !== signedInBefore) tell();
    signedInBefore = now;
    return now;
  }

  async function store(lines: readonly string[]): Promise<void> {
    const set = lines.flatMap((line) => parseSetCookie(line) ?? []);
    for (const { expires, path, ...cookie } of set) {
      const place = { path, url: origin + path };
      const gone = expires !== null && expires <= Date.now() / 1000;
      const values = { ...cookie, ...place, ...(expires !== null && { expires }) };
      await (gone
        ? send("Network.deleteCookies", { name: cookie.name, ...place })
        : send("Network.setCookie", values)
      ).catch(() => undefined);
    }
    if (set.some(({ name }) => signInCookies.includes(name))) void follow();
  }

  async function openLogin(): Promise<void> {
    if (login) return login.focus();
    const browser = hooks.browser();
    if (!browser) return;
    // A session that has ended would look like one that begins.
    await Promise.all(signInCookies.map(remove));
    signedInBefore = false;
    const opened = createSignInWindow(browser.devtools, browser.session, {
      address: loginAddress,
      providers: hooks.providers,
      link: hooks.link,
      closed() {
        clearInterval(looking);
        login = null;
        void follow().then(tell);
      },
    });
    login = opened;
    // Cookies tell nobody that they have changed.
    const looking = setInterval(async () => {
      if (!(await follow())) return;
      clearInterval(looking);
      setTimeout(() => login === opened && opened.close(), closeAfter);
    }, lookEvery);
  }

  const handlers: HostMembers<typeof desktopChannels>["account"] = {
    signIn: openLogin,
    async signOut() {
      await Promise.all([...signInCookies, deviceCookie].map(remove));
      // Of the service alone: the studio's own store lies under another name.
      const storageTypes = "local_storage,indexeddb,cache_storage,service_workers,file_systems";
      await send("Storage.clearDataForOrigin", { origin, storageTypes }).catch(() => undefined);
      signedInBefore = false;
      tell();
    },
    signedIn: follow,
    closeLogin: () => login?.close(),
  };

  return {
    cookies,
    store,
    handlers,
    /** Is it the sign-in window that opens this address, rather than the system's browser? */
    opens: (address: string): boolean => login !== null && address === loginAddress,
    takes: (page: OpenedPage): boolean => login?.takes(page) ?? false,
    /** The browser has gone, and with it the sign-in window. */
    windowClosed(): void {
      login = null;
    },
  };
}

export type Account = ReturnType<typeof createAccount>;
