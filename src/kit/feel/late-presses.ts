/** Milliseconds and pixels within which a press is taken for the second half of a double click */
const soon = 500;
const near = 5;

/** Screens, and what lies over them: dialogs, menus, lists */
const screens = "main, [popover]";

/** A screen that has gone may not stay in memory for the sake of its last click, so that screens have numbers. */
const numbers = new WeakMap<Element, number>();
let count = 0;

/** 0 beside all screens */
function screenOf({ target }: Event): number {
  const screen = target instanceof Element ? target.closest(screens) : null;
  if (!screen) return 0;
  if (!numbers.has(screen)) numbers.set(screen, ++count);
  return numbers.get(screen)!;
}

/**
 * Many people double-click everything. Where the first click has brought up another screen or dialog, the second one
 * would hit whatever lies there, which nobody has seen yet: it does nothing. On one screen all clicks count.
 */
export function loseLatePresses(): () => void {
  /** Where the first click was, and where the running one is */
  let first = 0;
  let now = 0;
  let last = { x: 0, y: 0, time: -soon };
  let wasLate = false;

  const stop = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const pressed = (event: PointerEvent) => {
    const { clientX: x, clientY: y, timeStamp: time } = event;
    if (!wasLate) first = now;
    now = screenOf(event);
    wasLate = false;
    // It comes before the browser says whether this is a double click.
    const isSecond = time - last.time < soon && Math.hypot(x - last.x, y - last.y) < near;
    last = { x, y, time };
    if (isSecond && event.button === 0 && now !== first) stop(event);
  };
  const clicked = (event: MouseEvent) => {
    if (event.detail < 2 || now === first) return;
    wasLate = true;
    stop(event);
  };
  const clicks = ["mousedown", "click", "dblclick"] as const;
  window.addEventListener("pointerdown", pressed, true);
  for (const name of clicks) window.addEventListener(name, clicked, true);
  return () => {
    window.removeEventListener("pointerdown", pressed, true);
    for (const name of clicks) window.removeEventListener(name, clicked, true);
  };
}
