/*
 * Checks what the shelves store holds after successive reads, the last of which fails.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { readShelves, shelves } from "./shelves.ts";

test("a book that was put onto the shelves elsewhere is there at the next look, and none goes without a connection", async () => {
  onTestFinished(() => void vi.unstubAllGlobals());
  const known = () => shelves.get().books?.map(({ id }) => id);
  // The rows share one store and depend on their order: the failing read must still find "salt"
  // from the row before.
  for (const [answer, wanted] of [
    ['{"books":[]}', []],
    ['{"books":[{"id":"salt"}]}', ["salt"]],
    [null, ["salt"]],
  ] as const) {
    vi.stubGlobal("fetch", async () => {
      if (answer === null) throw new TypeError("Failed to fetch");
      return new Response(answer);
    });
    await readShelves();
    expect(known()).toEqual(wanted);
  }
});
