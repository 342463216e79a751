// Runs in the page before the page's own scripts and places the bridge object there.
import { blobOf } from "../base/blob-of.ts";
import { createEmitter } from "../base/emitter.ts";
import { createKeyedQueue } from "../base/queue.ts";
import {
  type Channel,
  type ChannelKind,
  commonChannels,
  desktopChannels,
  innerChannels,
  type PageMembers,
  type VembleDesktop,
} from "./channels.ts";
import { createDialogDrawer } from "./drawn/dialogs.ts";
import { applyInterfaceScale } from "./interface-scale.ts";
import { installMenuKeys } from "./page-keys.ts";
import { keepStoredTexts } from "./page-stored.ts";
import { guardWindow } from "./page-window.ts";
import type { ByteRange } from "./records.ts";
import { textBlob } from "./text-blob.ts";
import {
  type Call,
  type Delivery,
  type Packed,
  type PageStart,
  type Part,
  type PartKind,
  pack,
  unpack,
  wire,
} from "./wire.ts";

type Receive = (
  delivery: Delivery | { file: string } | { field: string },
) => File | HTMLInputElement | undefined;
const scope = globalThis as unknown as Record<string, unknown>;
const post = scope[wire.send] as (text: string) => void;
const start = scope[wire.start] as PageStart;
delete scope[wire.send];
delete scope[wire.start];
const { fetch } = globalThis;

/** Tells calls of this load from those of the page before it */
const load = crypto.randomUUID().slice(0, 8);
const answers = new Map<string, { resolve(value: unknown): void; reject(error: Error): void }>();
const events = new Map<string, ReturnType<typeof createEmitter<unknown[]>>>();
const inOrder = createKeyedQueue();
const files = new Map<string, File>();
/** Into which the host lays a file */
const fields = new Map<string, HTMLInputElement>();
let calls = 0;

const listenersOf = (channel: string) => {
  const known = events.get(channel);
  if (known) return known;
  const emitter = createEmitter<unknown[]>();
  events.set(channel, emitter);
  return emitter;
};

/** Blobs by their tokens, until the host has answered the call that brought them */
const offered = new Map<string, Blob>();

/** A blob stays here and is only named: the host asks for it when it can write it down. */
async function putPart(part: Part): Promise<readonly string[]> {
  const token = `${load}-${++calls}`;
  if (part instanceof Blob) offered.set(token, part);
  // As a blob too: the browser sends bytes from the page's memory slowly, and crashes over 256 MB.
  else if (
    !(await sendPart(token, typeof part === "string" ? await textBlob(part) : new Blob([part as BlobPart])))
  )
    throw new Error("Vemble ran out of memory for this file.");
  return [token];
}

const sendPart = (token: string, body: Blob): Promise<boolean> =>
  fetch(wire.parts + token, { method: "PUT", body }).then(
    ({ ok }) => ok,
    () => false,
  );

/** Where the host waits for something that can't be read any more, it must hear of it. */
async function sendOffered(token: string, name: string, parts: readonly ByteRange[]): Promise<void> {
  const blob = offered.get(token);
  if (!blob || !(await sendPart(name, new Blob(parts.map(({ start, end }) => blob.slice(start, end))))))
    await fetch(wire.parts + name, { method: "DELETE" }).catch(() => undefined);
}

const getPart = (tokens: readonly string[], kind: PartKind): Promise<Uint8Array | Blob> =>
  fetchPart(tokens, kind).catch((cause) => {
    throw new Error("The file couldn't be read to its end.", { cause });
  });

async function fetchPart(tokens: readonly string[], kind: PartKind): Promise<Uint8Array | Blob> {
  const answers = await Promise.all(tokens.map((token) => fetch(wire.parts + token)));
  const refused = answers.find(({ ok }) => !ok);
  if (refused) throw new Error(refused.statusText);
  if (kind !== "blob") return new Uint8Array(await answers[0].arrayBuffer());
  return new Blob(await Promise.all(answers.map(blobOf)));
}

/** Calls of one lane leave in order, though the heavy parts of one may take a while: a removal never overtakes. */
function callHost(lane: string, channel: string, id: string | undefined, values: unknown[]): Promise<Packed> {
  while (values.length && values.at(-1) === undefined) values.pop();
  return inOrder(lane, async () => {
    const call: Call = { channel, id, values: await pack(values, putPart) };
    post(JSON.stringify(call));
    return call.values;
  });
}

async function request(lane: string, channel: string, values: unknown[]): Promise<unknown> {
  const id = `${load}-${++calls}`;
  const answer = new Promise((resolve, reject) => {
    answers.set(id, { resolve, reject });
  });
  answer.catch(() => undefined);
  const sent = await callHost(lane, channel, id, values);
  try {
    return await answer;
  } finally {
    for (const token of (sent.parts ?? []).flatMap(({ tokens }) => tokens)) offered.delete(token);
  }
}

const receive: Receive = (delivery) => {
  if ("file" in delivery) return files.get(delivery.file);
  if ("field" in delivery) return fields.get(delivery.field);
  if ("send" in delivery) {
    void sendOffered(delivery.send, delivery.as, delivery.parts);
  } else if ("event" in delivery) {
    emit(delivery.event, ...delivery.values);
  } else {
    const waiting = answers.get(delivery.answer);
    answers.delete(delivery.answer);
    if ("error" in delivery) waiting?.reject(new Error(delivery.error));
    else if (waiting) unpack(delivery.value, getPart).then(waiting.resolve, waiting.reject);
  }
};

function emit(channel: string, ...values: unknown[]): void {
  const listeners = listenersOf(channel);
  if (channel === commonChannels.onCloseRequest.name) inner.closeHeard(listeners.size);
  listeners.emit(...values);
}

type Table = { readonly [name: string]: Channel<ChannelKind, unknown> | Table };

function members(table: Table, lane: string, served: (channel: string) => boolean): Record<string, unknown> {
  const made: Record<string, unknown> = {};
  for (const [name, entry] of Object.entries(table)) {
    const own = lane || name;
    if (!isChannel(entry)) {
      const group = members(entry, own, served);
      if (Object.keys(group).length) made[name] = Object.freeze(group);
    } else if (served(entry.name)) {
      made[name] = memberOf(entry, own);
    }
  }
  return made;
}

const isChannel = (entry: Channel<ChannelKind, unknown> | Table): entry is Channel<ChannelKind, unknown> =>
  typeof entry.name === "string";

function memberOf({ kind, name }: Channel<ChannelKind, unknown>, lane: string) {
  if (kind === "request") return (...values: unknown[]) => request(lane, name, values);
  if (kind === "notice") return (...values: unknown[]) => void callHost(lane, name, undefined, values);
  return (listener: (...values: unknown[]) => void) => listenersOf(name).on(listener);
}

const inner = members(innerChannels, "", () => true) as PageMembers<typeof innerChannels>;
const bridge = {
  ...members(commonChannels, "", () => true),
  ...members(desktopChannels, "", (channel) => start.served.includes(channel)),
  async pathForFile(file: File) {
    const token = String(++calls);
    files.set(token, file);
    return inner
      .pathForFile(token)
      .catch(() => null)
      .finally(() => files.delete(token));
  },
  async lendFile(path: string) {
    const token = String(++calls);
    const field = Object.assign(document.createElement("input"), { type: "file" });
    fields.set(token, field);
    try {
      const found = await inner.lendFile(path, token);
      const data = field.files?.[0];
      return found && data ? { ...found, data } : null;
    } finally {
      fields.delete(token);
    }
  },
} as VembleDesktop;

inner.onDialog(createDialogDrawer(inner.dialogAnswer, inner));
inner.onScale(applyInterfaceScale);
const setMenu = installMenuKeys(inner.menuItem, (id) => emit(commonChannels.onCommand.name, id));
const complete: VembleDesktop = {
  ...bridge,
  setMenu(model) {
    setMenu(model);
    bridge.setMenu(model);
  },
};
Object.defineProperty(globalThis, wire.receive, { value: receive });
Object.defineProperty(globalThis, "vembleDesktop", { value: Object.freeze(complete), enumerable: true });
applyInterfaceScale(start.scale);
keepStoredTexts(start.stored, inner.stored);
guardWindow({
  moved: inner.moved,
  focus: (focused) => emit(commonChannels.onFocus.name, focused),
  fullscreen: (fullscreen) => emit(commonChannels.onFullscreen.name, fullscreen),
});
