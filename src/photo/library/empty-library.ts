import { deleteLibraryPhotos, listLibraryPhotos } from "./library-store.ts";

/** For tests: those that run one after another share a database, and find what the last one has left. */
export const emptyLibrary = async (): Promise<void> =>
  deleteLibraryPhotos((await listLibraryPhotos()).map(({ id }) => id));
