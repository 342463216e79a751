/*
 * Gathers the host's storage report and the browser's own estimate, and lets pages ask for both
 * again.
 */
import { useCallback, useEffect, useState } from "react";
import { desktop } from "../../bridge/desktop.ts";
import type { StorageReport } from "../../bridge/records.ts";

export interface StorageFigures {
  readonly report: StorageReport | null;
  /** Bytes that the page's own databases take */
  readonly ownData: number | undefined;
  refresh(): void;
}

/** The last answers stay when a later request fails. */
export function useStorageFigures(): StorageFigures {
  const [report, setReport] = useState<StorageReport | null>(null);
  const [ownData, setOwnData] = useState<number>();
  // The two requests are independent, so one can fail or lag without holding up the other. The
  // empty dependency list keeps `refresh` the same function, so the effect below asks only on
  // mounting.
  const refresh = useCallback(() => {
    const ignored = () => undefined;
    desktop().storage().then(setReport).catch(ignored);
    navigator.storage
      ?.estimate()
      .then(({ usage }) => setOwnData(usage))
      .catch(ignored);
  }, []);
  useEffect(refresh, [refresh]);
  return { report, ownData, refresh };
}
