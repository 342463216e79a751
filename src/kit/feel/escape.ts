import { type RefObject, useEffect } from "react";
import { addLayer } from "../floating/stack.ts";
import { useLatest } from "./gesture.ts";

/** While there is something to end in this part of a dialog, Escape ends that and not the dialog. */
export function useEscape(element: RefObject<HTMLElement | null>, end: (() => void) | null): void {
  const latest = useLatest(end);
  const isWaiting = end !== null;
  useEffect(() => {
    if (!isWaiting) return;
    return addLayer({ element: element.current!, busy: () => true, close: () => latest.current?.() });
  }, [element, isWaiting, latest]);
}
