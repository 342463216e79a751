import type * as DesignFiles from "../../formats/design-files.ts";

/** Readers and writers are fetched with the first design, or before by whoever has time. */
export const fetchDesignFiles = (): Promise<typeof DesignFiles> => import("../../formats/design-files.ts");

export const readDesignFile: typeof DesignFiles.readDesignFile = async (...file) => {
  // The page has time for them while workers read the file.
  void import("../design-fonts.ts").then((fonts) => fonts.startDesignFonts()).catch(console.error);
  return (await fetchDesignFiles()).readDesignFile(...file);
};

export const writeOver: typeof DesignFiles.writeOver = async (...file) =>
  (await fetchDesignFiles()).writeOver(...file);

export const writeDesignFile: typeof DesignFiles.writeDesignFile = async (...design) =>
  (await fetchDesignFiles()).writeDesignFile(...design);
