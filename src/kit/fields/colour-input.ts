import { useEffect, useRef } from "react";
import { type GestureCalls, useGesture, useLatest } from "../feel/gesture.ts";

interface ColourInput extends GestureCalls {
  readonly onChange: (colour: string) => void;
  /** There is no colour yet, or not the same everywhere: also the one that the picker begins with is a new one. */
  readonly isOpen: boolean;
}

/** For a colour input that the picker writes into: all that is tried in one drag is one gesture. */
export function useColourInput({ onChange, isOpen, ...calls }: ColourInput) {
  const input = useRef<HTMLInputElement>(null);
  const gesture = useGesture(calls);
  const report = (colour: string) => {
    gesture.begin();
    onChange(colour);
  };
  const latest = useLatest({ report, isOpen });
  useEffect(() => {
    const element = input.current!;
    // The picker says "change" when a drag is over. React tells of no input that changes nothing.
    const done = () => {
      if (latest.current.isOpen && !gesture.open) latest.current.report(element.value);
      gesture.end();
    };
    element.addEventListener("change", done);
    return () => element.removeEventListener("change", done);
  }, [gesture, latest]);
  return { input, gesture, report };
}
