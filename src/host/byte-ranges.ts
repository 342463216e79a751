import type { Answer } from "./answer.ts";
import { sliceBlob } from "./files/disk-blob.ts";

/**
 * Bytes that a request without an end gets. Media elements ask that way and then read slowly: with whole files, six of
 * them would hold all connections of the browser, and nothing could be saved meanwhile.
 */
const openEnded = 2 ** 22;

/** The part of an answer that was asked for; without a range, or with one that can't be read, all of it. */
export function inRange(answer: Answer, range: string | undefined): Answer {
  const { status, body, headers } = answer;
  if (status !== 200 || body === undefined || typeof body === "string") return answer;
  const size = body instanceof Blob ? body.size : body.length;
  const open = { ...headers, "accept-ranges": "bytes" };
  const [, first = "", last = ""] = /^bytes=(\d*)-(\d*)$/.exec(range?.trim() ?? "") ?? [];
  if (!first && !last) return { ...answer, headers: open };

  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const wanted = first && last ? Number(last) + 1 : first ? start + openEnded : size;
  const end = Math.min(size, wanted);
  if (start >= end)
    return { status: 416, headers: { ...open, "content-range": `bytes */${size}` }, body: "" };
  return {
    status: 206,
    headers: { ...open, "content-range": `bytes ${start}-${end - 1}/${size}` },
    body: body instanceof Blob ? sliceBlob(body, start, end) : body.subarray(start, end),
  };
}
