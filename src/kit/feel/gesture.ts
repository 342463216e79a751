import { useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";

export interface GestureCalls {
  /** Once, before the first change of a gesture */
  readonly onStart?: (() => void) | undefined;
  /** Once, after its last change */
  readonly onEnd?: (() => void) | undefined;
}

export interface Gesture {
  readonly open: boolean;
  begin(): void;
  end(): void;
}

/** What the newest render gave, for handlers that live longer */
export function useLatest<Value>(value: Value): { readonly current: Value } {
  const latest = useRef(value);
  latest.current = value;
  return latest;
}

/** One gesture at a time: whatever changes between `begin` and `end` is one undo step of the owner. */
export function useGesture(calls: GestureCalls): Gesture {
  const latest = useLatest(calls);
  const [gesture] = useState(() => {
    let open = false;
    return {
      get open() {
        return open;
      },
      begin() {
        if (open) return;
        open = true;
        latest.current.onStart?.();
      },
      end() {
        if (!open) return;
        open = false;
        latest.current.onEnd?.();
      },
    };
  });
  useEffect(() => gesture.end, [gesture]);
  return gesture;
}

interface LiveValue<Value> extends GestureCalls {
  readonly value: Value;
  readonly onChange: (value: Value) => void;
}

/**
 * A control's value: its owner's, or what the hand just made of it. The control shows that in the same frame, and the
 * owner's answer, also a different one, takes its place as soon as it comes.
 */
export function useLiveValue<Value>(control: LiveValue<Value>) {
  const { value, onChange } = control;
  const gesture = useGesture(control);
  const [live, setLive] = useState<{ readonly over: Value; readonly shown: Value } | null>(null);
  const shown = live && Object.is(live.over, value) ? live.shown : value;
  return {
    shown,
    /** `forAll`: the value shown is only the first one's, and giving it to the others is a change. */
    report(next: Value, forAll = false) {
      if (Object.is(next, shown) && !forAll) return;
      gesture.begin();
      flushSync(() => setLive({ over: value, shown: next }));
      onChange(next);
    },
    finish() {
      gesture.end();
      setLive(null);
    },
  };
}
