import { useEffect, useRef } from "react";
import { type Chord, pressedChord } from "./chord.ts";

/** Takes every key until one makes a chord: "" for none at all, null for leaving it as it was. */
export function useRecording(on: boolean, onChord: (chord: Chord | null) => void): void {
  const latest = useRef(onChord);
  latest.current = onChord;
  useEffect(() => {
    if (!on) return;
    const press = (event: KeyboardEvent) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      const chord = pressedChord(event);
      if (chord === "Escape") latest.current(null);
      else if (chord) latest.current(chord === "Backspace" ? "" : chord);
    };
    window.addEventListener("keydown", press, true);
    return () => window.removeEventListener("keydown", press, true);
  }, [on]);
}
