import { expect, test } from "vitest";
import { answerWrites, type WriteExport, writeExport, writeThrough } from "./export-file.ts";

type Host = Parameters<typeof writeExport>[0];

/** A host that keeps what it is told, and fails where a test wants it to */
function host(failing?: string) {
  const told: string[] = [];
  const answer =
    (name: string, value?: unknown) =>
    async (...given: unknown[]) => {
      told.push(
        [name, ...given.slice(1).map((each) => (each instanceof Uint8Array ? each.length : each))].join(" "),
      );
      if (name === failing) throw new Error("The disk is full.");
      return value;
    };
  const calls = {
    exportBegin: answer("begin", { id: "x1", path: "/film.mp4" }),
    exportWrite: answer("write"),
    exportEnd: answer("end", "/film.mp4"),
    exportAbort: answer("abort"),
  };
  return { told, calls: calls as unknown as Host };
}
const options = { suggestedName: "film.mp4", extension: "mp4" };

/** Writes from the other end of a port, as a worker does */
async function fromWorker(write: WriteExport): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  answerWrites(port1, write);
  const far = writeThrough(port2);
  try {
    await Promise.all([far(new Uint8Array(5)), far(new Uint8Array(8), 40)]);
  } finally {
    port1.close();
  }
}

test("a film has its name only when all of it is written", async () => {
  const { told, calls } = host();
  expect(await writeExport(calls, options, fromWorker)).toBe("/film.mp4");
  expect(told).toEqual(["begin", "write 5 ", "write 8 40", "end"]);
});

test("after a failure or a stop nothing is left", async () => {
  for (const failing of ["write", "end"]) {
    const { told, calls } = host(failing);
    await expect(writeExport(calls, options, fromWorker)).rejects.toThrow("The disk is full.");
    expect(told.at(-1)).toBe("abort");
  }
  const { told, calls } = host();
  const stop = new AbortController();
  const stopped = writeExport(calls, options, async () => stop.abort(), stop.signal);
  expect([await stopped, told]).toEqual([null, ["begin", "abort"]]);
});
