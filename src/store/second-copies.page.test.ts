import { expect, test, vi } from "vitest";
import { writeWaiting } from "../base/waiting-writes.ts";
import { createBrowserFallback } from "../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../bridge/channels.ts";
import { createDatabase } from "./database.ts";
import { recordsCameBack, secondCopies } from "./second-copies.ts";

/** The host's shelves, as a map of its files */
const files = new Map<string, Blob>();
const library = {
  names: async (shelf: string) =>
    [...files.keys()].filter((key) => key.startsWith(`${shelf}/`)).map((key) => key.slice(shelf.length + 1)),
  read: async (shelf: string, name: string) => files.get(`${shelf}/${name}`) ?? null,
  write: async (shelf: string, name: string, content: unknown) =>
    void files.set(`${shelf}/${name}`, content as Blob),
  remove: async (shelf: string, name: string) => void files.delete(`${shelf}/${name}`),
};
globalThis.vembleDesktop = { ...createBrowserFallback(), library } as VembleDesktop;

const openStore = () => {
  const database = createDatabase({
    name: "second-copies-test",
    version: 1,
    upgrade: (created) => created.createObjectStore("fonts", { keyPath: "id" }),
  });
  const copies = secondCopies(database, "test");
  return {
    copies,
    async put(record: { id: string }) {
      await copies.ready("fonts");
      await database.run("fonts", "readwrite", "", (store) => void store.put(record));
      copies.keep("fonts", record);
    },
    async all() {
      await copies.ready("fonts");
      return (await database.run("fonts", "readonly", "", (store) => store.getAll())).result;
    },
    clear: () => database.run("fonts", "readwrite", "", (store) => void store.clear()),
  };
};

test("records come back when the database has lost them, and what was deleted stays deleted", async () => {
  const heard = vi.fn();
  recordsCameBack.on(heard);
  const first = openStore();
  const font = { id: "one/é", family: "Moth", data: new Uint8Array([10, 0, 255, 10]).buffer };
  await first.put(font);
  await first.put({ id: "two" });
  await vi.waitUntil(() => files.size === 2, { timeout: 60_000 });
  await first.copies.forget("fonts", "two");
  await first.clear();

  const later = openStore();
  const [record, ...others] = await later.all();
  expect([record.family, [...new Uint8Array(record.data)], others]).toEqual(["Moth", [10, 0, 255, 10], []]);
  expect(heard).toHaveBeenCalledExactlyOnceWith(1);
  expect(await openStore().all()).toHaveLength(1);
});

test("a window that closes at once leaves no copy older than its record", async () => {
  const { put, clear } = openStore();
  await put({ id: "three", stars: 1 } as { id: string });
  await writeWaiting();
  await put({ id: "three", stars: 5 } as { id: string });
  await writeWaiting();
  await clear();
  expect((await openStore().all()).find(({ id }) => id === "three")).toEqual({ id: "three", stars: 5 });
});
