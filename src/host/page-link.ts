/*
 * Joins host and page over the browser's debugging connection. A call arrives as the JSON payload
 * of a binding, finds its handler by channel name and is answered by evaluating an expression in
 * the page; events take the same way out. Binary values are named by tokens and come in through
 * `parts`, blobs only by the ranges asked for. The handlers are first flattened into a map by
 * walking them beside the channel tables, and that map also settles which channels are served.
 */
import type { Readable } from "node:stream";
import { errorText } from "../base/error-text.ts";
import {
  type Channel,
  type ChannelKind,
  commonChannels,
  desktopChannels,
  type HostMembers,
  innerChannels,
} from "../bridge/channels.ts";
import type { ByteRange } from "../bridge/records.ts";
import { type Call, type Delivery, type PartKind, pack, unpack, wire } from "../bridge/wire.ts";
import type { Devtools } from "./devtools.ts";
import { PageBlob } from "./files/page-blob.ts";
import type { StudioServer } from "./server.ts";

/** The host's answers, in the shape of the channel table; of the optional groups those that are built. */
export type Handlers = HostMembers<typeof commonChannels> &
  Partial<HostMembers<typeof desktopChannels>> &
  HostMembers<typeof innerChannels>;

type Handler = (...values: unknown[]) => unknown;
export type ChannelHandlers = ReadonlyMap<string, Handler>;
type Table = { readonly [name: string]: Channel<ChannelKind, unknown> | Table };

/** Handlers by channel name. */
export function handlersByChannel(handlers: Handlers): ChannelHandlers {
  const found = new Map<string, Handler>();
  // Walks table and handlers in step: the function at `handlers.account.signedIn` is stored under
  // the name that `desktopChannels.account.signedIn` carries.
  const collect = (table: Table, tree: Record<string, unknown>) => {
    for (const [name, entry] of Object.entries(table)) {
      const part = tree[name];
      // An optional group that isn't built ends here; a call to one of its channels later finds no
      // handler and gets the error in `answer`.
      if (part === undefined) continue;
      // A channel has a string as its name. In a group, `name` is missing or a further entry, so
      // the walk goes deeper.
      if (typeof entry.name === "string") found.set(entry.name, part as Handler);
      else collect(entry as Table, part as Record<string, unknown>);
    }
  };
  for (const table of [commonChannels, desktopChannels, innerChannels]) {
    collect(table, handlers as unknown as Record<string, unknown>);
  }
  return found;
}

/** Events without a group, after the call that brings them about */
const lone = [
  [desktopChannels.account.signedIn, desktopChannels.onAccountChanged],
  [desktopChannels.watchFolder, desktopChannels.onFolderFiles],
];

/** The channels that the page may use: those with a handler, and the events that belong to them. */
export function servedChannels(handlers: ChannelHandlers): string[] {
  const served = new Set(handlers.keys());
  for (const group of Object.values(desktopChannels) as (Channel<ChannelKind, unknown> | Table)[]) {
    // A channel outside the groups is served only through its own handler or through `lone`.
    if (typeof group.name === "string") continue;
    const members = Object.values(group) as Channel<ChannelKind, unknown>[];
    // Events have no handler to be found by, so one handled member brings in every name of its
    // group.
    if (members.some(({ name }) => served.has(name))) for (const { name } of members) served.add(name);
  }
  for (const [call, event] of lone) if (served.has(call.name)) served.add(event.name);
  return [...served];
}

type EventChannel = Channel<"event", (...values: never[]) => void>;
/**
 * Recovers the values that an event carries, so that `emit` is checked against the very channel it
 * is given.
 */
type EventValues<Event> = Event extends Channel<"event", (...values: infer Values) => void> ? Values : never;

/** The host's end of the bridge: answers the page's calls and tells it events. */
export function linkPage(
  devtools: Devtools,
  session: string,
  handlers: ChannelHandlers,
  parts: StudioServer["parts"],
) {
  // One connection can carry several sessions and bindings, so both the name and the session must
  // match before the payload is read as a call.
  devtools.on("Runtime.bindingCalled", ({ name, payload }, from) => {
    if (name === wire.send && from === session) void answer(JSON.parse(String(payload)));
  });

  async function answer({ channel, id, values }: Call): Promise<void> {
    try {
      const handler = handlers.get(channel);
      if (!handler) throw new Error("This copy of Vemble can't do that yet.");
      const result = await handler(...((await unpack(values, takePart)) as unknown[]));
      // Without an id the page expects no answer: the result is dropped and a failure is only
      // logged. Packing stands inside the `try`, so a result that can't be packed reaches the page
      // as an error.
      if (id) deliver({ answer: id, value: await pack(result, parts.put) });
    } catch (error) {
      if (id) deliver({ answer: id, error: errorText(error, "Something went wrong on this computer.") });
      else console.error(`${channel}: ${errorText(error, "failed")}`);
    }
  }

  // A blob gets a way to fetch its ranges later, under its first token; other kinds are taken out
  // of `parts` right here.
  const takePart = (tokens: readonly string[], kind: PartKind, size = 0): Uint8Array | Blob =>
    kind === "blob" ? new PageBlob(size, (wanted) => fetchBlob(tokens[0]!, wanted)) : parts.take(tokens);

  // One count for all tokens keeps names apart even when a blob is read twice at once: reading
  // `a`, `b` and `a` gives `a-1`, `b-2` and `a-3`.
  let fetched = 0;

  function fetchBlob(token: string, wanted: readonly ByteRange[]): Promise<Readable> {
    const name = `${token}-${++fetched}`;
    // Must come before the page is asked, so that the bytes are expected however soon they arrive.
    const coming = parts.expect(name);
    deliver({ send: token, as: name, parts: wanted });
    return coming;
  }

  /** A page that has gone meanwhile needs no answer. */
  function deliver(delivery: Delivery): void {
    // The `?.` passes over a page that has no receiver yet. Such a delivery is lost, not kept for
    // later.
    evaluate(`globalThis.${wire.receive}?.(${JSON.stringify(delivery)})`).catch(() => undefined);
  }

  // Gives the expression's value, or with `returnByValue: false` the id of an object that stays in
  // the page. With the option left out, an object comes back as undefined, since the browser then
  // sends only its id. An exception in the page is thrown here.
  async function evaluate(expression: string, values: Record<string, unknown> = {}): Promise<unknown> {
    const { result, exceptionDetails } = await devtools.send<{
      result: { value?: unknown; objectId?: string };
      exceptionDetails?: { exception?: { description?: string }; text: string };
    }>("Runtime.evaluate", { expression, ...values }, session);
    if (exceptionDetails) {
      throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    }
    return values.returnByValue === false ? result.objectId : result.value;
  }

  return {
    session,
    evaluate,
    emit: <Event extends EventChannel>(event: Event, ...values: EventValues<Event>) =>
      deliver({ event: event.name, values }),
    /** Lays a file into the field that the page holds under this token. */
    async fillField(token: string, path: string): Promise<void> {
      // No `?.` here, unlike in `deliver`: a page without a receiver makes the call reject.
      const expression = `${wire.receive}(${JSON.stringify({ field: token })})`;
      const objectId = await evaluate(expression, { returnByValue: false });
      await devtools.send("DOM.setFileInputFiles", { files: [path], objectId }, session);
    },
    /** The true path of a file that the page holds, or null. */
    async pathForFile(token: string): Promise<string | null> {
      const expression = `${wire.receive}(${JSON.stringify({ file: token })})`;
      const object = await evaluate(expression, { returnByValue: false });
      // Null is a plain value and has no object id, so a token without a file ends here.
      if (!object) return null;
      const { path } = await devtools.send<{ path: string }>(
        "DOM.getFileInfo",
        { objectId: object },
        session,
      );
      return path || null;
    },
  };
}
