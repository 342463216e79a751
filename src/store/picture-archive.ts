import { createDatabase } from "./database.ts";

/** Where pictures outlive the page: what stored versions, templates, uploads and brushes refer to. */
export interface PictureArchive {
  read(id: string): Promise<Blob | null>;
  write(id: string, picture: Blob): Promise<void>;
  remove(id: string): Promise<void>;
  ids(): Promise<string[]>;
}

export function createPictureArchive(): PictureArchive {
  const database = createDatabase({
    name: "vemble-pictures",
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
