import { useState } from "react";

/**
 * For a tool that can be left while its result is still being made: `signal` then says that nobody wants that any more,
 * and whatever dialog shows by the time at which it is done stays open.
 */
export function useClosing(onClose: () => void): {
  readonly close: () => void;
  readonly signal: AbortSignal;
} {
  const [leaving] = useState(() => new AbortController());
  const { signal } = leaving;
  const close = () => {
    if (signal.aborted) return;
    leaving.abort();
    onClose();
  };
  return { close, signal };
}
