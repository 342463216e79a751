import type { IncomingMessage } from "node:http";

export interface Answer {
  readonly status: number;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array | Blob;
}

/** Answers one path (with its query), or null to leave it to the next. */
export type Route = (address: URL, request: IncomingMessage) => Promise<Answer | null> | Answer | null;

export const notFound: Answer = { status: 404, headers: { "content-type": "text/plain" }, body: "Not found" };
