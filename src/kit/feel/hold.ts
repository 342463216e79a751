import { useEffect, useState } from "react";
import { useLatest } from "./gesture.ts";

interface HoldCalls {
  /** Escape: the value that the press began with comes back. */
  readonly onBack: () => void;
  readonly onEnd: () => void;
}

interface Hold {
  /** `dropped`: still pressed, but Escape has ended it and the rest counts for nothing. */
  readonly state: "free" | "held" | "dropped";
  begin(): void;
}

/** A press that lasts until the pointer is let go, wherever in the window that is. */
export function useHold(calls: HoldCalls): Hold {
  const latest = useLatest(calls);
  const [{ hold, letGo }] = useState(() => {
    let state: Hold["state"] = "free";
    const letGo = () => {
      const before = state;
      state = "free";
      window.removeEventListener("pointerup", letGo, true);
      window.removeEventListener("pointercancel", letGo, true);
      window.removeEventListener("keydown", goBack, true);
      if (before === "held") latest.current.onEnd();
    };
    const goBack = (event: KeyboardEvent) => {
      if (event.key !== "Escape" || state !== "held") return;
      event.preventDefault();
      event.stopImmediatePropagation();
      state = "dropped";
      latest.current.onBack();
      latest.current.onEnd();
    };
    const hold: Hold = {
      get state() {
        return state;
      },
      begin() {
        letGo();
        state = "held";
        window.addEventListener("pointerup", letGo, true);
        window.addEventListener("pointercancel", letGo, true);
        window.addEventListener("keydown", goBack, true);
      },
    };
    return { hold, letGo };
  });
  useEffect(() => letGo, [letGo]);
  return hold;
}
