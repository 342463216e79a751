/** Where pictures outlive the page: what stored versions, templates, uploads and brushes refer to. */
export interface PictureArchive {
  read(id: string): Promise<Blob | null>;
  write(id: string, picture: Blob): Promise<void>;
  remove(id: string): Promise<void>;
  ids(): Promise<string[]>;
}

const databaseName = "vemble-pictures";
const storeName = "pictures";

export function createPictureArchive(): PictureArchive {
  let opening: Promise<IDBDatabase> | null = null;
  const open = () => {
    opening ??= new Promise<IDBDatabase>((resolve, reject) => {
      const request = indexedDB.open(databaseName, 1);
      request.onupgradeneeded = () => request.result.createObjectStore(storeName);
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    }).catch((error) => {
      opening = null;
      throw error;
    });
    return opening;
  };
  const run = async <Result>(
    mode: IDBTransactionMode,
    work: (store: IDBObjectStore) => IDBRequest<Result>,
  ) => {
    const database = await open();
    return new Promise<Result>((resolve, reject) => {
      const transaction = database.transaction(storeName, mode);
      const request = work(transaction.objectStore(storeName));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
      transaction.onerror = () => reject(transaction.error);
    });
  };
  return {
    read: async (id) => ((await run("readonly", (store) => store.get(id))) as Blob | undefined) ?? null,
    write: async (id, picture) => void (await run("readwrite", (store) => store.put(picture, id))),
    remove: async (id) => void (await run("readwrite", (store) => store.delete(id))),
    ids: async () => (await run("readonly", (store) => store.getAllKeys())).map(String),
  };
}
