import type { Studio } from "../hand/studio.ts";

/**
 * Goes through all that shows by Tab alone, and answers what can't be reached, what doesn't show its focus and what
 * has no name. In lists and toolbars the arrows must lead on.
 */
export async function walk(studio: Studio): Promise<string[]> {
  const faults = await walkMenu(studio);
  await studio.evaluate(beginWalk);
  for (let stops = 0; ; stops++) {
    await studio.key("Tab");
    const step = await studio.evaluate(lookAtFocus);
    if (step.outside) faults.push(`Tab leaves the dialog: ${step.at}`);
    if (step.unseen && !(await showsFocus(studio))) faults.push(`no visible focus: ${step.unseen}`);
    if (step.ended) break;
    if (stops > 600) {
      faults.push(`Tab never comes round: ${step.at}`);
      break;
    }
  }
  // The arrows may open other tabs with controls of their own.
  const groups = await studio.evaluate(groupsWithMore);
  faults.push(...(await studio.evaluate(unreached)));
  for (const group of groups) {
    const moves = [];
    for (const key of group.tabs ? ["ArrowRight"] : ["ArrowDown", "ArrowRight", "ArrowUp", "ArrowLeft"]) {
      await studio.evaluate(focusGroup, group.index);
      await studio.key(key);
      moves.push(await studio.evaluate(hasMoved, group.index));
    }
    // Back to the tab that showed
    if (group.tabs) await studio.key("ArrowLeft");
    if (!moves.includes(true)) faults.push(`arrows don't lead on in ${group.name}`);
  }
  return faults;
}

/** In an open menu the arrows must reach all that can be chosen, and Tab must leave none open behind it. */
async function walkMenu(studio: Studio): Promise<string[]> {
  const look = () =>
    studio.evaluate(() => {
      const entries = [...document.querySelectorAll("[role=menu] [role^=menuitem]:not(:disabled)")];
      return {
        names: entries.map(({ textContent }) => textContent),
        at: entries.indexOf(document.activeElement!),
      };
    });
  const { names } = await look();
  if (!names.length) return [];
  const reached = new Set<number>();
  for (const _ of names) {
    await studio.key("ArrowDown");
    reached.add((await look()).at);
  }
  const faults = names
    .filter((_, place) => !reached.has(place))
    .map((name) => `arrows don't lead to “${name}”`);
  await studio.key("Tab");
  if ((await look()).names.length) faults.push("Tab leaves the menu open");
  return faults;
}

/** Looks at the picture itself: the thumb of a slider has a look that the page can't read. */
async function showsFocus(studio: Studio): Promise<boolean> {
  const clip = await studio.evaluate(() => {
    const { suspect } = (globalThis as Page).soakWalk;
    (suspect as HTMLElement).focus();
    const { x, y, width, height } = suspect!.getBoundingClientRect();
    return { x: x - 6, y: y - 6, width: width + 12, height: height + 12 };
  });
  const focused = await studio.page.screenshot({ clip, animations: "disabled", caret: "hide" });
  await studio.evaluate(() => {
    const { suspect, last } = (globalThis as Page).soakWalk;
    (suspect as HTMLElement).blur();
    (last as HTMLElement).focus();
  });
  return !focused.equals(await studio.page.screenshot({ clip, animations: "disabled", caret: "hide" }));
}

interface Walk {
  readonly reached: Set<Element>;
  last: Element | null;
  /** Left by the last step without any change of its look */
  suspect: Element | null;
  look: string;
  groups: Element[];
}
type Page = typeof globalThis & {
  soakWalk: Walk;
  soakName(element: Element): string;
  soakLook(element: Element): string;
  soakMember(group: number): HTMLElement;
};

function beginWalk(): void {
  const page = globalThis as Page;
  page.soakWalk = { reached: new Set(), last: null, suspect: null, look: "", groups: [] };
  page.soakName = (element) => {
    const name =
      element.getAttribute("aria-label") ??
      ((element as HTMLInputElement).labels?.[0]?.textContent ||
        element.textContent ||
        element.getAttribute("title") ||
        "");
    const place = element.closest("[aria-label], [class]")?.parentElement?.closest("[class]")?.className;
    return `${element.getAttribute("role") ?? element.tagName.toLowerCase()} “${name.trim().slice(0, 50)}” in .${String(place).slice(0, 50)}`;
  };
  /** How it and what is around it looks; a focus that nobody sees changes nothing of it. */
  page.soakLook = (element) => {
    const seen: string[] = [];
    const add = (one: Element, pseudo?: string) => {
      const style = getComputedStyle(one, pseudo);
      const { outlineStyle, outlineWidth, outlineColor, boxShadow, backgroundColor, borderColor, color } =
        style;
      seen.push(
        outlineStyle,
        outlineWidth,
        outlineColor,
        boxShadow,
        backgroundColor,
        borderColor,
        color,
        style.opacity,
      );
    };
    let one: Element | null = element;
    for (let up = 0; up < 4 && one; up++) {
      for (const pseudo of [undefined, "::before", "::after"]) add(one, pseudo);
      one = one.parentElement;
    }
    for (const beside of [element.nextElementSibling, ...element.children]) if (beside) add(beside);
    return seen.join();
  };
  /** The one of the group that Tab reaches; rows of a tree may hold buttons that it reaches as well. */
  page.soakMember = (index) => {
    const { reached, groups } = page.soakWalk;
    const { isConnected, role, ariaLabel } = groups[index];
    // Tabs around it have gone to another page and back.
    if (!isConnected)
      groups[index] = document.querySelector(`[role="${role}"][aria-label="${ariaLabel}"]`) ?? groups[index];
    const inside = [...reached].filter((one) => groups[index].contains(one));
    const member = inside.find((one) => one.role === "treeitem") ?? inside[0];
    const first = (selector: string) => groups[index].querySelector(selector);
    return (member ?? first("[tabindex='0']") ?? first("button")) as HTMLElement;
  };
  const { activeElement } = document;
  if (!document.querySelector("[role=dialog], [role=alertdialog]"))
    (activeElement as HTMLElement | null)?.blur();
}

function lookAtFocus(): { ended: boolean; outside: boolean; at: string; unseen: string | null } {
  const page = globalThis as Page;
  const state = page.soakWalk;
  const now = document.activeElement!;
  const { last } = state;
  const field = last?.matches(
    "input:not([type=range], [type=checkbox], [type=radio], [type=color]), textarea",
  );
  const unseen =
    last?.isConnected && !field && page.soakLook(last) === state.look ? page.soakName(last) : null;
  const ended = now === document.body || state.reached.has(now);
  state.suspect = unseen ? last : null;
  state.last = now;
  state.look = page.soakLook(now);
  if (now !== document.body) state.reached.add(now);
  const dialog = [...document.querySelectorAll("[role=dialog][aria-modal=true], [role=alertdialog]")].at(-1);
  return { ended, outside: !!dialog && !dialog.contains(now), at: page.soakName(now), unseen };
}

/** Groups of which Tab reaches one member and the arrows have to reach the others */
function groupsWithMore(): { index: number; name: string; tabs: boolean }[] {
  const page = globalThis as Page;
  const { reached, groups } = page.soakWalk;
  const kinds =
    "[role=toolbar], [role=tablist], [role=listbox], [role=tree], [role=radiogroup], [role=grid], [role=menu], [role=menubar], nav, [data-arrows]";
  for (const group of document.querySelectorAll(kinds)) {
    const members = [
      ...group.querySelectorAll<HTMLElement>(
        group.role === "tree" ? "[data-layer]" : "button, [role=option], [role=gridcell], [role=radio]",
      ),
    ].filter((member) => member.checkVisibility() && !member.matches(":disabled"));
    if (members.some((member) => reached.has(member)) && members.some((member) => !reached.has(member)))
      groups.push(group);
  }
  // Tabs last: what they show is made anew.
  return groups
    .map((group, index) => ({ index, name: page.soakName(group), tabs: group.role === "tablist" }))
    .sort((a, b) => Number(a.tabs) - Number(b.tabs));
}

function focusGroup(index: number): void {
  const page = globalThis as Page;
  const member = page.soakMember(index);
  page.soakWalk.last = member;
  member.focus();
}

function hasMoved(index: number): boolean {
  const { last, groups } = (globalThis as Page).soakWalk;
  const now = document.activeElement!;
  return now !== last && groups[index].contains(now);
}

function unreached(): string[] {
  const page = globalThis as Page;
  const { reached, groups } = page.soakWalk;
  const modal = [...document.querySelectorAll("[role=dialog][aria-modal=true], [role=alertdialog]")].at(-1);
  const kinds = "button, input, select, textarea, a[href], [role=slider], [role=tab]";
  const faults: string[] = [];
  for (const element of (modal ?? document).querySelectorAll<HTMLElement>(kinds)) {
    if (
      !element.checkVisibility({ opacityProperty: false, visibilityProperty: true }) ||
      element.matches(":disabled")
    )
      continue;
    if (!element.getBoundingClientRect().width || element.closest("[aria-hidden=true], [inert]")) continue;
    if (reached.has(element) || groups.some((group) => group.contains(element))) continue;
    // Arrows choose it while the focus stays in a field.
    const list = element.closest("[role=listbox]")?.id;
    if (list && [...reached].some((one) => one.getAttribute("aria-controls") === list)) continue;
    const sameRadio =
      element.matches("[type=radio]") &&
      [...reached].some((one) => (one as HTMLInputElement).name === (element as HTMLInputElement).name);
    if (sameRadio) continue;
    faults.push(`not reached: ${page.soakName(element)}`);
  }
  for (const element of reached) {
    if (element.isConnected && page.soakName(element).includes("“”"))
      faults.push(`no name: ${page.soakName(element)} ${element.outerHTML.slice(0, 120)}`);
  }
  return faults;
}

/** What is cut off, wrapped without need, outside the window or hard to read */
export const layoutFaults = (studio: Studio): Promise<string[]> =>
  studio.evaluate(() => {
    const faults: string[] = [];
    const modal = [...document.querySelectorAll("[role=dialog][aria-modal=true], [role=alertdialog]")].at(-1);
    const luminance = ([r, g, b]: number[]) => {
      const [x, y, z] = [r, g, b].map((value) =>
        value / 255 <= 0.04045 ? value / 255 / 12.92 : ((value / 255 + 0.055) / 1.055) ** 2.4,
      );
      return 0.2126 * x + 0.7152 * y + 0.0722 * z;
    };
    const sample = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true })!;
    const over = (colours: readonly string[]) => {
      sample.clearRect(0, 0, 1, 1);
      for (const colour of colours) {
        sample.fillStyle = colour;
        sample.fillRect(0, 0, 1, 1);
      }
      return [...sample.getImageData(0, 0, 1, 1).data];
    };
    for (const element of (modal ?? document.body).querySelectorAll<HTMLElement>("*")) {
      const text = [...element.childNodes].find((node) => node.nodeType === 3 && node.textContent!.trim());
      if (
        !text ||
        !element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) ||
        element.closest("svg, .vm3-viewport, [aria-hidden=true]")
      )
        continue;
      const box = element.getBoundingClientRect();
      if (box.width < 2 || box.height < 2) continue;
      const name = `“${text.textContent!.trim().slice(0, 50)}” in .${String(element.className || element.parentElement!.className).slice(0, 40)}`;
      const style = getComputedStyle(element);
      const range = document.createRange();
      range.selectNodeContents(text);
      const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size;
      const scroller = element.closest("[class*=scroll], .vemble-panel, .vd-tab");
      if ((box.right > innerWidth + 1 || box.left < -1) && !scroller)
        faults.push(`outside the window: ${name}`);
      // Where files are dropped, a button holds sentences.
      const ruled = element.closest(
        "button:not([class*=drop]), label:not([class*=drop]), [role=tab], [role=menuitem], h2, h3",
      );
      if (lines > 1 && ruled && !ruled.querySelector("small, p") && !element.matches("small, p"))
        faults.push(`wrapped: ${name}`);
      const cut =
        element.scrollWidth > element.clientWidth + 1 &&
        style.overflowX !== "visible" &&
        style.overflowX !== "auto" &&
        // The hint gives way, and says all of it in a wider window.
        !element.closest(".vemble-status");
      if (cut) faults.push(`cut off: ${name}`);
      if (element.closest(":disabled, [aria-disabled=true], .off, .dimmed") || style.opacity !== "1")
        continue;
      const grounds: string[] = [];
      let plain = true;
      for (let one: HTMLElement | null = element; one; one = one.parentElement) {
        const ground = getComputedStyle(one);
        if (ground.backgroundImage !== "none" || ground.opacity !== "1") plain = false;
        grounds.unshift(ground.backgroundColor);
        if (over([ground.backgroundColor])[3] === 255) break;
      }
      if (!plain) continue;
      const [a, b] = [luminance(over([...grounds, style.color])), luminance(over(grounds))];
      const contrast = (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
      if (contrast < 3) faults.push(`contrast ${contrast.toFixed(1)}: ${name}`);
    }
    if (document.documentElement.classList.contains("calm")) {
      for (const animation of document.getAnimations()) {
        // What follows the hand alone, as the fades of scrolled panels do, may.
        if (!(animation.timeline instanceof DocumentTimeline)) continue;
        const { target } = animation.effect as KeyframeEffect;
        faults.push(`moves: ${target?.tagName} in .${target?.closest("[class]")?.getAttribute("class")}`);
      }
    }
    return [...new Set(faults)];
  });
