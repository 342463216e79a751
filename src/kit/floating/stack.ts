/**
 * Everything that lies over the page, the newest on top. Escape closes one at a time; a press closes what lies
 * above the thing that was pressed, so a picker opened from a popover belongs to it.
 */
export interface Layer {
  readonly element: HTMLElement;
  /** What opened it: a press there is its own business. */
  readonly anchor?: Element | null;
  /** Keeps presses from going further down */
  readonly modal?: boolean;
  /** While true, presses outside do nothing. */
  readonly busy?: () => boolean;
  close(): void;
}

const stack: Layer[] = [];

/** Gives the call that takes it out again. */
export function addLayer(layer: Layer): () => void {
  if (stack.length === 0) {
    window.addEventListener("pointerdown", pressed, true);
    window.addEventListener("keydown", typed, true);
  }
  stack.push(layer);
  return () => {
    const at = stack.indexOf(layer);
    if (at >= 0) stack.splice(at, 1);
    if (stack.length > 0) return;
    window.removeEventListener("pointerdown", pressed, true);
    window.removeEventListener("keydown", typed, true);
  };
}

/** Presses that have closed something and shall do nothing more */
const spent = new WeakSet<Event>();

export const isSpent = (press: Event): boolean => spent.has(press);

/** What belongs to an app that is hidden just now isn't there for anybody. */
const inSight = (): readonly Layer[] => stack.filter(({ element }) => element.checkVisibility());

/** Is there a dialog that keeps the keyboard from what lies under it? */
export const isModalOpen = (): boolean => inSight().some((layer) => layer.modal);

function pressed(event: PointerEvent): void {
  const target = event.target as Node;
  for (const layer of inSight().toReversed()) {
    if (layer.modal || layer.busy?.()) return;
    if (layer.element.contains(target) || layer.anchor?.contains(target)) return;
    spent.add(event);
    layer.close();
  }
}

function typed(event: KeyboardEvent): void {
  const top = inSight().at(-1);
  if (event.key !== "Escape" || event.isComposing || !top) return;
  // A field with something typed in it and an open list take the first Escape for themselves.
  if (event.target instanceof Element && event.target.closest("[data-editing], select:open")) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  top.close();
}
