import { type RefObject, useEffect } from "react";
import { latinKey } from "../../base/latin-key.ts";
import { clamp } from "../../base/maths.ts";
import { isTextField } from "../../base/text-field.ts";
import { swapped } from "./crop-frame.ts";
import { type Desk, paintedMask } from "./desk.ts";

/** Something that lies over Develop, such as a question, keeps the keys. */
function isCovered(root: HTMLElement): boolean {
  const top = [...document.querySelectorAll(".vm3-modal-backdrop")].at(-1);
  return top !== undefined && !top.contains(root);
}

/** Escape has a way of its own: each press ends one thing. */
export function useDevelopKeys(desk: Desk, root: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const { view } = desk;
    const press = (event: KeyboardEvent) => {
      const { target } = event;
      if (isTextField(target) || target instanceof HTMLSelectElement || isCovered(root.current!)) return;
      if (!takeKey(desk, event)) return;
      event.preventDefault();
      event.stopPropagation();
    };
    const showNow = () => view.patch({ original: false });
    const release = ({ code }: KeyboardEvent) => code === "Backslash" && showNow();
    window.addEventListener("keydown", press, true);
    window.addEventListener("keyup", release, true);
    window.addEventListener("blur", showNow);
    return () => {
      window.removeEventListener("keydown", press, true);
      window.removeEventListener("keyup", release, true);
      window.removeEventListener("blur", showNow);
    };
  }, [desk, root]);
}

/** Whether the key was Develop's */
function takeKey(desk: Desk, event: KeyboardEvent): boolean {
  const { view, photo, development } = desk;
  const { crop, activeMask, overlay, brush } = view.get();
  const key = latinKey(event);
  if (event.ctrlKey || event.metaKey) {
    if (key !== "z") return false;
    if (event.shiftKey) development.redo();
    else development.undo();
    return true;
  }
  if (event.altKey || key === "escape" || key === "tab" || isOwnKey(event.target, key)) return false;
  if (crop) {
    if (key === "enter") desk.closeCrop(true);
    else if (key === "x") view.patch({ crop: swapped(crop, photo) });
    return true;
  }
  if (event.code === "Backslash") view.patch({ original: true });
  else if (key === "r") desk.openCrop();
  else if ((key === "delete" || key === "backspace") && activeMask) desk.removeMask();
  else if (key === "o" && activeMask) view.patch({ overlay: !overlay });
  else if ((key === "[" || key === "]") && paintedMask(view.get(), desk.edits()).isPainting)
    view.patch({ brush: clamp(brush + (key === "]" ? 1 : -1), 1, 40) });
  else if (key === "y") desk.toggleSplit();
  else if (key === "z" || key === " ") desk.toggleZoom();
  else return false;
  return true;
}

/** Whether the control that has the focus does something by this key; one that was only clicked gives way. */
function isOwnKey(target: EventTarget | null, key: string): boolean {
  if (target instanceof HTMLInputElement && target.type === "range")
    return /^(arrow|page|home|end)/.test(key);
  if (!(target instanceof Element) || !target.matches(":is(input, button):focus-visible")) return false;
  const isInRow = target.closest("[role=tablist], [data-arrows]") !== null;
  return key === "enter" || key === " " || (isInRow && key.startsWith("arrow"));
}
