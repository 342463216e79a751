export interface DatabaseOptions {
  readonly name: string;
  readonly version: number;
  /** Creates what is missing; what exists is kept. */
  upgrade(database: IDBDatabase, transaction: IDBTransaction): void;
}

const closeOthers = "Close other Vemble tabs, then try again.";

/** One connection to a database of the browser, opened with the first use. */
export function createDatabase({ name, version, upgrade }: DatabaseOptions) {
  let opening: Promise<IDBDatabase> | null = null;

  const open = (): Promise<IDBDatabase> => {
    opening ??= connect().catch((error) => {
      opening = null;
      throw error;
    });
    return opening;
  };

  const connect = () =>
    new Promise<IDBDatabase>((resolve, reject) => {
      if (typeof indexedDB === "undefined") throw new Error("Local browser storage is unavailable.");
      const request = indexedDB.open(name, version);
      request.onupgradeneeded = () => upgrade(request.result, request.transaction!);
      request.onblocked = () => reject(new Error(closeOthers));
      request.onerror = () =>
        reject(new Error(request.error?.message || "Local browser storage could not be opened."));
      request.onsuccess = () => {
        const database = request.result;
        const forget = () => {
          database.close();
          opening = null;
        };
        database.onversionchange = forget;
        database.onclose = forget;
        resolve(database);
      };
    });

  /**
   * One transaction on one store. Resolves with what `work` returned once everything is written; a failure undoes
   * it all and gives the database's own sentence, else the fallback. `durability`: "strict" for what must outlast a
   * power cut in the next minute
   */
  async function run<Result>(
    storeName: string,
    mode: IDBTransactionMode,
    fallback: string,
    work: (store: IDBObjectStore) => Result,
    durability: IDBTransactionDurability = "default",
  ): Promise<Result> {
    const database = await open();
    return new Promise<Result>((resolve, reject) => {
      const transaction = database.transaction(storeName, mode, { durability });
      const fail = () => reject(new Error(transaction.error?.message || fallback));
      transaction.onabort = fail;
      transaction.onerror = fail;
      let result: Result;
      transaction.oncomplete = () => resolve(result);
      try {
        result = work(transaction.objectStore(storeName));
      } catch (error) {
        transaction.abort();
        reject(error);
      }
    });
  }

  return { run };
}

/** Visits record after record, so that a store full of designs never fills one long task. */
export function eachRecord<Item>(
  source: IDBObjectStore | IDBIndex,
  visit: (record: Item, cursor: IDBCursorWithValue) => void,
  query?: IDBValidKey,
): void {
  const request = source.openCursor(query);
  request.onsuccess = () => {
    const cursor = request.result;
    if (!cursor) return;
    visit(cursor.value as Item, cursor);
    cursor.continue();
  };
}
