import { pageOrigin } from "../../bridge/page-address.ts";
import { type PageStart, type StoredTexts, wire } from "../../bridge/wire.ts";
import type { Devtools } from "../devtools.ts";
import { type ChannelHandlers, linkPage, servedChannels } from "../page-link.ts";
import type { StudioServer } from "../server.ts";
import type { OpenedPage } from "../service/sign-in-window.ts";

export interface PageOptions {
  readonly server: StudioServer;
  /** Size of the interface */
  readonly scale: number;
  readonly storedTexts: () => StoredTexts;
  /** Source of the page's end of the bridge */
  readonly bridgeScript: string;
  readonly handlers: ChannelHandlers;
}

export interface PageEvents {
  /** Loading begins, perhaps of a page that never comes. */
  loading(): void;
  loaded(): void;
  /** A new page stands in the place of the old one. */
  replaced(): void;
  /** The window is asked to close; answers whether it may. */
  closing(): boolean;
  /** The page's process has died. */
  crashed(): void;
  /** Another page has opened in the browser; answers whether it may stay. */
  opened(page: OpenedPage): boolean;
  /** An address that the page wanted to open or go to */
  link(address: string): void;
  /** A warning or an error of the page's console */
  message(text: string): void;
}

/** Waits for the window's page and prepares it; `load` then lets the studio come into it. */
export async function openPage(devtools: Devtools, options: PageOptions, events: PageEvents) {
  const letGo = options.server.holdPage();
  const session = await firstPage(devtools, events.opened);
  const send = (method: string, values = {}) => devtools.send(method, values, session);
  const link = linkPage(devtools, session, options.handlers, options.server.parts);
  let reloading = false;
  let foreign: string | null = null;
  let script: { readonly identifier: string } | undefined;

  /** For every page that loads from now on */
  async function placeBridge(scale: number): Promise<void> {
    const start: PageStart = {
      served: servedChannels(options.handlers),
      scale,
      stored: options.storedTexts(),
    };
    const source = `globalThis.${wire.start}=${JSON.stringify(start)};${options.bridgeScript}`;
    const old = script;
    script = await devtools.send("Page.addScriptToEvaluateOnNewDocument", { source }, session);
    if (old) await send("Page.removeScriptToEvaluateOnNewDocument", old);
  }

  /** A page that wants to go elsewhere stays; the address is opened outside. */
  function takeForeign(): boolean {
    if (foreign === null) return false;
    if (/^https?:/.test(foreign)) events.link(foreign);
    foreign = null;
    return true;
  }

  const on = (method: string, listener: (values: Record<string, unknown>) => void) =>
    devtools.on(method, (values, from) => from === session && listener(values));
  on("Page.frameStartedLoading", events.loading);
  on("Page.frameStoppedLoading", events.loaded);
  on("Page.frameNavigated", ({ frame }) => {
    if ((frame as { parentId?: string }).parentId) return;
    reloading = false;
    options.server.parts.clear();
    events.replaced();
  });
  on("Page.loadEventFired", () => {
    // Before the first click or key the window would close unasked; this counts as one.
    void send("Runtime.evaluate", { expression: "0", userGesture: true });
  });
  on("Page.windowOpen", ({ url }) => events.link(String(url)));
  on("Page.frameRequestedNavigation", ({ url }) => {
    if (String(url).startsWith(`${pageOrigin}/`)) reloading = true;
    else foreign = String(url);
  });
  on("Page.javascriptDialogOpening", ({ type }) => {
    const accept = type !== "beforeunload" || reloading || (!takeForeign() && events.closing());
    send("Page.handleJavaScriptDialog", { accept }).catch(() => undefined);
  });
  on("Inspector.targetCrashed", () => events.crashed());
  on("Runtime.consoleAPICalled", (call) => {
    if (call.type === "warning" || call.type === "error") events.message(consoleText(call));
  });
  on("Runtime.exceptionThrown", ({ exceptionDetails }) => {
    const { exception, text } = exceptionDetails as { exception?: { description?: string }; text: string };
    events.message((exception?.description ?? text).slice(0, 600));
  });

  const { cookie, serviceCookie } = options.server;
  const prepared = Promise.all([
    serviceCookie && send("Network.setCookie", serviceCookie),
    send("Page.enable"),
    send("Runtime.enable"),
    send("Inspector.enable"),
    send("Runtime.addBinding", { name: wire.send }),
    placeBridge(options.scale),
    send("Emulation.setEmulatedMedia", { features: [{ name: "prefers-color-scheme", value: "dark" }] }),
    devtools.send("Browser.grantPermissions", { origin: pageOrigin, permissions }),
  ]);
  // Sent last: its answer says that the browser has taken them all. Their own answers come later, from the process of
  // the empty page, and what they ask for holds for the next page without them.
  await send("Network.setCookie", cookie);

  return {
    ...link,
    send,
    placeBridge,
    async load(): Promise<void> {
      // A new window has an empty page of its own.
      const isStudio = () => link.evaluate(`"${wire.receive}" in globalThis`).catch(() => false);
      const shown = new Promise<void>((resolve) =>
        on("Page.domContentEventFired", () => void isStudio().then((found) => found && resolve())),
      );
      letGo();
      await Promise.all([shown, prepared]);
    },
    async painted(): Promise<void> {
      const frames = "new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))";
      const tooLong = new Promise((resolve) => setTimeout(resolve, 2000));
      await Promise.race([link.evaluate(frames, { awaitPromise: true }), tooLong]).catch(() => undefined);
    },
    async reload(): Promise<void> {
      reloading = true;
      await send("Page.reload");
    },
  };
}

const permissions = [
  "localFonts",
  "clipboardReadWrite",
  "clipboardSanitizedWrite",
  "durableStorage",
  "audioCapture",
  "videoCapture",
];

/** The page of the app window. Whatever else opens a window is closed again, unless somebody waits for it. */
function firstPage(devtools: Devtools, mayStay: (page: OpenedPage) => boolean): Promise<string> {
  return new Promise((resolve, reject) => {
    let found = false;
    devtools.on("Target.attachedToTarget", ({ targetInfo, sessionId }) => {
      const { type, targetId } = targetInfo as { type: string; targetId: string };
      // Without this, whoever opened the target hangs.
      devtools.send("Runtime.runIfWaitingForDebugger", {}, String(sessionId)).catch(() => undefined);
      if (type !== "page") return;
      if (!found) resolve(String(sessionId));
      else if (!mayStay({ targetId, session: String(sessionId) }))
        devtools.send("Target.closeTarget", { targetId }).catch(() => undefined);
      found = true;
    });
    devtools
      .send("Target.setAutoAttach", { autoAttach: true, waitForDebuggerOnStart: false, flatten: true })
      .catch(reject);
  });
}

interface ConsoleCall {
  readonly args?: readonly { readonly value?: unknown; readonly description?: string }[];
  readonly stackTrace?: {
    readonly callFrames: readonly { readonly url: string; readonly lineNumber: number }[];
  };
}

/** The message's beginning, with file and line */
function consoleText({ args = [], stackTrace }: ConsoleCall): string {
  const text = args.map(({ value, description }) => String(value ?? description)).join(" ");
  const at = stackTrace?.callFrames[0];
  return text.slice(0, 600) + (at ? ` (${at.url.split("/").at(-1)}:${at.lineNumber + 1})` : "");
}
