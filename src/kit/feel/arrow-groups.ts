/**
 * Marks a list or grid of buttons that is one stop of the Tab key; the arrows lead on within it, unless it says "own":
 * there they do something else.
 */
const group = "[data-arrows]";
const member = "button:not(:disabled), a[href]";
const chosen = ".active, [aria-checked=true], [aria-current=true], [data-arrows] > [aria-pressed=true]";

const membersOf = (list: Element): HTMLElement[] =>
  [...list.querySelectorAll<HTMLElement>(member)].filter((one) => one.checkVisibility());

/**
 * Lists and grids of many buttons are walked with the arrows, Home and End, and Tab goes past them. Which button it
 * stops at is settled anew with each Tab: the one left last, else the chosen one, else the first.
 */
export function leadArrows(): () => void {
  const settle = () => {
    for (const list of document.querySelectorAll(group)) {
      const members = membersOf(list);
      const stop =
        members.find((one) => one === document.activeElement) ??
        members.find((one) => one.getAttribute("tabindex") === "0") ??
        members.find((one) => one.matches(chosen)) ??
        members[0];
      for (const one of members) one.tabIndex = -1;
      // The mark stays on a button that the focus leaves, and on no other.
      if (stop === document.activeElement) stop!.tabIndex = 0;
      else stop?.removeAttribute("tabindex");
    }
  };
  const press = (event: KeyboardEvent) => {
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey) return;
    if (event.key === "Tab") return settle();
    const from = event.target instanceof HTMLElement && event.target.matches(member) ? event.target : null;
    const list = event.shiftKey ? null : from?.closest('[data-arrows="true"]');
    const next = from && list && nextMember(membersOf(list), from, event.key);
    if (!next) return;
    event.preventDefault();
    event.stopPropagation();
    next.focus();
  };
  window.addEventListener("keydown", press, true);
  return () => window.removeEventListener("keydown", press, true);
}

/** Where the key leads: the button itself at an edge, nothing for other keys */
function nextMember(
  members: readonly HTMLElement[],
  from: HTMLElement,
  key: string,
): HTMLElement | undefined {
  const at = members.indexOf(from);
  if (key === "ArrowRight") return members[(at + 1) % members.length];
  if (key === "ArrowLeft") return members.at(at - 1);
  if (key === "Home") return members[0];
  if (key === "End") return members.at(-1);
  if (key !== "ArrowDown" && key !== "ArrowUp") return undefined;
  const way = key === "ArrowDown" ? 1 : -1;
  const middle = (one: HTMLElement) => {
    const { x, y, width, height } = one.getBoundingClientRect();
    return { x: x + width / 2, y: y + height / 2, half: height / 2 };
  };
  const own = middle(from);
  let nearest = from;
  let least = Number.POSITIVE_INFINITY;
  for (const one of members) {
    const { x, y } = middle(one);
    const below = (y - own.y) * way;
    // What stands beside it, a little lower, isn't the next row.
    const distance = below + 2 * Math.abs(x - own.x);
    if (below <= own.half || distance >= least) continue;
    nearest = one;
    least = distance;
  }
  return nearest;
}
