import { isModalOpen } from "../floating/stack.ts";

/** They are done when the press is over. Text fields go on hearing keys, and so do lists and trees. */
const momentary =
  "button, summary, [role=slider], [role=separator], input:is([type=range], [type=checkbox], [type=radio], [type=color])";
const stays = "[role=menu], [role=menubar], [role=listbox], [role=tree], [role=grid]";

/**
 * A control that was clicked gives the focus back, or the next Space or digit would be its own and not the work's.
 * One that the Tab key led to keeps it. Only at the release: a slider that loses the focus while it is dragged ends
 * its gesture.
 */
export function giveBackFocus(): () => void {
  /** The keys' turn began with the last key, the pointer's with the last press. */
  let byPointer = false;
  /** What the running press has given the focus to */
  let taken: EventTarget | null = null;

  const give = (control: EventTarget | null) => {
    if (!(control instanceof HTMLElement) || control !== document.activeElement) return;
    if (!control.matches(`${momentary}, select:not(:open)`) || control.closest(stays)) return;
    const dialog = control.closest<HTMLElement>("[role=dialog]");
    if (dialog?.matches("[data-hears-keys]")) dialog.focus();
    else if (!isModalOpen()) control.blur();
  };
  const listeners: Readonly<Record<string, (event: Event) => void>> = {
    pointerdown: () => {
      byPointer = true;
      taken = null;
    },
    keydown: () => {
      byPointer = false;
      taken = null;
    },
    focusin: ({ target }) => {
      if (byPointer) taken = target;
    },
    // Before the control's own answer: what opens now gives the focus back to where it was before the press.
    click: () => give(taken),
    // Let go beside the control, or pressed by its label
    pointerup: () => void setTimeout(() => give(taken)),
    // Its list has the focus until something was chosen.
    change: ({ target }) => {
      if (byPointer && target instanceof HTMLSelectElement) setTimeout(() => give(target));
    },
  };
  for (const [name, listener] of Object.entries(listeners)) window.addEventListener(name, listener, true);
  return () => {
    for (const [name, listener] of Object.entries(listeners))
      window.removeEventListener(name, listener, true);
  };
}
