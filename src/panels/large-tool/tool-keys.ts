import { useEffect, useRef } from "react";
import { latinKey } from "../../base/latin-key.ts";
import { clamp } from "../../base/maths.ts";
import { useEditTarget } from "../../commands/edit-target.ts";

interface ToolKeys {
  /** What the letters do, in lower case */
  readonly letters?: Readonly<Record<string, () => void>>;
  /** What the brackets change */
  readonly size?: {
    readonly value: number;
    readonly min: number;
    readonly max: number;
    readonly set: (value: number) => void;
  };
  readonly undo?: () => void;
}

const growth = 1.15;

/** The keys of a large tool, for as long as it shows. Fields keep theirs. */
export function useToolKeys(keys: ToolKeys): void {
  const newest = useRef(keys);
  newest.current = keys;
  const target = useRef({
    inDialog: true,
    undo: () => newest.current.undo?.(),
    redo: () => undefined,
  });
  useEditTarget(keys.undo ? target.current : null);
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      if ((event.target as Element).closest?.("input:not([type=range], [type=checkbox]), textarea, select"))
        return;
      const action = actionOf(newest.current, event);
      if (!action) return;
      event.preventDefault();
      action();
    };
    window.addEventListener("keydown", press);
    return () => window.removeEventListener("keydown", press);
  }, []);
}

function actionOf({ letters, size, undo }: ToolKeys, event: KeyboardEvent): (() => void) | undefined {
  const key = latinKey(event);
  if ((event.ctrlKey || event.metaKey) && !event.shiftKey && !event.altKey && key === "z") return undo;
  if (event.ctrlKey || event.metaKey || event.altKey) return undefined;
  if (size && (key === "]" || key === "[")) {
    const next = key === "]" ? size.value * growth + 1 : size.value / growth - 1;
    return () => size.set(clamp(Math.round(next), size.min, size.max));
  }
  return letters?.[key];
}
