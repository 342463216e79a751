import { sniffPictureType } from "../base/picture-type.ts";
import { desktop } from "../bridge/desktop.ts";
import { createDatabase } from "./database.ts";
import type { PlaceOnDisk } from "./picture-places.ts";

/** Where pictures outlive the page: what stored versions, templates, uploads and brushes refer to. */
export interface PictureArchive {
  read(id: string): Promise<Blob | null>;
  /** `place`: where a file holds the same picture */
  write(id: string, picture: Blob, place?: PlaceOnDisk): Promise<void>;
  remove(id: string): Promise<void>;
  ids(): Promise<string[]>;
}

/** Files of the host, one a picture; in a plain browser, which has none, the browser's own database. */
export function createPictureArchive(shelf = "pictures"): PictureArchive {
  const { library } = desktop();
  const inBrowser = browserArchive(shelf);
  if (!library) return inBrowser;
  return {
    async read(id) {
      const file = await library.read(shelf, id);
      if (!file) return inBrowser.read(id);
      const beginning = new Uint8Array(await file.slice(0, 4096).arrayBuffer());
      return file.slice(0, file.size, sniffPictureType(beginning) ?? "image/png");
    },
    write(id, picture, place) {
      if (!place || place.end - place.start !== picture.size) return library.write(shelf, id, picture);
      const { path: of, start: from, crc } = place;
      const kept = [{ start: 0, end: picture.size, from, crc }];
      return library.write(shelf, id, { data: picture, of, kept });
    },
    async remove(id) {
      await library.remove(shelf, id);
      await inBrowser.remove(id);
    },
    // Earlier versions kept them in the browser's database, and they are still found there.
    ids: async () => [...new Set([...(await library.names(shelf)), ...(await inBrowser.ids())])],
  };
}

function browserArchive(shelf: string): PictureArchive {
  const database = createDatabase({
    name: `vemble-${shelf}`,
    version: 1,
    upgrade: (created) => created.createObjectStore("pictures"),
  });
  const run = async <Result>(
    mode: IDBTransactionMode,
    work: (store: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result> => {
    const request = await database.run("pictures", mode, "Local Vemble data could not be saved.", work);
    return request.result;
  };
  return {
    read: async (id) => ((await run("readonly", (store) => store.get(id))) as Blob | undefined) ?? null,
    write: async (id, picture) => void (await run("readwrite", (store) => store.put(picture, id))),
    remove: async (id) => void (await run("readwrite", (store) => store.delete(id))),
    ids: async () => (await run("readonly", (store) => store.getAllKeys())).map(String),
  };
}
