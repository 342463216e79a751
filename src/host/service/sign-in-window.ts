import type { Devtools } from "../devtools.ts";

/** A page of the browser that has just opened */
export interface OpenedPage {
  readonly targetId: string;
  readonly session: string;
}

interface SignInOptions {
  readonly address: string;
  /** Origins whose pages may open from it; "https://*.name" stands for any name before that domain */
  readonly providers: readonly string[];
  /** Every other address that it opens */
  link(address: string): void;
  closed(): void;
}

const [width, height] = [520, 760];

/** Without an opener, the pages can't reach each other. */
const openScript = (address: string) =>
  `window.open(${JSON.stringify(address)}, "_blank", "popup,noopener"), [screenX, screenY, outerWidth, outerHeight]`;

/**
 * The service's own sign-in page in a bare window of the same browser. It has the cookies, and nothing of the
 * studio's: the bridge is only laid into the page of the main window.
 */
export function createSignInWindow(devtools: Devtools, main: string, options: SignInOptions) {
  let own: OpenedPage | null = null;
  /** The next page that opens is expected: the window itself, or a provider's page. */
  let expected = true;
  devtools.on("Page.windowOpen", ({ url }, session) => {
    if (!own || session !== own.session) return;
    expected = options.providers.some((provider) => isFrom(provider, String(url)));
    if (!expected) options.link(String(url));
  });
  devtools.on("Target.detachedFromTarget", ({ sessionId }) => {
    if (!own || sessionId !== own.session) return;
    own = null;
    options.closed();
  });
  const opening = devtools.send<{ result: { value: number[] } }>(
    "Runtime.evaluate",
    { expression: openScript(options.address), userGesture: true, returnByValue: true },
    main,
  );
  opening.catch(() => options.closed());

  /** In the middle of the main window; the browser gives every window the size of its first one. */
  async function place({ targetId }: OpenedPage): Promise<void> {
    const [left, top, wide, high] = (await opening).result.value;
    const window = await devtools.send<{ windowId: number }>("Browser.getWindowForTarget", { targetId });
    const x = Math.round(left + (wide - width) / 2);
    const y = Math.round(top + Math.max(0, high - height) / 2);
    await devtools.send("Browser.setWindowBounds", {
      windowId: window.windowId,
      bounds: { left: x, top: y, width, height },
    });
  }

  const tell = (method: string) =>
    own && devtools.send(method, { targetId: own.targetId }).catch(() => undefined);
  return {
    /** Answers whether a page that has just opened may stay. */
    takes(page: OpenedPage): boolean {
      const stays = expected;
      expected = false;
      if (!stays) return false;
      if (!own) {
        own = page;
        devtools.send("Page.enable", {}, page.session).catch(() => undefined);
      }
      place(page).catch(() => undefined);
      return true;
    },
    focus: () => void tell("Target.activateTarget"),
    close: () => void tell("Target.closeTarget"),
  };
}

export type SignInWindow = ReturnType<typeof createSignInWindow>;

export function isFrom(provider: string, address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { origin, protocol, hostname } = new URL(address);
  if (protocol !== "https:") return false;
  const [, domain] = /^https:\/\/\*\.(.+)$/.exec(provider) ?? [];
  return domain ? hostname.endsWith(`.${domain}`) : origin === provider;
}
