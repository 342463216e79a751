import { useCallback, useEffect, useRef, useState } from "react";
import type { LicenceCode } from "../../design/records/index.ts";
import { useSlice } from "../../kit/index.ts";
import { account } from "../../service/account.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { CommonsItem, CommonsKind } from "../../service/api/records.ts";
import { type Failure, failureOf, PlimsaApiError } from "../../service/api/request.ts";

export type CommonsView = "browse" | "mine" | "held";

export interface CommonsLook {
  readonly view: CommonsView;
  readonly kind: CommonsKind;
  readonly licence: LicenceCode | null;
  readonly search: string;
}

interface Found {
  readonly items: readonly CommonsItem[];
  readonly cursor: string | null;
  readonly moderates: boolean;
  readonly loading: boolean;
  readonly failure: Failure | null;
}

/** Milliseconds in which further letters may come */
const settling = 300;

const nothing: Found = { items: [], cursor: null, moderates: false, loading: true, failure: null };

/** What the Commons has for this look. Of several requests under way the newest wins. */
export function useCommons(look: CommonsLook, onModerationEnded: () => void) {
  const { view, kind, licence, search } = look;
  const q = search.trim();
  const signedIn = useSlice(account, (state) => state.signedIn);
  const [found, setFound] = useState(nothing);
  const running = useRef<AbortController>(null);
  const wasOpen = useRef(false);
  const ended = useRef(onModerationEnded);
  ended.current = onModerationEnded;

  const load = useCallback(
    async (cursor: string | null = null) => {
      running.current?.abort();
      const { signal } = (running.current = new AbortController());
      setFound((old) => ({ ...old, loading: true, failure: null }));
      try {
        const { items, quota, admin, ...answer } = await plimsaApi.vembleCommons({
          q,
          ...(view === "browse" ? { kind } : { [view]: true }),
          ...(licence && { licence }),
          ...(cursor && { cursor }),
          signal,
        });
        if (signal.aborted) return;
        if (quota) account.patch({ commons: quota });
        if (!admin && view === "held") return ended.current();
        setFound(({ items: before }) => ({
          items: cursor
            ? [...before, ...items.filter(({ id }) => !before.some((old) => old.id === id))]
            : items,
          cursor: answer.cursor ?? null,
          moderates: admin === true,
          loading: false,
          failure: null,
        }));
      } catch (error) {
        if (signal.aborted) return;
        if (view === "held" && error instanceof PlimsaApiError && error.status === 403)
          return ended.current();
        const failure = failureOf(error, "The Commons couldn't be reached.");
        // The old list has no next page in this look.
        setFound((old) => ({ ...old, loading: false, failure, cursor: cursor && old.cursor }));
      }
    },
    [q, view, kind, licence],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: another person sees other things
  useEffect(() => {
    const wait = setTimeout(load, wasOpen.current ? settling : 0);
    wasOpen.current = true;
    return () => {
      clearTimeout(wait);
      running.current?.abort();
    };
  }, [load, signedIn]);

  return {
    ...found,
    load,
    /** The item as the service has it now, or null when it left this list */
    replace: (id: string, item: CommonsItem | null) =>
      setFound((old) => ({
        ...old,
        items: old.items.flatMap((one) => (one.id === id ? (item ?? []) : one)),
      })),
  };
}
