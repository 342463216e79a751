import type { Readable, Writable } from "node:stream";

export type Message = Readonly<Record<string, unknown>>;
export type EventListener = (values: Message, session: string | undefined) => void;

export interface Devtools {
  send<Result = Message>(method: string, values?: Message, session?: string): Promise<Result>;
  on(method: string, listener: EventListener): void;
}

/** Speaks with the browser over its debugging pipe: JSON messages, each ended by a zero byte. */
export function connectDevtools(output: Readable, input: Writable): Devtools {
  const waiting = new Map<number, { resolve(value: unknown): void; reject(error: Error): void }>();
  const listeners = new Map<string, EventListener[]>();
  let lastID = 0;
  let closed = false;
  let parts: Buffer[] = [];

  output.on("data", (data: Buffer) => {
    let start = 0;
    for (let end = data.indexOf(0); end >= 0; end = data.indexOf(0, start)) {
      parts.push(data.subarray(start, end));
      const text = (parts.length === 1 ? parts[0] : Buffer.concat(parts)).toString();
      parts = [];
      start = end + 1;
      receive(JSON.parse(text));
    }
    if (start < data.length) parts.push(data.subarray(start));
  });
  output.on("close", close);
  output.on("error", close);
  input.on("error", close);

  function close(): void {
    closed = true;
    for (const { reject } of waiting.values()) reject(new Error("The window has closed."));
    waiting.clear();
  }

  function receive(message: {
    id?: number;
    method?: string;
    params?: Message;
    result?: unknown;
    error?: { message: string };
    sessionId?: string;
  }): void {
    if (message.method) {
      for (const listener of listeners.get(message.method) ?? [])
        listener(message.params ?? {}, message.sessionId);
      return;
    }
    const request = waiting.get(message.id!);
    waiting.delete(message.id!);
    if (message.error) request?.reject(new Error(message.error.message));
    else request?.resolve(message.result);
  }

  return {
    send: <Result>(method: string, values: Message = {}, session?: string) =>
      new Promise<Result>((resolve, reject) => {
        if (closed) return reject(new Error("The window has closed."));
        const id = ++lastID;
        waiting.set(id, { resolve: resolve as (value: unknown) => void, reject });
        input.write(`${JSON.stringify({ id, method, params: values, sessionId: session })}\0`);
      }),
    on(method, listener) {
      const list = listeners.get(method) ?? [];
      listeners.set(method, [...list, listener]);
    },
  };
}
